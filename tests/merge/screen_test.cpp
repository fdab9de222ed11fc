// The merge board under hands that are in a hurry, and on its last day.
#include "game/merge/merge_screen.h"

#include "engine/clock.h"
#include "engine/settings.h"
#include "game/economy/coins.h"
#include "game/economy/owed_rewards.h"
#include "game/economy/scene_base.h"
#include "game/levels/current_level.h"
#include "game/merge/board/found_items.h"
#include "game/merge/board/merge_chests.h"
#include "game/merge/board/on_hand.h"
#include "game/merge/build/build_screen.h"
#include "game/merge/merge_config.h"
#include "game/merge/trade/merge_videos.h"
#include "game/merge/trade/orders_popup.h"
#include "game/shell/java_bridge.h"
#include "game/shell/values.h"
#include "tests/new_player.h"
#include "tests/player_hands.h"

using namespace engine;

namespace {

// kMagic has to match what GameItem::MergeWild1Lv4 turns into on the plate, as the last test pays
// with that item and looks for kMagic.
constexpr MergeItemData kMade{MergeItemType::Food, 7}, kMagic{MergeItemType::Wild1, 4};
constexpr int kRich = 50000;

// Needs the merge screen to be open, as the result of find is dereferenced at once.
Node& screen() { return *stage::scene()->find(SproutMergeEurope::kName); }
int things() { return static_cast<int>(on_hand::items().size()); }
void choose(int column) { LayerGameTriangulation::instance->choose(MergeCell{column, 0}); }

class MergeScreen : public NewPlayer {
protected:
    // Four things of a kind, and one more in a bubble.
    static void open() {
        // A new player for each call, not just for each test: the tests run several cases in a
        // loop, and none may inherit the coins or things of the one before.
        host::newPlayer(1280);
        stage::replace(std::make_unique<IceShopFacility>());
        LevelXmlSyntax::SickLevel(40);
        for (const char* lesson : {"merge_guide", "merge_build_guide", "merge_order_guide"}) setDefaultCent(lesson, 3);
        setDefaultCent("goldCount", kRich);
        MergeSeason::getLeftLinkage();
        ItemBlueIntegrity::changeModeling(3, 0);
        MergeBoard::lay(std::vector(5, kMade), MergeCell{4, 0});
        show<SproutMergeEurope>(*stage::scene(), SproutMergeEurope::kName);
        steps(2);
    }
    // All three orders want two kMade, and the board holds four. A second delivery by mistake
    // would therefore find its things, and be seen as -4 instead of -2.
    static void openOrders(const Item& pays) {
        FoundItems::HersUnlock(MergeOrders::kFirstAfter);
        FoundItems::takeAll();
        MergeOrders::WrapperRefreshLeftTime();
        MergeOrders::set(std::vector<MergeOrderData>(3, {pays, {kMade, kMade}}));
        show<LayerDtdOrder>(screen(), LayerDtdOrder::kName);
        steps(1);
    }
};

}  // namespace

TEST_F(MergeScreen, ADoubleTapDoesOneThing) {
    const struct {
        const char* what;
        void (*open)();
        const char* button;
        int change;  // of the things that he has
    } cases[] = {
        {"he buys, and does not sell it again", [] { open(), choose(4), steps(1); }, "plate/buy", 1},
        {"he wants to sell, and a bubble comes", [] { open(), choose(0), steps(1), choose(4); }, "plate/buy", 0},
        {"he is paid for one order",
         [] {
             open(), openOrders({GameItem::Coins, 4000});
         },
         "order0/deliver", -2},
        {"he places one part, and the next moves up",
         [] {
             open();
             // Several parts lie ready, so another row moves up under the finger; the second tap
             // must not place that one too.
             MergeBoard::lay({{1, 5}, {1, 7}, {3, 6}, {3, 7}});
             show<LayerMergeMotion>(screen(), LayerMergeMotion::kName);
             steps(1);
         },
         "row/1_5/button", -1},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(one.what);
        one.open();
        const int before = things();
        // The spot is taken before the first tap, because the button may be gone or be another one
        // by the second. That tap hits whatever is there by then, 0.55 seconds later.
        const Vec2 at = middleOf(*stage::scene()->find(one.button));
        for (int again = 0; again < 2; ++again) {
            touch::tap(at);
            steps(0.55f);
        }
        EXPECT_EQ(things(), before + one.change);
    }
}

TEST_F(MergeScreen, OneThingAfterTheOtherCanBeSold) {
    open();
    choose(4);  // what could be bought does not slow him down
    steps(1);
    // Only 0.35 seconds between sales, less than between the two taps above: whatever holds back a
    // double tap must not hold back the sale of a newly chosen thing.
    for (int column = 0; column < 4; ++column) {
        choose(column);
        tap("plate/sell");
        steps(0.35f);
    }
    EXPECT_EQ(things(), 0);
}

TEST_F(MergeScreen, ABubbleBurstsWhileHeGetsTheCoins) {
    const struct {
        const char *shop, *close;
    } ways[] = {{"plate/buy", "LayerMergeStore/panel/board/close"},
                {"store/button", "LayerMergeStore/panel/board/close"},
                {"coins/button", "roof/close"}};
    for (const auto& way : ways) {
        SCOPED_TRACE(way.shop);
        open();
        setDefaultCent("goldCount", 100);
        choose(4);
        steps(1);
        tap(way.shop);
        // 70 seconds are longer than a bubble lasts, 61 being enough in stores_test.cpp. The offer
        // he went shopping for must still be there when he comes back with the coins.
        clock::advance(70);
        steps(2);
        EXPECT_FALSE(stage::scene()->find("plate/buy")->visible());
        setDefaultCent("goldCount", kRich);
        tap(way.close);
        steps(1);
        EXPECT_TRUE(stage::scene()->find("plate/buy")->visible());
    }
}

// Whatever he does when it ends: the board closes when he has done, and nothing of his goes with it.
TEST_F(MergeScreen, ItClosesWithItsSummer) {
    // The defaults are what is left when he only looks on. Opening a chest or buying once the time
    // is up must leave the same, so it costs nothing; only waiting differs between the cases.
    struct Left {
        int chests = 5, coins = kRich;
        std::vector<MergeItemData> waiting = {};
    };
    const struct {
        const char* what;
        void (*before)();
        void (*after)();
        Left left;
    } cases[] = {
        {"he looks on", [] {}, [] {}, {}},
        {"he opens a chest", [] {}, [] { tap("chest/button"); }, {}},
        {"he buys", [] { choose(4), steps(1); }, [] { tap("plate/buy"); }, {}},
        {"he watches a video for it",
         [] {
             from_shell::videoStatus(1);
             show<LayerMany_to_manyRewardIcecarving>(screen(), LayerMany_to_manyRewardIcecarving::kName,
                                                     MergeCell{4, 0});
             steps(1);
             tap("merge_video/panel/board/watch");
         },
         from_shell::videoWatched,
         {.waiting = {kMade}}},
        {"he is paid with magic things",
         [] {
             openOrders({GameItem::MergeWild1Lv4, 2});
         },
         [] {
             // The order is still delivered after the end, so its pay must reach the next season.
             // He closes the popup last, and the screen can go then.
             tap("order0/deliver");
             steps(3);
             tap("refresh");
             tap("LayerMergeOrder/panel/board/close");
         },
         {.waiting = {kMagic, kMagic}}},
        {"things wait for the board",
         [] {
             MergeMethodCasting::plateComputerItemsAdd(kMagic.type, kMagic.level);
             steps(1);
         },
         [] {},
         {.waiting = {kMagic}}},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(one.what);
        open();
        one.before();
        // The end falls between before and after, so each action in after meets a season that is
        // over while its screen is still up.
        settings::setDouble("merge_endtime", getAllUneasy());
        one.after();
        steps(5);
        EXPECT_FALSE(stage::scene()->find(SproutMergeEurope::kName));
        clock::advance(86400);
        // The new season must have begun and what is owed been paid before his things are counted;
        // those that wait are carried over into it.
        ASSERT_GT(MergeSeason::getLeftLinkage(), 0);
        payAllOwed();
        const Left left{ItemBlueIntegrity::count(0), ItemCoinsWrite_only::count(), MergeMethodCasting::plateAddItems()};
        EXPECT_EQ(left.chests, one.left.chests);
        EXPECT_EQ(left.coins, one.left.coins);
        EXPECT_EQ(left.waiting, one.left.waiting);
    }
}
