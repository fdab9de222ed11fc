// The rules of the Garden Maze and of its fair.
#include "game/maze_bingo/maze_rules.h"

#include "engine/chance.h"
#include "game/economy/coins.h"
#include "game/economy/packs.h"
#include "game/economy/purchases.h"
#include "game/maze_bingo/maze_fair_rules.h"
#include "game/shell/java_bridge.h"
#include "tests/player.h"

#include <algorithm>
#include <map>
#include <set>

using namespace engine;
using Maze = LayerHotelMaze;
using enum GameItem;

namespace {

// Starts each test with a running event and no run. The helpers act on the static state of Maze,
// so what a jump finds can be looked up afterwards.
class MazeRules : public Player {
protected:
    void SetUp() override {
        Player::SetUp();
        Maze::kEvent.letRun(86400);
        Maze::reset();
        Maze::ServerGuideIndex(10);
    }
    static int clearedCells() {
        int count = 0;
        for (int i = 0; i < MazeBoard::kCells; ++i) count += Maze::cleared(MazeBoard::cell(i));
        return count;
    }
    // Jumps at once to a cell of the third maze, where nothing is left to chance.
    static MazeStep jump(MazeCell from, MazeCell to, int level = 0, MazeCell gate = {4, 9}) {
        // Standing anew drops the earlier finds and brings the moves back to 10. A test that needs
        // its finds across a jump has to copy them and put them back.
        Maze::stand(2, level, from, gate);
        const auto step = Maze::step(Maze::deal(), to);
        EXPECT_TRUE(step);
        return step.value_or(MazeStep{});
    }
    static int found(GameItem item) {
        const auto finds = Maze::finds();
        const auto at = std::ranges::find(finds, item, &Item::item);
        return at == finds.end() ? 0 : at->count;
    }
};

constexpr MazeCell kCorner{0, 0}, kBelow{0, 1};

}  // namespace

TEST_F(MazeRules, EachMazeHasAWayFromEachStartToItsGate) {
    for (int maze = 0; maze < kMazes; ++maze)
        for (int deal = 0; deal < 60; ++deal) {
            const MazeBoard board = dealMaze(maze, {}, {});
            std::set<int> reached{MazeBoard::index(board.panda)};
            // Spreads out from the panda until a pass adds no cell. before starts at 0 and reached
            // with one cell, so there is a first pass.
            for (std::size_t before = 0; before != reached.size();) {
                before = reached.size();
                // The loop runs over a copy because the body inserts into reached; new cells wait
                // for the next pass.
                for (int i : std::set(reached)) {
                    const auto [column, row] = MazeBoard::cell(i);
                    // At the edges this names cells such as column -1; walkable has to refuse them
                    // before index is asked for a number.
                    for (MazeCell next :
                         {MazeCell{column + 1, row}, {column - 1, row}, {column, row + 1}, {column, row - 1}})
                        if (board.walkable(next)) reached.insert(MazeBoard::index(next));
                }
            }
            EXPECT_TRUE(reached.contains(MazeBoard::index(board.gate))) << maze;
            EXPECT_EQ(std::ranges::count(board.kinds, MazeKind::Gate), 1);
        }
}

TEST_F(MazeRules, ARunIsPaidWithItsFirstJumpAndThenStays) {
    std::set<int> starts;
    for (int i = 0; i < 40; ++i) starts.insert(MazeBoard::index(Maze::deal().panda));
    EXPECT_GT(starts.size(), 1u) << "until then, each deal is another one";
    EXPECT_EQ(Maze::event.tickets(), 30);

    const MazeBoard board = Maze::deal();
    MazeCell to;
    // The start is drawn by chance, so the target is looked up: the last cell that is cleared, can
    // be walked on and is not the panda's own.
    for (int i = 0; i < MazeBoard::kCells; ++i)
        if (const MazeCell cell = MazeBoard::cell(i);
            Maze::cleared(cell) && board.walkable(cell) && cell != board.panda)
            to = cell;
    EXPECT_FALSE(Maze::step(board, board.panda)) << "it stands there";
    ASSERT_TRUE(Maze::step(board, to));
    EXPECT_EQ(Maze::event.tickets(), 0);
    // One of 10 moves is gone: the refused jump onto the panda's own cell cost nothing.
    EXPECT_EQ(Maze::moves(), 9);
    const int cleared = clearedCells();
    const MazeBoard again = Maze::deal();
    EXPECT_EQ(again.panda, to);
    EXPECT_EQ(again.gate, board.gate);
    EXPECT_EQ(clearedCells(), cleared);
}

TEST_F(MazeRules, AJumpGoesToAnyClearedPlaceAndClearsItsFourNeighbours) {
    // The panda's own cell counts too: a corner clears 1 + 2 = 3, an edge 1 + 3 = 4, the middle 1
    // + 4 = 5.
    const struct {
        MazeCell at;
        int cells;
    } cases[] = {{{0, 0}, 3}, {{6, 0}, 3}, {{0, 9}, 3}, {{6, 5}, 4}, {{3, 4}, 5}, {{4, 9}, 4}};
    for (const auto& [at, cells] : cases) {
        Maze::stand(2, 0, at, {2, 9});
        EXPECT_EQ(clearedCells(), cells) << at.column << ", " << at.row;
    }
    Maze::stand(2, 0, kCorner, {4, 9});
    const MazeBoard board = Maze::deal();
    EXPECT_FALSE(Maze::step(board, {5, 5})) << "under a cloud";
    // Each jump clears the cells around it and so opens the next. From 0, 3 the cloud over 1, 3
    // goes too, so that the refusal below is due to the wall.
    for (MazeCell to : {kBelow, MazeCell{0, 2}, {0, 3}, {0, 4}}) EXPECT_TRUE(Maze::step(board, to));
    EXPECT_FALSE(Maze::step(board, {1, 3})) << "a wall";
    EXPECT_TRUE(Maze::step(board, kCorner)) << "far away, over walls";
    // Five accepted jumps out of 10 moves; the two refused ones are free.
    EXPECT_EQ(Maze::moves(), 5);
}

TEST_F(MazeRules, FindsGoIntoTheListAndAreTheirOwnersAtTheGateAlone) {
    std::map<GameItem, int> fromGifts, fromCards;
    // Finds are drawn by chance, so shares are compared. With 1500 draws a share of 0.4 has a
    // standard deviation of about 0.013, and the margin of 0.05 is almost four times that.
    for (int i = 0; i < 1500; ++i) {
        ++fromGifts[jump({0, 2}, {1, 2}).found.item];
        ++fromCards[jump({3, 0}, {3, 1}).found.item];
    }
    EXPECT_NEAR(fromGifts[BlueBall] / 1500.0, 0.04, 0.02);
    EXPECT_NEAR(fromCards[Coins] / 1500.0, 0.4, 0.05);
    EXPECT_NEAR(fromCards[PandaMazeMoves] / 1500.0, 0.48, 0.05);
    EXPECT_GT(fromCards[BlueBall], fromCards[Lightning]);

    const MazeStep moves = jump({2, 2}, {2, 3});
    EXPECT_EQ(moves.found.item, PandaMazeMoves);
    // The jump costs one of 10 moves and the find is added at once; moves do not wait in the list
    // for the gate.
    EXPECT_EQ(Maze::moves(), 9 + moves.found.count);
    EXPECT_TRUE(Maze::finds().empty());

    const int coins = ItemCoinsWrite_only::count();
    jump({4, 0}, {3, 0});
    EXPECT_EQ(found(PandaMazeCounter23), 1);
    Maze::find({PandaMazeCounter23, 6});
    Maze::find({Coins, 300});
    EXPECT_FALSE(Maze::collect()) << "not at the gate";
    const auto finds = Maze::finds();
    // Puts the run on its gate. Standing there empties the list, so the copied finds go back in
    // one by one.
    Maze::stand(2, 0, {4, 9}, {4, 9});
    for (const Item& each : finds) Maze::find(each);
    Maze::changeNationalStashCount(8);
    EXPECT_EQ(ItemCoinsWrite_only::count(), coins);
    // The result is a temporary and ends with this line, before the coins are counted. Of the
    // seven pumpkins four go to the stash, from 8 to 12.
    EXPECT_EQ(Maze::collect()->stashed, 4);
    EXPECT_EQ(ItemCoinsWrite_only::count(), coins + 300) << "what is not shown is paid at once";
    EXPECT_EQ(Maze::pumpkins(), 7);
    EXPECT_EQ(Maze::stash(), 12);
    EXPECT_FALSE(Maze::started());
    EXPECT_FALSE(Maze::collect()) << "only once";
}

TEST_F(MazeRules, GoingOnBringsCoinsAndTheLastGateEightThousand) {
    jump({5, 9}, {4, 9});
    ASSERT_TRUE(Maze::atGate());
    EXPECT_EQ(found(Coins), 0) << "who goes home does not get them";
    for (int level = 1; level < Maze::kLevels; ++level) {
        EXPECT_TRUE(Maze::goOn());
        EXPECT_FALSE(Maze::goOn()) << "only at a gate";
        EXPECT_EQ(Maze::level(), level);
        EXPECT_EQ(Maze::moves(), 10);
        EXPECT_EQ(found(Coins), level == 1 ? 2000 : 6000);
        // Copied before the jump, which starts with an empty list; adding them back afterwards
        // gives 6000 + 8000 = 14000 at the last gate.
        const auto finds = Maze::finds();
        const MazeStep last = jump({5, 9}, {4, 9}, level);
        EXPECT_TRUE(last.gate);
        EXPECT_EQ(last.found.count, level == 2 ? 8000 : 0);
        for (const Item& each : finds) Maze::find(each);
    }
    EXPECT_EQ(found(Coins), 14000);
    EXPECT_FALSE(Maze::goOn()) << "there is no fourth level";
    Maze::deal();
    EXPECT_EQ(found(Coins), 14000) << "coming back brings nothing more";
}

TEST_F(MazeRules, WithoutMovesThePandaSleepsUntilTicketsWakeIt) {
    const int costs[] = {5, 15, 30};
    for (int level = 0; level < Maze::kLevels; ++level) {
        Maze::stand(2, level, kCorner, {4, 9});
        Maze::find({Coins, 500});
        Maze::changeGrantBackupLifeCount(-9);
        const MazeBoard board = Maze::deal();
        EXPECT_TRUE(Maze::step(board, kBelow)->asleep);
        EXPECT_FALSE(Maze::step(board, kCorner));
        // One ticket short is refused; letHave sets the amount rather than adding to it.
        Maze::event.letHave(costs[level] - 1);
        EXPECT_FALSE(Maze::revive());
        Maze::event.letHave(costs[level]);
        EXPECT_TRUE(Maze::revive());
        EXPECT_FALSE(Maze::revive()) << "it is awake";
        Maze::giveUp();
        EXPECT_TRUE(Maze::started()) << "nor does it give up";
        EXPECT_EQ(Maze::moves(), 5);
        EXPECT_EQ(Maze::event.tickets(), 0);
    }
    // The last revival left 5 moves. Taking them puts the panda to sleep without a jump, and now
    // giving up does end the run, with the 500 coins found lost.
    Maze::changeGrantBackupLifeCount(-5);
    const int coins = ItemCoinsWrite_only::count();
    Maze::giveUp();
    EXPECT_FALSE(Maze::started());
    EXPECT_TRUE(Maze::finds().empty());
    EXPECT_EQ(ItemCoinsWrite_only::count(), coins);
}

TEST_F(MazeRules, TheFairGivesGiftsAndBeginsAnewWithAGreatPrize) {
    FairRules::stand(0, 19);
    EXPECT_FALSE(FairRules::build());
    std::vector<std::pair<int, std::size_t>> gifts;
    for (int built = 0; built < FairRules::kThings; ++built) {
        FairRules::stand(built, FairRules::getCostTargetPool(built));
        const int coins = ItemCoinsWrite_only::count();
        auto now = FairRules::build();
        ASSERT_TRUE(now);
        EXPECT_EQ(Maze::planks(), 0);
        EXPECT_EQ(now->whole, built == 29);
        if (!now->gift.goods.empty()) gifts.emplace_back(built + 1, now->gift.goods.size());
        int inGift = 0;
        for (const Item& each : now->gift.goods) inGift += each.item == Coins ? each.count : 0;
        // Emptying the optional destroys the result of build, so a payment made at its end is in
        // the count below. inGift is summed earlier because the goods go with it.
        now = {};
        EXPECT_EQ(ItemCoinsWrite_only::count(), coins + inGift + (built == 29 ? 120000 : 0));
    }
    EXPECT_EQ(gifts, (std::vector<std::pair<int, std::size_t>>{{4, 2}, {8, 2}, {13, 3}, {18, 3}, {24, 4}, {30, 4}}));
    EXPECT_EQ(FairRules::built(), 0);
}

TEST_F(MazeRules, TheStashIsForSaleFromSixPumpkinsAndSoldOnce) {
    const struct {
        int stash;
        bool half, full;
    } cases[] = {{5, false, false}, {6, true, false}, {11, true, false}, {12, false, true}};
    for (const auto& [stash, half, full] : cases) {
        // Empties the stash, so that each case counts from nothing and not from the one before.
        Maze::changeNationalStashCount(-1);
        Maze::changeNationalStashCount(stash);
        EXPECT_EQ(packOf(70)->forSale(), half) << stash;
        EXPECT_EQ(packOf(71)->forSale(), full) << stash;
    }
    // Buys what the last case left for sale, a stash of 12.
    RollerskatingItemBought(71, true);
    steps(1);
    payPurchases(*stage::scene());
    EXPECT_EQ(Maze::stash(), 0);
    EXPECT_EQ(Maze::event.tickets(), 110);
}
