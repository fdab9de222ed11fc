// The rules of Panda Bingo.
#include "game/maze_bingo/bingo_rules.h"

#include "engine/chance.h"
#include "game/economy/coins.h"
#include "tests/player.h"

#include <algorithm>
#include <set>

using namespace engine;
using Bingo = LayerPrimaryBingo;

namespace {

// Each test begins with a running event and no progress. The base SetUp is called by hand, as an
// override replaces it.
class BingoRules : public Player {
protected:
    void SetUp() override {
        Player::SetUp();
        Bingo::kEvent.letRun(86400);
        Bingo::reset();
    }
};

}  // namespace

TEST_F(BingoRules, LinesAndFourCorners) {
    // Marks lie in the event's storage from this index on, one per cell of the first card, so cell
    // 20 is entry 152. Setting them directly avoids drawing balls.
    constexpr int firstMark = 132;
    // The 25 cells count five to a row, so steps of 1 and 5 make the straight lines and steps of 6
    // and 4 the diagonals. Cell 12 in the middle counts without a mark: 10, 11, 13 and 14 are
    // enough. Four corners count as a line, three do not, and two lines that meet list their
    // shared cell once.
    const struct {
        std::vector<int> marked, line;
    } cases[] = {
        {{0, 1, 2, 3}, {}},
        {{5, 6, 7, 8, 9, 20}, {5, 6, 7, 8, 9}},
        {{4, 9, 14, 19, 24, 0}, {4, 9, 14, 19, 24}},
        {{10, 11, 13, 14}, {10, 11, 12, 13, 14}},
        {{2, 7, 17, 22}, {2, 7, 12, 17, 22}},
        {{0, 6, 18, 24}, {0, 6, 12, 18, 24}},
        {{4, 8, 16, 20}, {4, 8, 12, 16, 20}},
        {{0, 4, 20, 24}, {0, 4, 20, 24}},
        {{0, 4, 20}, {}},
        {{0, 1, 2, 3, 4, 5, 10, 15, 20}, {0, 1, 2, 3, 4, 5, 10, 15, 20}},
    };
    for (const auto& one : cases) {
        Bingo::stand(0);
        for (int cell : one.marked) Bingo::event.set(firstMark + cell, 1);
        EXPECT_EQ(Bingo::lineCells(0), one.line) << testing::PrintToString(one.marked);
    }
}

TEST_F(BingoRules, TwelveStagesLeadToTheGrandPrize) {
    chance::fix(5);
    const int coins = ItemCoinsWrite_only::count();
    int expected = 0, cameOnBoth = 0;
    for (int round = 0; round < 2; ++round)
        for (int stage = 0; stage < Bingo::kStages; ++stage) {
            SCOPED_TRACE(stage);
            Bingo::getPumpkin();
            EXPECT_EQ(Bingo::stage(), stage);
            for (int card = 0; card < Bingo::cards(stage); ++card) {
                std::set<int> numbers;
                for (int cell = 0; cell < Bingo::kCells; ++cell) numbers.insert(Bingo::number(card, cell));
                // The free cell's 0 is one of the 25, which leaves 24 different numbers on a card.
                EXPECT_EQ(numbers.size(), 25u);
                EXPECT_EQ(Bingo::number(card, Bingo::kFree), 0);
            }
            std::set<int> drawn;
            std::array<bool, 2> won{};
            for (int stageWon = BingoBall::kNone; stageWon == BingoBall::kNone;) {
                Bingo::event.letHave(Bingo::kPrice);
                const auto ball = Bingo::play();
                ASSERT_TRUE(ball);
                EXPECT_EQ(Bingo::event.tickets(), 0);
                EXPECT_TRUE(drawn.insert(ball->number).second);
                // A cell below 0 means that the card did not take the number.
                cameOnBoth += ball->cells[0] >= 0 && ball->cells[1] >= 0;
                for (std::size_t card = 0; card < 2; ++card) {
                    EXPECT_FALSE(won[card] && ball->cells[card] >= 0) << "a card that has won takes no more";
                    won[card] = won[card] || !ball->lines[card].empty();
                }
                stageWon = ball->stageWon;
                EXPECT_EQ(stageWon == stage, won[0] && (won[1] || Bingo::cards(stage) == 1));
            }
            expected += Bingo::prizes(stage)[0].count;
        }
    EXPECT_GT(cameOnBoth, 0);
    // expected holds the stage prizes alone; each of the two rounds adds 77777 for its end.
    EXPECT_EQ(ItemCoinsWrite_only::count() - coins, expected + 2 * 77777);
    EXPECT_FALSE(Bingo::play()) << "no tickets";
}

// As a game left it that was closed while the line was shown.
TEST_F(BingoRules, AWonStageIsOverWhenAScreenOpens) {
    Bingo::standBeforeLine(0);
    constexpr int firstMark = 132;
    // Completes the line without a draw, so the prize is still unpaid when getPumpkin is called.
    // The second call must find nothing left to pay or to skip.
    Bingo::event.set(firstMark, 1);
    const int coins = ItemCoinsWrite_only::count();
    Bingo::getPumpkin();
    Bingo::getPumpkin();
    EXPECT_EQ(Bingo::stage(), 1);
    EXPECT_EQ(ItemCoinsWrite_only::count() - coins, 1500);
    EXPECT_TRUE(Bingo::drawn().empty());
}
