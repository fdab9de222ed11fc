// What the farm's lands cost and bring, as plain rules; and how fingers move the land.
#include "engine/chance.h"
#include "engine/clock.h"
#include "engine/files.h"
#include "engine/settings.h"
#include "engine/sprite.h"
#include "game/economy/coins.h"
#include "game/economy/stars.h"
#include "game/farm/factories.h"
#include "game/farm/farm_map.h"
#include "game/farm/land_view.h"
#include "game/home/home_map.h"
#include "game/levels/current_level.h"
#include "game/shell/values.h"
#include "host/desktop/screen_door.h"
#include "tests/new_player.h"
#include "tests/player_hands.h"

#include <gmock/gmock.h>

using namespace engine;
using testing::ElementsAre;

namespace {

// Plays the farm in two ways: by calling the rules of FarmProgress directly, and by touching the
// scene that AfricaLevelCard makes. FarmProgress::stand(land, built) puts the player at a chosen
// spot, and a scene is made only after that, so it shows that state. Stars, coins, the farm's
// state and DumplingLayerAdverb::isForbid are shared by everything that runs, so the tests set
// them anew or compare with what they read before.
class Farm : public NewPlayer {};

}  // namespace

// 1,001 stars build everything, each thing once and in order, and no chest is forgotten.
TEST_F(Farm, IsBuiltWithStarsFromItsFirstHouseToItsLastDoor) {
    // The five sums expected below, 84 + 143 + 210 + 264 + 300, make 1,001, so the last thing
    // takes the last star.
    GameBasketballLayer::FollowTopStarNum(1001);
    std::vector<int> spent, coins;
    for (int land = 0; land < kFarmLands; ++land) {
        const int stars = GameBasketballLayer::PurposeTopStarNum(), had = ItemCoinsWrite_only::count();
        for (int item = 0; item < farmLand(land).count(); ++item) {
            const auto built = FarmProgress::build();
            ASSERT_TRUE(built) << land << " " << item;
            EXPECT_EQ(built->land, land);
            EXPECT_EQ(built->item, item);
            EXPECT_TRUE(!built->endsHalf() || built->chest) << "half a land has a chest";
        }
        EXPECT_EQ(FarmProgress::getBuildCostDump(), 0) << "the next land opens when this one has been shown";
        // Needed before the next round: until then the cost is 0 and the next land has not opened.
        FarmProgress::settle();
        spent.push_back(stars - GameBasketballLayer::PurposeTopStarNum());
        coins.push_back(ItemCoinsWrite_only::count() - had);
    }
    EXPECT_THAT(spent, ElementsAre(84, 143, 210, 264, 300));
    EXPECT_THAT(coins, ElementsAre(10000, 36000, 12000, 10000, 10000));
    EXPECT_FALSE(FarmProgress::build());
    for (int factory = 0; factory < kFactories; ++factory)
        EXPECT_NE(factoryState(factory).work, FactoryWork::Locked) << factory;
}

TEST_F(Farm, BuildsNothingWithoutTheStars) {
    // Four things stand, so the fifth is due, and it costs more than three stars. The refusal must
    // leave both the stars and the count as they were.
    FarmProgress::stand(0, 4);
    GameBasketballLayer::FollowTopStarNum(3);
    EXPECT_FALSE(FarmProgress::build());
    EXPECT_EQ(GameBasketballLayer::PurposeTopStarNum(), 3);
    EXPECT_EQ(FarmProgress::getFloodElseChapterIndex(0), 4);
}

TEST_F(Farm, IsHarvestedOnceInTwoHours) {
    // Crops are ripe when readyIn is 0 or less. One second to wait gives nothing, and so does the
    // full 7,200, but 7,201 is more than two hours can leave, so it counts as ripe and pays. Land
    // 1 with nothing built pays 2,400 from the fields of land 0.
    const struct {
        int land, built, readyIn;  // seconds
        int coins;                 // 0: there is nothing to harvest
    } cases[] = {
        {0, 4, 0, 0},       {0, 5, 0, 2000}, {0, 15, 0, 2000}, {0, 16, 0, 2200},   {3, 15, 0, 3400},
        {4, 28, -50, 3800}, {0, 5, 1, 0},    {0, 5, 7200, 0},  {0, 5, 7201, 2000},  // the clock was set back
        {1, 0, 0, 2400},                                                            // from the land before
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(testing::Message() << one.land << " " << one.built << " " << one.readyIn);
        FarmProgress::stand(one.land, one.built);
        setDefaultCent("farm_run_endtime", getAllUneasy() + one.readyIn);
        const int before = ItemCoinsWrite_only::count();
        // The second call must pay nothing, since the first has started the wait again. The coins
        // are compared after both.
        for (int twice = 0; twice < 2; ++twice) FarmProgress::harvest(one.land);
        EXPECT_EQ(ItemCoinsWrite_only::count() - before, one.coins);
    }
}

// Wherever it stands, on short and on tall phones: it comes up between the icons at the sides, with the far hills in
// sight, and no button of the map lies over it.
TEST_F(Farm, LetsTheNextThingBeTapped) {
    // With half a mark of 75 on either side, the mark's middle must lie between 126 + 75 = 201 and
    // 594 - 75 = 519.
    constexpr float farHills = 2000, leftIcons = 126, rightIcons = 594, halfAMark = 75;
    LevelXmlSyntax::SickLevel(60);
    auto enter = [] {
        stage::replace(AfricaLevelCard::createScene());
        steps(0.7f);
    };
    // Enters the map four times first, so that its greetings are over before places are measured
    // and buttons tapped.
    for (int greetings = 0; greetings < 4; ++greetings) enter();
    for (int land = 0; land < kFarmLands; ++land)
        for (int built = 0; built < farmLand(land).count(); ++built) {
            SCOPED_TRACE(std::string(farmLand(land).items[static_cast<std::size_t>(built)].name) + " of the " +
                         std::string(farmLand(land).name));
            const float height = built % 2 == 0 ? 1280 : 1560;
            stage::setDesignSize({720, height});
            FarmProgress::stand(land, built);
            GameBasketballLayer::FollowTopStarNum(20);
            enter();
            const Node& scene = *stage::scene();
            const float x = scene.find("content/next")->worldPosition().x;
            EXPECT_GT(x - halfAMark, leftIcons);
            EXPECT_LT(x + halfAMark, rightIcons);
            EXPECT_LT(scene.find("content/land")->children().front()->toWorld({0, farHills}).y, height - 50);
            tap("next/all/build");
            EXPECT_EQ(FarmProgress::getFloodElseChapterIndex(land), built + 1);
        }
}

// Whatever one taps, and whenever: each star builds once, and the map feels fingers again when all has been shown.
TEST_F(Farm, GoesOnAfterAnyTaps) {
    constexpr const char* shows[] = {
        "next/all/build",    "farm_harvest/button", "previous", "following", "farm_build/button",
        "farm_lands/button", "board/build",         "land1",    "land2"};
    constexpr const char* leadsOn[] = {"collect", "go_on", "close"};
    auto tapIfSeen = [](const char* path) {
        const Node* node = stage::scene()->find(path);
        if (node && node->visibleInTree()) tap(path);
    };
    auto spent = [] {
        int sum = 0;
        for (int land = 0; land < kFarmLands; ++land) sum += FarmProgress::starsSpent(land);
        return sum;
    };
    // The seed fixes the taps and the pauses, so a failing run can be repeated. It also picks the
    // start: 6, 12, 18 or 24 things on land 1.
    for (std::uint32_t seed = 1; seed <= 4; ++seed) {
        SCOPED_TRACE(seed);
        chance::fix(seed);
        FarmProgress::stand(1, 6 * static_cast<int>(seed));
        const int before = spent(), stars = 500;
        GameBasketballLayer::FollowTopStarNum(stars);
        stage::replace(AfricaLevelCard::createScene());
        steps(1);
        for (int i = 0; i < 400; ++i) {
            tapIfSeen(shows[chance::rand() % std::size(shows)]);
            if (i % 3 == 0) tapIfSeen(leadsOn[chance::rand() % std::size(leadsOn)]);
            steps(static_cast<float>(chance::rand() % 90) / 60);
        }
        // Closes what may still be open: one of the three buttons in turn every 3 seconds, a
        // minute in all.
        for (int i = 0; i < 20; ++i, steps(3)) tapIfSeen(leadsOn[i % 3]);
        EXPECT_FALSE(DumplingLayerAdverb::isForbid);
        EXPECT_GT(spent(), before + 20);
        // No star is lost or spent twice: what is left and what has been spent must sum to the 500
        // given and what was spent before.
        EXPECT_EQ(GameBasketballLayer::PurposeTopStarNum() + spent(), stars + before);
    }
}

// Row by row, and in the time that the crop has.
TEST_F(Farm, GrowsAllItsFields) {
    std::vector<int> plants;
    for (int land = 0; land < kFarmLands; ++land) {
        FarmProgress::stand(land, 0);
        stage::replace(AfricaLevelCard::createScene());
        LandView* view = stage::scene()->add(std::make_unique<LandView>(land));
        for (int half = 0; half < 2; ++half) {
            const FarmCrop& crop = farmLand(land).crops[half];
            // crop.item counts from 0 and the names of the nodes from 1, so item 7 is found as
            // item8.
            const Node* field = view->find("item" + std::to_string(crop.item + 1));
            // Counts the plants whose picture ends in _3.png. Rows are asked for by number from
            // row1 until one is missing, so a gap in the numbers would hide the rows after it.
            auto ripe = [&] {
                int count = 0;
                for (int row = 1; const Node* line = field->child("row" + std::to_string(row)); ++row)
                    for (const auto& plant : line->child("plants")->children())
                        count += static_cast<const Sprite&>(*plant).picture().ends_with("_3.png");
                return count;
            };
            EXPECT_EQ(ripe(), 0);
            view->field(half).grow(CropField::Ripe);
            steps(crop.seconds / 2);
            // Halfway some plants must be ripe but not all, which shows that they do not all turn
            // at once.
            const int soon = ripe();
            steps(crop.seconds / 2);
            plants.push_back(ripe());
            EXPECT_GT(soon, 0) << crop.crop;
            EXPECT_LT(soon, plants.back()) << crop.crop;
        }
    }
    EXPECT_THAT(plants, ElementsAre(97, 102, 101, 115, 175, 260, 59, 120, 86, 80));
}

// Fingers that lift while the farm shows something are forgotten all the same.
TEST_F(Farm, IsZoomedWithTwoFingersAndMovedWithOne) {
    FarmProgress::stand(0, 12);
    stage::replace(AfricaLevelCard::createScene());
    steps(1);
    const Node* content = DumplingLayerAdverb::instance->find("content");
    auto scale = [&] { return content->world().m[0]; };
    const float far = scale();
    auto pinch = [](float from, float to) {
        touch::dispatch(TouchKind::Began, 1, {from, 700});
        touch::dispatch(TouchKind::Moved, 1, {to, 700});
    };
    touch::dispatch(TouchKind::Began, 0, {300, 700});
    // With the other finger at 300, this widens the gap from 100 to 200, so the farm comes nearer.
    pinch(400, 500);
    const float nearer = scale();
    EXPECT_GT(nearer, far);
    steps(1.5f);
    touch::dispatch(TouchKind::Moved, 1, {520, 700});
    touch::dispatch(TouchKind::Ended, 1, {520, 700});
    steps(1.5f);
    // Finger 0 still rests at 300 and sends no new Began, so the gap shrinks from 200 to 100.
    pinch(500, 400);  // the thumb has not moved
    EXPECT_LT(scale(), nearer);
    // Both fingers lift while isForbid is set. Had the farm kept finger 1, the lone finger below
    // would pinch against it and change the scale, where it should only move the land.
    DumplingLayerAdverb::isForbid = true;
    for (int finger : {0, 1}) touch::dispatch(TouchKind::Ended, finger, {300, 700});
    DumplingLayerAdverb::isForbid = false;
    const float near = scale();
    const Vec2 before = content->position();
    touch::dispatch(TouchKind::Began, 0, {300, 700});
    touch::dispatch(TouchKind::Moved, 0, {200, 700});
    touch::dispatch(TouchKind::Cancelled, 0, {200, 700});
    EXPECT_EQ(scale(), near);
    EXPECT_LT(content->position().x, before.x);
}
