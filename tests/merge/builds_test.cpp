// What merged things are for: builds and orders. Each thing is given away once, and paid once.
#include "game/merge/build/builds.h"

#include "engine/clock.h"
#include "engine/files.h"
#include "engine/layout.h"
#include "engine/settings.h"
#include "game/economy/coins.h"
#include "game/merge/board/found_items.h"
#include "game/merge/board/merge_board.h"
#include "game/merge/board/merge_chests.h"
#include "game/merge/board/on_hand.h"
#include "game/merge/board/storage.h"
#include "game/merge/merge_config.h"
#include "game/merge/trade/orders.h"
#include "host/desktop/screen_door.h"
#include "tests/new_player.h"
#include "tests/player_hands.h"

#include <fstream>
#include <set>
#include <sstream>

using namespace engine;

namespace {

// Tests pick these by index: 0 pays 4000 coins for a {3, 7} and a {1, 2}, while 1 pays with two
// things that need free cells on the board.
const std::vector<MergeOrderData> kOrders{{{GameItem::Coins, 4000}, {{{3, 7}, {1, 2}}}},
                                          {{GameItem::MergeWild1Lv4, 2}, {{{8, 9}, {5, 4}}}},
                                          {{GameItem::BlueBall, 5}, {{{4, 7}, {2, 2}}}}};

class MergeGoals : public NewPlayer {
protected:
    // Takes away whatever a new player holds, so a count of one in a test means the thing that the
    // test itself gave.
    MergeGoals() { on_hand::take(on_hand::items()); }

    static void give(MergeItemData item) { MergeBoard::current().addMark(item); }
    // Until something is found there are no orders, and {1, 7} opens three, as many as kOrders
    // holds. The time left is asked for before the orders are set, so that whatever this call
    // renews is done by then.
    static void order(const std::vector<MergeOrderData>& orders) {
        FoundItems::HersUnlock({1, 7});
        MergeOrders::WrapperRefreshLeftTime();
        MergeOrders::set(orders);
    }
};

}  // namespace

TEST_F(MergeGoals, EachPartHasItsPlaceInTheScene) {
    for (int build = 0; build < MergeBuilds::kCount; ++build) {
        SCOPED_TRACE(build);
        // Multisets, so that a part drawn twice, or wanted twice and drawn once, fails too.
        // Children without a name don't count.
        std::multiset<std::string> wanted, drawn;
        for (auto [type, level] : MergeBuilds::parts(build))
            wanted.insert(std::to_string(type) + "_" + std::to_string(level));
        const auto scene = loadLayout("merge/scene_" + std::to_string(build) + ".csb");
        ASSERT_TRUE(scene);
        for (const auto& child : scene->children())
            if (!child->name().empty()) drawn.insert(child->name());
        EXPECT_EQ(drawn, wanted);
    }
}

// Who moves a part has to move the outline that is drawn on the ground.
TEST_F(MergeGoals, EachPartStandsOnItsOutline) {
    const char* drawings[] = {"beach", "garden", "boardwalk", "harbour", "island"};
    for (int build = 0; build < MergeBuilds::kCount; ++build) {
        // A drawing that can't be opened reads as empty text, so its parts fail below and are not
        // passed over.
        std::ifstream file(SOURCE_FOLDER "/assets/pictures/parts/merge/merge_build_" + std::string(drawings[build]) +
                           ".svg");
        const std::string drawing{std::istreambuf_iterator<char>(file), {}};
        const auto scene = loadLayout("merge/scene_" + std::to_string(build) + ".csb");
        for (const MergeItemData part : MergeBuilds::parts(build)) {
            const Vec2 at = scene->child(std::to_string(part.type) + "_" + std::to_string(part.level))->position();
            const std::string picture = SouthItemThank::getSpriteActivity(part);
            // Drops the first six characters and everything from the first underscore on: six
            // characters followed by shell_3 leave shell.
            const std::string kind = picture.substr(6, picture.find('_') - 6);
            std::ostringstream outline;
            // The layout counts y upwards and the drawing downwards from 1280, so a part at y 300
            // is looked for at 980. The spaces keep a number from matching inside a longer one.
            outline << ' ' << kind << ' ' << part.level << ' ' << at.x << ' ' << 1280 - at.y << ' ';
            EXPECT_NE(drawing.find(outline.str()), std::string::npos) << drawings[build] << outline.str();
        }
    }
}

TEST_F(MergeGoals, ABuildTakesEachThingOnceAndPaysOnce) {
    // Both lists go by build. In the first one a part of type 9 would fail, as its chains end at
    // 8.
    const int coins[] = {30000, 50000, 100000, 200000, 1000000}, chains[] = {8, 10, 12, 14, 14};
    for (int build = 0; build < MergeBuilds::kCount; ++build) {
        SCOPED_TRACE(build);
        EXPECT_EQ(MergeBuilds::index(), build);
        EXPECT_EQ(SouthItemThank::getEnumeratorsMod(), chains[build]);
        for (MergeItemData part : MergeBuilds::parts(build)) {
            EXPECT_LE(part.type, chains[build]) << "no chest brings it";
            EXPECT_FALSE(MergeBuilds::place(part)) << "the player has none";
            EXPECT_EQ(MergeBuilds::collect(), 0);
            // Given twice, so that the second place is refused because the part stands and not for
            // want of one.
            give(part);
            give(part);
            EXPECT_EQ(MergeBuilds::finishedItems(), std::vector{part});
            EXPECT_TRUE(MergeBuilds::place(part));
            EXPECT_FALSE(MergeBuilds::place(part)) << "it stands already";
            EXPECT_EQ(on_hand::count(part), 1);
            on_hand::take({&part, 1});
        }
        // Pays once the last part stands and moves the index on, which the check at the top of the
        // next round relies on.
        EXPECT_EQ(MergeBuilds::collect(), coins[build]);
        EXPECT_EQ(MergeBuilds::collect(), 0);
    }
    MergeBuilds::reset();
    EXPECT_EQ(MergeBuilds::index(), 0);
    EXPECT_EQ(MergeBuilds::getFinishPractice(0), 0);
}

TEST_F(MergeGoals, AnOrderTakesBothThingsOrNone) {
    constexpr MergeItemData coconut{3, 7}, sand{1, 2};
    order(kOrders);
    give(coconut);
    EXPECT_TRUE(MergeBuilds::IfItemCanBuild(coconut));
    EXPECT_EQ(MergeOrders::deliver(0).what, MergeDelivery::Missing);
    EXPECT_EQ(on_hand::count(coconut), 1);
    // The other thing lies in the storage and not on the board: an order takes from both.
    MergeStorage::addMark(MergeItem{sand});
    EXPECT_TRUE(MergeOrders::RedRequiredItemCount());

    const int before = ItemCoinsWrite_only::count();
    // Delivering takes the things and hands back the reward; the coins come with pay.
    MergeOrders::deliver(0).reward.pay();
    EXPECT_EQ(ItemCoinsWrite_only::count(), before + 4000);
    EXPECT_EQ(MergeOrders::deliver(0).what, MergeDelivery::Missing) << "and wants them again";
    EXPECT_TRUE(on_hand::items().empty());
    // The build would have taken the coconut, as seen above, but the order has used it up.
    EXPECT_FALSE(MergeBuilds::place(coconut));
}

TEST_F(MergeGoals, MagicThingsNeedRoom) {
    constexpr MergeItemData magic{MergeItemType::Wild1, 4}, cake{8, 9}, food{5, 4};
    order(kOrders);
    MergeStorage::addMark(MergeItem{cake});
    MergeStorage::addMark(MergeItem{food});
    while (MergeBoard::current().HorseCanAddLifeboatPosCount() > 1) give({2, 1});
    EXPECT_EQ(MergeOrders::deliver(1).what, MergeDelivery::NoRoom);
    EXPECT_EQ(on_hand::count(cake), 1);
    MergeBoard::current().FineItem(MergeItemData{2, 1});
    EXPECT_EQ(MergeOrders::deliver(1).cells.size(), 2u);
    EXPECT_EQ(on_hand::count(magic), 2);
    EXPECT_EQ(on_hand::count(cake) + on_hand::count(food), 0);
    // The delivery has laid both things on the board itself, so none may wait as well. Those won
    // elsewhere do wait.
    EXPECT_TRUE(MergeMethodCasting::plateAddItems().empty()) << "paid twice";
    FieldRoof::changeModeling(GameItem::MergeWild1Lv4, 2);  // won elsewhere
    EXPECT_EQ(MergeMethodCasting::plateAddItems(), (std::vector<MergeItemData>{magic, magic}));
}

TEST_F(MergeGoals, OrdersGrowWithWhatWasFound) {
    EXPECT_TRUE(MergeOrders::getEnclosingDatas().empty());
    const struct {
        MergeItemData found;
        std::size_t orders;
        std::set<int> levels;
    } cases[] = {{{1, 7}, 3, {7}},
                 {{7, 9}, 4, {7, 8, 9}},
                 {{8, 13}, 5, {7, 8, 9, 10, 11, 12}},
                 {{7, 14}, 7, {7, 8, 9, 10, 11, 14}}};
    for (const auto& [found, count, levels] : cases) {
        SCOPED_TRACE(count);
        FoundItems::HersUnlock(found);
        std::set<int> drawn;
        // The orders are drawn anew after four hours, and sixty draws are enough for each expected
        // level to turn up.
        for (int day = 0; day < 60; ++day) {
            clock::advance(4 * 3600);
            const auto orders = MergeOrders::getEnclosingDatas();
            ASSERT_EQ(orders.size(), count);
            for (std::size_t i = 0; i < count; ++i) {
                const auto& [reward, wants] = orders[i];
                EXPECT_GT(reward.count, 0);
                EXPECT_GE(SouthItemThank::SolveMaxLevels(wants[0].type), wants[0].level);
                EXPECT_LE(wants[1].level, 5);
                // The second order is the one that pays with a thing for the board, and its levels
                // are kept out of the set.
                if (i != 1) drawn.insert(wants[0].level);
                EXPECT_EQ(SouthItemThank::FromTerrificToMergeData(reward.item).type > 0, i == 1);
            }
        }
        EXPECT_EQ(drawn, levels);
    }
}

TEST_F(MergeGoals, OrdersStayForFourHours) {
    FoundItems::HersUnlock({7, 14});
    // Asking for the orders first has them drawn if they are due; the stored text then shows any
    // change.
    const auto text = [] {
        MergeOrders::getEnclosingDatas();
        return settings::getString("merge_order_datas");
    };
    const std::string first = text();
    clock::advance(4 * 3600 - 1);
    EXPECT_EQ(text(), first);
    // Set back by a day, the clock must not leave a day and four hours to wait: the time starts
    // again at four hours, and the orders stay.
    clock::advance(-86400);
    EXPECT_EQ(MergeOrders::WrapperRefreshLeftTime(), 4 * 3600) << "the clock was set back";
    EXPECT_EQ(text(), first);
    clock::advance(3600);
    // With 999 coins one purchase at 500 leaves 499, too little for a second. It doesn't restart
    // the time: of four hours one has passed, and three are left.
    ItemCoinsWrite_only::changeModeling(999 - ItemCoinsWrite_only::count());
    EXPECT_TRUE(MergeOrders::buyNew());
    EXPECT_FALSE(MergeOrders::buyNew());
    EXPECT_EQ(ItemCoinsWrite_only::count(), 499);
    EXPECT_EQ(MergeOrders::WrapperRefreshLeftTime(), 3 * 3600);
    const std::string second = text();
    EXPECT_NE(second, first);
    clock::advance(3 * 3600);
    EXPECT_NE(text(), second);
}
