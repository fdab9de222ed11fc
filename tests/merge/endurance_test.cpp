// Somebody plays the merge board wildly: he drags, taps, opens chests, sells, puts away, buys, leaves, and the phone
// dies now and then. Nothing comes from nowhere, nothing goes, and the screen shows what is there.
#include "game/economy/coins.h"
#include "game/economy/stored_rows.h"
#include "game/home/home_map.h"
#include "game/merge/board/board_view.h"
#include "game/merge/board/found_items.h"
#include "game/merge/board/info_bar.h"
#include "game/merge/board/merge_chests.h"
#include "game/merge/board/on_hand.h"
#include "game/merge/board/storage.h"
#include "game/merge/build/builds.h"
#include "game/merge/build/isles_map.h"
#include "game/merge/merge_config.h"
#include "game/merge/merge_screen.h"
#include "game/merge/trade/orders.h"
#include "game/shell/values.h"
#include "tests/player.h"

#include <map>
#include <random>
#include <utility>

namespace {

using namespace engine;

// Two equal things are worth as much as the one that they become.
long long worth(const MergeItem& item) { return item ? 1LL << (item.level - 1) : 0; }

// What the player owns, as sums that merging leaves alone: two things of level 3 are worth 4 each,
// and the one of level 4 that they become is worth 8.
struct Wealth {
    long long things = 0;
    int coins = 0, tickets = 0;  // a chest is worth fifteen
    bool operator==(const Wealth&) const = default;
};

Wealth wealth() {
    // Chests and tickets go into one number, so that fifteen tickets turning into a chest change
    // nothing: 2 chests and 4 tickets make 34.
    Wealth sum{0, ItemCoinsWrite_only::count(), 15 * ItemBlueIntegrity::count(0) + ItemBlueIntegrity::ticket()};
    // Coins that are owed but not yet paid out count as owned, or a look between the two would
    // find them missing. After its first entry a row holds pairs of item and amount.
    for (const auto& row : storedRows("owed_rewards"))
        for (std::size_t i = 1; i + 1 < row.size(); i += 2)
            if (row[i] == static_cast<int>(GameItem::Coins)) sum.coins += row[i + 1];
    const MergeBoard& board = MergeBoard::current();
    // A thing in a bubble isn't the player's until he buys it, so it is left out here and added to
    // the expected sum by the purchase.
    for (MergeCell cell : MergeBoard::cells())
        if (!board.inBubble(cell)) sum.things += worth(board.at(cell));
    for (const MergeItem& item : MergeStorage::slots()) sum.things += worth(item);
    return sum;
}

class MergeEndurance : public Player {
protected:
    // The fixed seed makes each run draw the same numbers, so a failing round can be played again.
    std::mt19937 chance{11};
    // Gives 0 to n - 1. It needs n above zero, so callers with a list check first that it isn't
    // empty.
    int below(int n) { return static_cast<int>(chance() % static_cast<unsigned>(n)); }

    void playWildly();

    static void open() {
        show<SproutMergeEurope>(*stage::scene(), SproutMergeEurope::kName);
        steps(70);  // until it stands
    }
    // Null while no board is open, which is why playWildly asks before it compares the screen.
    static LayerGameTriangulation* view() { return LayerGameTriangulation::instance; }
    static Vec2 at(MergeCell cell) { return view()->toWorld(LayerGameTriangulation::getPos(cell)); }
    MergeCell anyCell() { return MergeBoard::cells()[static_cast<std::size_t>(below(59))]; }
    // A path that isn't on the stage is passed over without a failure, so the plays can tap at
    // panels that may or may not be open.
    static void tapOn(std::string_view path) {
        const Node* node = stage::scene()->find(path);
        if (node) touch::tap(node->toWorld({node->size().width / 2, node->size().height / 2}));
    }
    // Random pauses let the board move on between the touches. In one drag of five a second finger
    // taps elsewhere meanwhile, and one in twelve is cancelled where it would have been let go.
    void drag(Vec2 from, Vec2 to) {
        touch::dispatch(TouchKind::Began, 0, from);
        steps(below(4));
        touch::dispatch(TouchKind::Moved, 0, to);
        if (below(5) == 0) touch::tap(at(anyCell()), 1);  // another finger
        steps(below(4));
        touch::dispatch(below(12) ? TouchKind::Ended : TouchKind::Cancelled, 0, to);
    }
    // A button of the bar below the board that has just changed rests; and it sells only to a hand that has seen it.
    static void waitForButton() {
        // The bar has to be found by its type among the siblings of the plate. After the fixed
        // wait it goes on stepping until the bar no longer rests, since a tap before that would do
        // nothing.
        steps(38);
        const auto& inBar = stage::scene()->find("plate")->parent()->children();
        const auto bar = std::ranges::find_if(
            inBar, [](const auto& node) { return dynamic_cast<const ItemInfoTransitive*>(node.get()); });
        ASSERT_NE(bar, inBar.end());
        while (dynamic_cast<const ItemInfoTransitive&>(**bar).rests()) steps(1);
    }
    // The store comes up when something can't be paid for. It has to go before the next move, or
    // it would lie over the board.
    static void leaveStore() {
        if (!stage::scene()->find("LayerMergeStore")) return;
        steps(10);
        tapOn("LayerMergeStore/panel/board/close");
        steps(30);
    }
    // Two random cells seldom fit together, so two drags of three take a pair that the board
    // itself names. The rest, and all drags while there are no pairs, go from anywhere to
    // anywhere.
    void dragSomething() {
        const auto pairs = MergeBoard::current().pairs();
        if (pairs.empty() || below(3) == 0) return drag(at(anyCell()), at(anyCell()));
        const auto& [from, to] = pairs[static_cast<std::size_t>(below(static_cast<int>(pairs.size())))];
        drag(at(from), at(to));
    }

    // When all has come to rest, everything stands in its place.
    static void expectWhole() {
        const MergeBoard& board = MergeBoard::current();
        for (MergeCell cell : MergeBoard::cells()) {
            SCOPED_TRACE(std::to_string(cell.column) + ", " + std::to_string(cell.row));
            const MergeThing& thing = view()->thing(cell);
            ASSERT_EQ(thing.visible(), static_cast<bool>(board.at(cell)));
            // An empty cell needs no more than a hidden thing; where that one is doesn't matter.
            if (!thing.visible()) continue;
            ASSERT_NEAR(thing.position().x, LayerGameTriangulation::getPos(cell).x, 0.01);
            ASSERT_NEAR(thing.position().y, LayerGameTriangulation::getPos(cell).y, 0.01);
            ASSERT_FALSE(thing.onTheWay());
        }
    }
    static std::string reread() {
        MergeBoard::current().BinaryTime();  // what is over bursts now, and not when it is read
        const char* plate = MergeMethodCasting::season() == 1 ? "merge_plate2" : "merge_plate";
        const std::string stored = settings::getString(plate);
        // The added text makes the stored plate differ from what the board last wrote, which
        // forces a new reading. Once read, the board must have written back exactly what was there
        // before, without the addition.
        settings::setString(plate, stored + "0*");  // it is read anew
        MergeBoard::current();
        EXPECT_EQ(settings::getString(plate), stored);
        return stored;
    }
};

void MergeEndurance::playWildly() {
    setDefaultCent("levelId", 40);
    setDefaultCent("merge_guide", 3);
    setDefaultCent("merge_storage_guide", 2);
    for (const char* lesson : {"merge_build_guide", "merge_order_guide"}) setDefaultCent(lesson, 3);
    open();
    std::map<int, int> done;
    for (int round = 0; round < 3000; ++round) {
        SCOPED_TRACE(round);
        const Wealth before = wealth();
        // Starts as what was there. A branch changes just what its move may change, so dragging,
        // putting away, leaving and restarting have to keep all three sums.
        Wealth expected = before;
        // Numbers above 6 drag something, and so do 4 and 5 when their second draw fails; this
        // keeps leaving and dying rare.
        const int what = below(14);
        ++done[what];
        if (what == 0) {
            const int free = MergeBoard::current().HorseCanAddLifeboatPosCount();
            tapOn("chest/button");
            leaveStore();  // there was none
            // Fewer tickets mean that a chest was opened. It lays down six things, each worth at
            // least 1, and since their levels are drawn, the new sum is taken over as it is. The
            // coins must not move and the tickets must fall by exactly 15.
            const Wealth now = wealth();
            if (now.tickets < before.tickets) {
                ASSERT_EQ(free - MergeBoard::current().HorseCanAddLifeboatPosCount(), 6);
                ASSERT_GE(now.things, before.things + 6);
                expected = {now.things, before.coins, before.tickets - 15};
            }
        } else if (what == 1) {
            waitForButton();
            // Item and buttons are read before the taps, because a sale empties the cell. The
            // second tap must not sell or buy once more.
            const auto chosen = view()->chosen();
            const MergeItem item = chosen ? MergeBoard::current().at(*chosen) : MergeItem{};
            const bool sells = stage::scene()->find("plate/sell")->visible();
            const bool buys = stage::scene()->find("plate/buy")->visible() &&
                              ItemCoinsWrite_only::count() >= SouthItemThank::buyPrice(item.level);
            tapOn("plate/sell");
            tapOn("plate/sell");
            leaveStore();  // it was too dear
            if (buys) {
                expected.things += worth(item);
                expected.coins -= SouthItemThank::buyPrice(item.level);
            }
            if (sells) {
                expected.things -= worth(item);
                expected.coins += SouthItemThank::sellPrice(item.level);
            }
        } else if (what == 2) {
            // Whether the thing goes into the storage or jumps back, its worth stays, as wealth
            // counts both places.
            drag(at(anyCell()), stage::scene()->find("storage")->worldPosition());
        } else if (what == 3) {
            const MergeItem stored = MergeStorage::slots()[0];
            // The slot is emptied only after the board has taken the thing. On a full board it
            // stays where it is.
            if (stored && MergeBoard::current().addMark(stored)) MergeStorage::FineItem(0);
        } else if (what == 4 && below(4) == 0) {
            tapOn("SceneMerge/top_bar/close");
            steps(45);
            if (!stage::scene()->find(SproutMergeEurope::kName)) open();
        } else if (what == 5 && below(3) == 0) {
            steps(1);
            kill();
            start();
            // Compared before the board is opened again, so what was stored has to be complete by
            // itself.
            ASSERT_EQ(wealth(), expected);
            open();
        } else if (what == 6) {
            ItemBlueIntegrity::changeMany_to_one(3);
            expected.tickets += 3;
        } else {
            dragSomething();
        }
        // Checked right after the move, with no steps in between: a change has to be booked at
        // once, whatever the screen still shows. Three separate checks tell which sum is wrong,
        // and the number tells the move.
        ASSERT_EQ(wealth().things, expected.things) << what;
        ASSERT_EQ(wealth().coins, expected.coins) << what;
        ASSERT_EQ(wealth().tickets, expected.tickets) << what;
        steps(below(20) + (what == 1 ? 30 : 0));
        // Every fiftieth round, from round 0 on, the play waits until all is at rest and compares
        // the screen and the stored text with the board.
        if (round % 50) continue;
        steps(200);
        if (!view()) open();
        expectWhole();
        reread();
    }
}

TEST_F(MergeEndurance, NothingIsLostOrMadeOfNothing) { playWildly(); }

TEST_F(MergeEndurance, NorWithTheThingsOfTheIsles) {
    setDefaultCent("merge_set", 1);
    playWildly();
    // The whole play has to stay with the isles; had the season changed back, it would have tested
    // the other board again.
    EXPECT_EQ(MergeMethodCasting::season(), 1);
}

// Each thing that was given lies there still, stands in a build, or went into an order with another one; and each order
// and each whole build has been paid once.
TEST_F(MergeEndurance, BuildsAndOrdersArePaidOnce) {
    constexpr int orderPays = 4000;
    constexpr MergeItemData wanted[] = {{2, 7}, {1, 3}};
    for (const char* lesson : {"merge_guide", "merge_build_guide", "merge_order_guide"}) setDefaultCent(lesson, 3);
    setDefaultCent("levelId", 40);
    open();
    FoundItems::HersUnlock({1, 7});
    on_hand::take(on_hand::items());
    const int coinsBefore = wealth().coins;
    int given = 0;
    for (int round = 0; round < 1500; ++round) {
        SCOPED_TRACE(round);
        MergeOrders::WrapperRefreshLeftTime();
        // Three equal orders, set anew each round, compete for the same two things, so a thing
        // that was used twice would show up in the sum below.
        MergeOrders::set(std::vector<MergeOrderData>(3, {{GameItem::Coins, orderPays}, {wanted[0], wanted[1]}}));
        MergeItemData next = wanted[below(2)];
        // In two rounds of three a part that the build can take goes before the things for orders;
        // if there are several, the last one in the list wins.
        if (below(3))
            for (MergeItemData part : MergeBuilds::parts(MergeBuilds::index()))
                if (MergeBuilds::IfItemCanBuild(part)) next = part;
        // No more than two of a kind are handed out, which keeps the board from filling up. A
        // thing counts as given only if the board took it.
        if (on_hand::count(next) < 2 && MergeBoard::current().addMark(next)) ++given;
        const int what = below(9);
        if (what == 0) {
            steps(1);
            kill();
            start();
            open();
        } else if (what == 1) {
            tapOn("LayerMergeOrder/panel/board/close");
            tapOn("LayerMergeBuild/top_bar/close");
        } else if (what == 2) {
            tapOn(below(2) ? "SceneMerge/bottom_bar/orders/icon/button" : "SceneMerge/bottom_bar/build/button");
            steps(40);
        } else if (what < 6) {
            const std::string order = "order" + std::to_string(below(3)) + "/deliver";
            tapOn(order);
            tapOn(order);
        } else if (const Node* row = stage::scene()->find("LayerMergeBuild/bottom_bar/items/row");
                   row && !row->children().empty()) {
            // The place is kept before the first tap, as that tap may change the row. The second
            // tap hits whatever lies there by then.
            const Vec2 at = row->children().front()->worldPosition();
            touch::tap(at);
            touch::tap(at);
        }
        tapOn("merge_build_reward/panel/confirm");
        tapOn("merge_build_reward/panel/confirm");
        int standing = 0, builds = 0;
        for (int build = 0; build < MergeBuilds::kCount; ++build) {
            standing += MergeBuilds::getFinishPractice(build);
            if (build < MergeBuilds::index()) builds += MergeBuilds::rewardCoins(build);
        }
        // Without the pay of the whole builds, the rest must come from orders, in full steps of
        // 4000.
        const int paid = wealth().coins - coinsBefore - builds;
        ASSERT_EQ(paid % orderPays, 0);
        // With 10 given, 3 standing and 4000 coins from one order, which used 2, there must be 5
        // left on hand.
        ASSERT_EQ(static_cast<int>(on_hand::items().size()) + standing + 2 * paid / orderPays, given);
        steps(below(60));
    }
    // Guards against a play that passes because its taps reached nothing.
    EXPECT_GT(MergeBuilds::index(), 0);
    EXPECT_GT(wealth().coins - coinsBefore, 100000);
}

// Somebody builds the isles in a hurry: each thing that was given lies there still or stands, each place has brought
// its pearls, and each whole isle its coins.
TEST_F(MergeEndurance, IslesAreBuiltAndPaidOnce) {
    for (const char* lesson : {"merge_guide", "merge_build_guide", "merge_order_guide"}) setDefaultCent(lesson, 3);
    setDefaultCent("levelId", 40);
    setDefaultCent("merge_set", 1);
    open();
    on_hand::take(on_hand::items());
    const int coinsBefore = wealth().coins;
    int given = 0, planes = 0;
    for (int round = 0; round < 2000; ++round) {
        SCOPED_TRACE(round);
        const auto spots = MergeIsles::readReadyItemPassport();
        std::string hammer;
        if (!spots.empty()) {
            const IsleSpot spot = spots[static_cast<std::size_t>(below(static_cast<int>(spots.size())))];
            const IslePlace& place = MergeIsles::place(spot);
            // Gives one of each thing that the place still lacks. A place that wants three of
            // something needs three such rounds.
            for (const auto& [item, count] : place.needs)
                if (on_hand::count(item) < count && MergeBoard::current().addMark(item)) ++given;
            hammer = "hammer_" + place.name();
        }
        const int what = below(12);
        if (what == 0) {
            steps(1);
            kill();
            start();
            open();
        } else if (what == 1) {
            tapOn("LayerMergeBuildV2/top_bar/close");
        } else if (what == 2 && stage::scene()->find(HeavilyWinterBuildV2::kName)) {
            // On the land: other prizes wait behind the buttons around it.
            touch::tap({static_cast<float>(below(720)), static_cast<float>(300 + below(700))});
            tapOn("LayerMergeInfomation/panel/board/close");
        } else if (what == 3) {
            tapOn(below(2) ? "zoom_in" : "zoom_out");
        } else if (what == 4) {
            // An hour goes by before the planes are tapped. A plane is looked for under the name
            // that its place has from the thing alone.
            clock::advance(3600);
            for (int isle = 0; isle < MergeIsles::kCount; ++isle)
                for (const IslePlace& place : MergeIsles::places(isle))
                    if (place.upgrades()) tapOn("plane_" + IslePlace{place.thing}.name() + "/all/plane");
        } else if (!stage::scene()->find(HeavilyWinterBuildV2::kName)) {
            tapOn("SceneMerge/bottom_bar/build/button");
            steps(50);
        } else {
            // The first tap unfolds the plate, and the button on it can be hit once it has opened.
            // It is tapped twice, but the place may be built and paid for once.
            tapOn(hammer + "/stands/hammer");
            steps(30);
            tapOn(hammer + "/unfolds/plate/inside/build");
            tapOn(hammer + "/unfolds/plate/inside/build");
        }
        for (const char* prize : {"merge_isle_reward/panel/confirm", "LayerMergePinkChestReward/panel/confirm"})
            for (int tap = 0; tap < 2; ++tap) tapOn(prize);
        int places = 0, spent = 0, coins = 0;
        for (int isle = 0; isle < MergeIsles::kCount; ++isle) {
            // Goes by the rewards that were taken and not by the isles that are whole, since the
            // coins come with the taking.
            if (isle < MergeMethodCasting::get(EMergeConfig::BuildV2RewardsTaken))
                coins += MergeIsles::rewardCoins(isle);
            for (int place = 0; place < static_cast<int>(MergeIsles::places(isle).size()); ++place) {
                if (!MergeIsles::stands({isle, place})) continue;
                ++places;
                for (const auto& need : MergeIsles::place({isle, place}).needs) spent += need.count;
            }
        }
        // A standing place has used up all its needs: with 12 given and one place that needed 5,
        // there must be 7 left on hand.
        ASSERT_EQ(static_cast<int>(on_hand::items().size()) + spent, given);
        ASSERT_EQ(MergeMethodCasting::get(EMergeConfig::BossDropCount), MergeIsles::kPearls * places);
        ASSERT_EQ(wealth().coins, coinsBefore + coins);
        // Compares the new count with the last one and keeps the new one for the next round:
        // planes may come but never go.
        ASSERT_GE(MergeMethodCasting::get(EMergeConfig::PlaneCount),
                  std::exchange(planes, MergeMethodCasting::get(EMergeConfig::PlaneCount)));
        steps(below(90));
    }
    EXPECT_GT(MergeIsles::index(), 1);
    EXPECT_GT(planes, 100);
}

TEST_F(MergeEndurance, CoinsFlyToTheMapAgainWhenTheBoardIsClosed) {
    stage::replace(std::make_unique<AfricaLevelCard>());
    steps(40);
    // The place that coins fly to is shared by all screens. The board puts its own there and has
    // to give back that of the map when it closes.
    const Vec2 onMap = ItemCoinsWrite_only::endPos;
    open();
    EXPECT_NE(ItemCoinsWrite_only::endPos, onMap);
    tapOn("SceneMerge/top_bar/close");
    steps(45);
    EXPECT_EQ(ItemCoinsWrite_only::endPos, onMap);
}

}  // namespace
