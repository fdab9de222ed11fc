// All places that offer a video, and all that a phone and its owner make of one: what was watched is paid as often as
// the phone reports it, wherever the player is by then. What was not costs nothing.
#include "game/application.h"
#include "game/economy/coins.h"
#include "game/economy/free_coins.h"
#include "game/economy/rewarded_video.h"
#include "game/economy/video_offer.h"
#include "game/home/home_map.h"
#include "game/level_flow/level_scene.h"
#include "game/level_flow/level_start_popup.h"
#include "game/level_flow/shots_left.h"
#include "game/levels/current_level.h"
#include "game/merge/board/merge_chests.h"
#include "game/merge/merge_config.h"
#include "game/merge/trade/merge_videos.h"
#include "game/shell/java_bridge.h"
#include "game/shell/values.h"
#include "game/shooter/shooter.h"
#include "game/wheels/lucky_drop_screens.h"
#include "host/desktop/screen_door.h"
#include "host/desktop/silent_shell.h"
#include "tests/player.h"
#include "tests/player_hands.h"

#include <ostream>

namespace {

using namespace engine;

struct Phone : host::SilentShell {
    int videos = 0;  // asked for
    // Requests are counted and nothing more. No answer comes by itself, so each course has to
    // report the video, or leave it unreported.
    void command(int code) override { videos += code == 8; }
};

// All that a video can pay, in one value. Comparing whole values also catches a payment of the
// wrong kind, not just a wrong amount.
struct Owned {
    int coins = 0, boosters = 0, shots = 0, drops = 0, things = 0, chests = 0;
    bool operator==(const Owned&) const = default;
};
Owned operator+(const Owned& a, const Owned& b) {
    return {a.coins + b.coins, a.boosters + b.boosters, a.shots + b.shots,
            a.drops + b.drops, a.things + b.things,     a.chests + b.chests};
}
// No times gives an empty value, which is what a video that was not watched has to pay.
Owned operator*(int times, const Owned& each) {
    Owned all;
    while (times-- > 0) all = all + each;
    return all;
}
// GoogleTest uses this operator to print both sides when a comparison fails.
std::ostream& operator<<(std::ostream& out, const Owned& all) {
    return out << all.coins << " coins, " << all.boosters << " boosters, " << all.shots << " shots, " << all.drops
               << " drops, " << all.things << " things, " << all.chests << " chests";
}

int shots() { return LayerWordShooter::instance ? LayerWordShooter::instance->shotCounter->owned() : 0; }

// Settles what is still owed first, so that a payment counts even if its show has not ended. Shots
// are left at 0 on purpose: they belong to a level and not to the player, and the test adds them
// where a place pays in shots.
Owned owned() {
    payAllOwed();
    Owned all{.coins = ItemCoinsWrite_only::count(),
              .drops = DropRules::freeDrops(),
              .things = static_cast<int>(MergeMethodCasting::plateAddItems().size()),
              .chests = ItemBlueIntegrity::waiting()[0]};
    for (GameItem item : {GameItem::Lightning, GameItem::ExtraBubble, GameItem::Glowworm, GameItem::ThreeBoosters})
        all.boosters += FieldRoof::getPool(item);
    return all;
}

// Free coins count down from 4 while the other two count up, so the sum is the number of limited
// videos used up since the player was new.
int spent() { return 4 - GhostFreeCoins::watchWebTimes() + kItemVideos.watched() + kChestVideos.watched(); }

void goTo(std::unique_ptr<Scene> scene) {
    stage::replace(std::move(scene));
    steps(1.0f);
}

void goToMap() {
    AfricaLevelCard::fromType = EnterLevelFromType::AppStart;
    goTo(AfricaLevelCard::createScene());
}

// Sets up by hand what a level looks like when its last shot has missed, and then loses it. The
// offer comes after the player gives up, hence the tap at the end.
void loseForShots() {
    goTo(WeddingBubbleGame::createScene());
    steps(2.0f);
    LayerWordShooter::instance->shotCounter->shotsLeft = 0;
    LayerWordShooter::instance->outOfShots = true;
    LayerWordShooter::instance->lost();
    steps(0.5f);
    tap("give_up");
}

const struct Place {
    const char* name;
    void (*open)();
    const char* close;
    // They differ where the pay makes sense in one spot alone: shots are worth nothing once the
    // level has been left, so a booster is paid instead.
    Owned there, later;  // what it pays while he is still there, and anywhere else
    // Whether a watched video uses up one of a limited number, which spent() then has to show.
    bool counted = false;
    // Runs after the tap on watch and before the report, in the courses where the player stays
    // with the offer. By default it does nothing.
    void (*meanwhile)() = [] {};
} kPlaces[] = {
    {"free coins",
     [] {
         goToMap();
         show<GhostFreeCoins>(*stage::scene(), GhostFreeCoins::kName);
         // Written over what the screen drew for itself, so that the sum is known: one video pays
         // all three, 1000 + 1150 = 2150 coins and one Lightning.
         const Item drawn[] = {{GameItem::Coins, 1000}, {GameItem::Lightning, 1}, {GameItem::Coins, 1150}};
         for (int i = 0; i < GhostFreeCoins::kRewards; ++i) {
             GhostFreeCoins::items[i] = drawn[i].item;
             GhostFreeCoins::counts[i] = drawn[i].count;
         }
     },
     "free_coins/panel/close",
     {.coins = 2150, .boosters = 1},
     {.coins = 2150, .boosters = 1},
     true},
    {"a heap of coins",
     [] {
         goToMap();
         show<LayerKnapsackfactoryTea>(*stage::scene(), LayerKnapsackfactoryTea::kName);
     },
     "video_offer/panel/board/close",
     {.coins = 6000},
     {.coins = 6000}},
    {"a booster before a level",
     [] {
         goToMap();
         AfricaLevelCard::instance->showMotherLevelLayer();
     },
     "LayerPlayLevel/panel/board/close",
     {.boosters = 1},
     {.boosters = 1}},
    {"a booster for another try",
     [] {
         goTo(WeddingBubbleGame::createScene());
         SealPlayLevel::open(*stage::scene(), true);
     },
     "LayerPlayLevel/panel/board/close",
     {.boosters = 1},
     {.boosters = 1}},
    {"five shots", loseForShots, "LayerWatchAddCard/panel/board/close", {.shots = 5}, {.boosters = 1}},
    {"three shots",
     [] {
         // With today stored here the same lost level offers three shots instead of five. Each
         // case starts with a new player, so the five of the row before are not affected.
         setDefaultCent("add_five_v_d", getUnboxingDay());
         loseForShots();
     },
     "LayerWatchAddCard/panel/board/close",
     {.shots = 3},
     {.boosters = 1}},
    {"a thing at the merge board",
     [] {
         // A thing is put on the board and the screen is opened for it. The next place passes no
         // thing, and the screen then offers a chest.
         goToMap();
         show<LayerMany_to_manyRewardIcecarving>(*stage::scene(), LayerMany_to_manyRewardIcecarving::kName,
                                                 MergeBoard::current().addAnywhere({MergeItemType::Tasty, 6}));
     },
     "merge_video/panel/board/close",
     {.things = 1},
     {.things = 1},
     true},
    {"a chest at the merge board",
     [] {
         goToMap();
         show<LayerMany_to_manyRewardIcecarving>(*stage::scene(), LayerMany_to_manyRewardIcecarving::kName,
                                                 std::nullopt);
     },
     "merge_video/panel/board/close",
     {.chests = 1},
     {.chests = 1},
     true},
    {"a ball for the Lucky Drop",
     [] { goTo(std::make_unique<GameForwardingScene>()); },
     "lucky_drop/header/leave",
     {.drops = 1},
     {.drops = 1},
     false,
     coins::openStore},  // else it would fall at once
};

// What becomes of a video after "Watch".
const struct Course {
    // The number in paid says how often the reward is due, and elsewhere picks the place's later
    // pay because the player is no longer at the offer.
    const char* name;
    void (*run)(const Place& place);
    int paid;
    bool elsewhere = false;
} kCourses[] = {
    {"never answered",
     [](const Place&) {
         // Four more taps within eight seconds must not send another request: the test still
         // expects a single one.
         for (int impatient = 0; impatient < 4; ++impatient) {
             steps(2.0f);
             tap("watch");
         }
     },
     0},
    {"broken off",
     [](const Place&) {
         Application::background();
         Application::foreground();
     },
     0},
    {"watched",
     [](const Place& place) {
         place.meanwhile();
         from_shell::videoWatched();
     },
     1},
    {"reported twice",
     [](const Place& place) {
         // Each report is paid, so five shots become 2 * 5 = 10.
         place.meanwhile();
         for (int twice = 0; twice < 2; ++twice) from_shell::videoWatched();
     },
     2},
    {"watched when the offer is closed",
     [](const Place& place) {
         tap(place.close);
         steps(1.0f);
         from_shell::videoWatched();
     },
     1},
    {"watched when he has gone on",
     [](const Place&) {
         // He has to end up somewhere other than where the offer was: from the map into a level,
         // and from anything else to the map.
         if (dynamic_cast<AfricaLevelCard*>(stage::scene()))
             goTo(WeddingBubbleGame::createScene());
         else
             goToMap();
         from_shell::videoWatched();
     },
     1, true},
    {"watched, and the game is closed at its last picture",
     [](const Place&) {
         // The report arrives while the game is in the background, just before the settings are
         // closed. The reward must be in what was stored by then, for the scene is cleared and the
         // game launched anew before anything is counted.
         Application::background();
         from_shell::videoWatched();
         settings::close();
         stage::clear();
         settings::open();
         Application::launch();
     },
     1, true},
};

class VideoPlaces : public Player {
protected:
    Phone phone;

    void SetUp() override {
        // The phone is connected after the base class has set up its player, and its count goes
        // back to 0 because the test calls this again for each pair of place and course.
        Player::SetUp();
        setPhoneShell(&phone);
        phone.videos = 0;
        host::quietEvents();
        DropRules::kEvent.letRun(100000);
        LevelXmlSyntax::SickLevel(51);
        setDefaultCent("daily_time_day", getUnboxingDay());
        setDefaultCent("merge_guide", 3);
        from_shell::videoStatus(1);
    }
    void TearDown() override {
        // The phone is a member of the fixture, so the game must let go of it before the fixture
        // is gone.
        setPhoneShell(nullptr);
        Player::TearDown();
    }
};

}  // namespace

TEST_F(VideoPlaces, PayWhatWasWatchedAndCostNothingElse) {
    for (const Place& place : kPlaces)
        for (const Course& course : kCourses) {
            SCOPED_TRACE(testing::Message() << place.name << ", " << course.name);
            // Each pair starts with a new player, so that no reward or used-up video leaks into
            // the next. GoogleTest has already called SetUp once, which is why TearDown comes
            // first.
            TearDown();
            SetUp();
            place.open();
            ::steps(1.0f);
            // Counted after the offer has opened, because opening can itself add something, such
            // as the thing laid on the merge board.
            const Owned before = owned();
            tap("watch");
            course.run(place);
            EXPECT_EQ(phone.videos, 1);
            ::steps(2.5f);
            const Owned& each = course.elsewhere ? place.later : place.there;
            Owned now = owned();
            // The count before has 0 shots and the level was lost with none left, so what the
            // shooter holds now is exactly what was paid.
            if (each.shots) now.shots = shots();
            EXPECT_EQ(now, before + course.paid * each);
            // Limited videos go down with each paid report, and one that was not watched uses up
            // none.
            EXPECT_EQ(spent(), place.counted ? course.paid : 0);
            if (course.paid) continue;
            // A minute later the offer must take a tap again. The second request shows that the
            // unanswered one no longer blocks it.
            clock::advance(60);  // a phone that never answers must not keep him from trying again
            ::steps(0.5f);
            tap("watch");
            EXPECT_EQ(phone.videos, 2);
        }
}
