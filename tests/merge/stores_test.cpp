// The collection book, the store, and what comes to the merge board from elsewhere.
#include "game/merge/trade/merge_store.h"

#include "engine/clock.h"
#include "engine/files.h"
#include "engine/settings.h"
#include "game/economy/coins.h"
#include "game/economy/items.h"
#include "game/economy/scene_base.h"
#include "game/levels/current_level.h"
#include "game/merge/board/arrivals.h"
#include "game/merge/board/collection_book.h"
#include "game/merge/board/merge_board.h"
#include "game/merge/board/merge_chests.h"
#include "game/merge/merge_config.h"
#include "game/merge/trade/merge_videos.h"
#include "game/shell/java_bridge.h"
#include "game/shell/values.h"
#include "host/desktop/screen_door.h"
#include "tests/new_player.h"
#include "tests/player_hands.h"

using namespace engine;

namespace {

using Items = std::vector<MergeItemData>;

class MergeStores : public NewPlayer {
protected:
    static Node& scene() { return *stage::scene(); }
    static int free() { return MergeBoard::current().HorseCanAddLifeboatPosCount(); }
    // Can only take up room: it does nothing if fewer cells are free, so a test that needs more
    // resets the board first.
    static void fillUpTo(int cells) {
        while (free() > cells) MergeBoard::current().addAnywhere({MergeItemType::Chair, 1});
    }
};

}  // namespace

TEST_F(MergeStores, TheBookGivesEachRewardOnce) {
    const struct {
        int level;
        Item reward;
    } cases[] = {{2, {}},
                 {3, {GameItem::Coins, 500}},
                 {4, {}},
                 {5, {GameItem::MergeChest0, 1}},
                 {6, {GameItem::Coins, 1800}},
                 {14, {GameItem::Coins, 150000}},
                 {16, {GameItem::Coins, 600000}}};
    int waiting = 0;
    for (const auto& [level, reward] : cases) {
        SCOPED_TRACE(level);
        const MergeItemData item{MergeItemType::Adventure, level};
        EXPECT_EQ(FoundItems::take(item), Item{}) << "it was not found yet";
        FoundItems::HersUnlock(item);
        // Levels 2 and 4 bring nothing, so waiting goes 0, 1, 1, 2, 3, 4, 5. The rewards are
        // counted only while merge_build_index lists the chain.
        waiting += reward.count > 0;
        EXPECT_EQ(FoundItems::getRewardMeetCount(), 0) << "the book does not list its chain yet";
        settings::setInt("merge_build_index", 3);
        EXPECT_EQ(FoundItems::getRewardMeetCount(), waiting);
        settings::setInt("merge_build_index", 0);
    }
    // merge_build_index is 0 again here, so a found thing pays even while its chain is not listed;
    // the second take gives an empty Item.
    for (const auto& [level, reward] : cases) {
        EXPECT_EQ(FoundItems::take({MergeItemType::Adventure, level}), reward);
        EXPECT_EQ(FoundItems::take({MergeItemType::Adventure, level}), Item{});
    }
    EXPECT_EQ(FoundItems::getRewardMeetCount(), 0);
    FoundItems::reset();
    EXPECT_FALSE(FoundItems::ClassifyUnlock({MergeItemType::Adventure, 3}));
}

TEST_F(MergeStores, TheSaleRestsEveryOtherDay) {
    constexpr int hour = 3600;
    // The times add up to 0, 23, 30, 47 and 48 hours: a day of sale, a day of rest, then the next
    // full day.
    const struct {
        int passed, left;
    } cases[] = {{0, 24 * hour}, {23 * hour, hour}, {7 * hour, 0}, {17 * hour, 0}, {hour, 24 * hour}};
    for (const auto& [passed, left] : cases) {
        clock::advance(passed);
        EXPECT_EQ(FeedbackMergeAgeSeaside::getLeftLinkage(), left);
    }
    // Back by a week, which is before the first sale: it must show one full day and not add the
    // days that were turned back.
    clock::advance(-7 * 24 * hour);
    EXPECT_EQ(FeedbackMergeAgeSeaside::getLeftLinkage(), 24 * hour);
}

TEST_F(MergeStores, AChestForCoinsIsThereThoughTheStoreCloses) {
    const int chests = ItemBlueIntegrity::count(0);
    // changeModeling adds, so the difference brings him to exactly 7999. The chest costs 4000, and
    // the 3999 left are one coin short of a second.
    ItemCoinsWrite_only::changeModeling(7999 - ItemCoinsWrite_only::count());
    show<FeedbackMergeAgeSeaside>(scene(), FeedbackMergeAgeSeaside::kName);
    steps(1.2f);
    tap("chest/buy", 2);
    tap("LayerMergeStore/panel/board/close");
    EXPECT_EQ(ItemBlueIntegrity::count(0), chests + 1);
    EXPECT_EQ(ItemCoinsWrite_only::count(), 3999);
}

TEST_F(MergeStores, WhatWaitsComesAsFarAsThereIsRoom) {
    // With 5 waiting and room for 2, levels 1 and 2 land and 3, 4 and 5 stay, so the free cells go
    // to 2 - 5 + 3 = 0.
    const struct { int waiting, room, stay; } cases[] = {{3, 10, 0}, {5, 2, 3}, {7, 7, 0}};
    for (const auto& [waiting, room, stay] : cases) {
        SCOPED_TRACE(waiting);
        MergeBoard::reset();
        fillUpTo(room);
        for (int level = 1; level <= waiting; ++level)
            MergeMethodCasting::plateComputerItemsAdd(MergeItemType::Tasty, level);
        ASSERT_TRUE(ThoughMergePlateAddAlias::due());
        show<ThoughMergePlateAddAlias>(scene(), ThoughMergePlateAddAlias::kName);
        steps(1);
        // Nothing has landed yet after this first step. The Shell is added while the others are on
        // their way, and has to stay behind them even if there is room.
        EXPECT_EQ(free(), room);
        MergeMethodCasting::plateComputerItemsAdd(MergeItemType::Shell, 9);
        steps(1.5f);
        Items left{{MergeItemType::Shell, 9}};
        // Counts down and inserts at the front, which puts the levels that stay in rising order
        // before the Shell.
        for (int level = waiting; level > waiting - stay; --level)
            left.insert(left.begin(), {MergeItemType::Tasty, level});
        EXPECT_EQ(MergeMethodCasting::plateAddItems(), left);
        EXPECT_EQ(free(), room - waiting + stay);
        MergeMethodCasting::plateAddItems(Items{});
    }
    fillUpTo(0);
    MergeMethodCasting::plateComputerItemsAdd(MergeItemType::Tasty, 1);
    EXPECT_FALSE(ThoughMergePlateAddAlias::due());
}

// The bubble may burst while the video runs, its offer may be closed, and it may be carried elsewhere.
TEST_F(MergeStores, AWatchedVideoFreesTheThing) {
    enum { AtOnce, Carried, Late };
    stage::replace(std::make_unique<IceShopFacility>());
    from_shell::videoStatus(1);
    for (int how : {AtOnce, Carried, Late}) {
        SCOPED_TRACE(how);
        MergeMethodCasting::set(EMergeConfig::ItemVideoCount, 0);
        steps(1);
        MergeBoard::reset();
        fillUpTo(10);
        MergeBoard& board = MergeBoard::current();
        const auto first = board.addAnywhere({MergeItemType::Flower, 5}),
                   second = board.addAnywhere({MergeItemType::Flower, 5});
        auto offer = board.drop(*first, *second).offer;
        ASSERT_TRUE(offer);
        // Read before the video, because in the Late case the cell is empty by the time of the
        // checks.
        const MergeItemData item = board.at(*offer).data();
        show<LayerMany_to_manyRewardIcecarving>(scene(), LayerMany_to_manyRewardIcecarving::kName, offer);
        steps(0.6f);
        tap("merge_video/panel/board/watch");
        if (how != AtOnce) tap("merge_video/panel/board/close");
        if (how == Carried) {
            // Carries the bubble to where first lay; offer follows it, so the checks look there.
            // The popup was opened with the old cell.
            board.drop(*offer, *first);
            offer = first;
        }
        if (how == Late) {
            clock::advance(61);
            // Bursts the bubble before the video is reported as watched. The thing then no longer
            // has a cell and must come by way of the waiting list.
            board.BinaryTime();
        }
        from_shell::videoWatched();
        steps(1.1f);
        EXPECT_FALSE(board.inBubble(*offer));
        EXPECT_EQ(board.at(*offer).data(), how == Late ? MergeItemData{} : item);
        EXPECT_EQ(MergeMethodCasting::plateAddItems(), how == Late ? Items{item} : Items{});
        EXPECT_EQ(kItemVideos.watched(), 1);
    }
}
