/*
 * Tests the puzzle first by its rules and then through its screen. Rolls lay pieces, a full
 * painting gives a gift and makes way for the next, and after the last painting pieces turn into
 * coins. The helpers share the stored state behind Puzzle: stand() has to set it before a roll or
 * a screen uses it.
 */
#include "engine/chance.h"
#include "game/dice_events/puzzle_screen.h"
#include "game/economy/purchases.h"
#include "tests/event_plays.h"

#include <algorithm>

using namespace engine;

namespace {

using Puzzle = CornerJigsawSubquery;
using enum GameItem;

// reset() clears what an earlier case left, so it comes before the painting, pieces and dice are
// set.
void stand(int painting, int pieces, int dice) {
    Puzzle::kEvent.letRun(80000);
    Puzzle::reset();
    Puzzle::ServerGuideIndex(3);
    Puzzle::stand(painting, pieces, dice);
}

// Only faces from 4 up bring a piece, so lower ones are rolled over. Each try costs a die and the
// result is used unchecked: callers provide 1000 dice.
PuzzleRoll rollPiece() {
    for (;;) {
        auto roll = Puzzle::roll();
        if (roll->face >= 4) return *roll;
    }
}

void preparePuzzle(int seed) {
    // One piece short of full for the first two paintings, which have 9 and 16, and all 25 for the
    // last. Up to two fewer are laid: seed 4 gives painting 1 with 14 pieces and 1 die.
    constexpr int most[] = {8, 15, 25};
    stand(seed % 3, most[seed % 3] - seed / 3 % 3, seed % 4 + 1);
    Puzzle::event.letHave(seed);  // some of them bring dice
}

void playPuzzle() { tap("roll", 2); }

void puzzleTellsTheTruth() {
    EXPECT_EQ(shown("dice_left"), std::to_string(Puzzle::dice()));
    EXPECT_EQ(shown("stars"), outOf(Puzzle::stars(), 10));
    EXPECT_EQ(shown("count"), outOf(Puzzle::view().count(), static_cast<int>(Puzzle::view().pieces.size())));
}

void puzzleGoesOn() {
    const int dice = Puzzle::dice();
    EXPECT_EQ(stage::scene()->find("play")->visible(), dice == 0);
    if (dice == 0) return;
    tap("roll");
    EXPECT_EQ(Puzzle::dice(), dice - 1);
}

}  // namespace

class PuzzleRules : public Player {};

TEST_F(PuzzleRules, APieceReachesAGiftOrTheNextPainting) {
    // The ninth piece completes painting 0 and leaves painting 1 empty. The 25th completes the
    // last one, which has no successor and stays on view.
    const struct {
        int painting, before;
        std::vector<Item> gift;
        int paintingAfter, after;
    } cases[] = {
        {0, 0, {}, 0, 1},
        {0, 2, {{ExtraFiveMoves, 1}}, 0, 3},
        {0, 8, {{BlueBall, 3}, {Glowworm, 1}}, 1, 0},
        {1, 3, {{ExtraFiveMoves, 1}, {BlueBall, 2}}, 1, 4},
        {1, 15, {{Glowworm, 1}, {RainbowBall, 2}, {ExtraFiveMoves, 2}}, 2, 0},
        {2, 14, {{RainbowBall, 1}, {BlueBall, 3}, {Glowworm, 1}}, 2, 15},
        {2, 24, {{RainbowBall, 2}, {ExtraFiveMoves, 2}, {Glowworm, 1}}, 2, 25},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(testing::Message() << each.painting << ": " << each.before);
        stand(each.painting, each.before, 1000);
        const PuzzleRoll roll = rollPiece();
        EXPECT_EQ(roll.gift.goods, each.gift);
        // The piece must have been missing before the roll, or the roll would have brought
        // nothing.
        EXPECT_FALSE(roll.before.pieces[static_cast<std::size_t>(roll.piece)]);
        EXPECT_EQ(roll.next, each.paintingAfter > each.painting);
        EXPECT_EQ(Puzzle::view().painting, each.paintingAfter);
        EXPECT_EQ(Puzzle::view().count(), each.after);
    }
}

TEST_F(PuzzleRules, PiecesBecomeCoinsAfterTheLastPainting) {
    stand(2, 25, 1000);
    // With all 25 laid each piece is worth 2000 coins; only the first of them comes with the
    // notice.
    for (bool notice : {true, false}) {
        const PuzzleRoll roll = rollPiece();
        EXPECT_EQ(roll.notice, notice);
        EXPECT_EQ(roll.prize, (Item{Coins, 2000}));
    }
}

TEST_F(PuzzleRules, DiceComeFromStarsAndLapseWithThePeriod) {
    stand(0, 0, 1);
    // Ten stars make two dice: 27 stars turn 1 die into 5 and leave 7. playable() already counts
    // them, open() makes the exchange. The new period starts from 2 dice, whatever was left, but
    // remembers the guide.
    Puzzle::event.letHave(27);
    EXPECT_EQ(Puzzle::playable(), 5);
    Puzzle::open();
    EXPECT_EQ(Puzzle::dice(), 5);
    EXPECT_EQ(Puzzle::stars(), 7);
    Puzzle::reset();
    EXPECT_EQ(Puzzle::dice(), 2);
    EXPECT_EQ(Puzzle::stars(), 0);
    EXPECT_EQ(Puzzle::guideFollow(), 3);
    Puzzle::stand(0, 0, 0);
    EXPECT_FALSE(Puzzle::roll());
}

TEST_F(PuzzleRules, DiceThatArriveLateWaitForTheNextPeriod) {
    stand(0, 0, 1);
    clock::set({2026, 1, 4, 12});
    ASSERT_LE(Puzzle::getLeftLinkage(), 0);
    // The period is over, so the 6 dice are put aside and the count stays 1. The next reset() adds
    // them to its own 2, and the one after it gives just 2 again.
    Puzzle::CloseDice(6);
    EXPECT_EQ(Puzzle::dice(), 1);
    for (int dice : {8, 2}) {
        Puzzle::reset();
        EXPECT_EQ(Puzzle::dice(), dice);
    }
}

// A record that ended between the last piece and its gift.
TEST_F(PuzzleRules, ACompletePaintingMovesOnWithItsGift) {
    stand(0, 9, 1);
    const int worms = FieldRoof::getPool(Glowworm);
    // Opened twice to show that the gift of painting 0 comes only once.
    for (int times = 0; times < 2; ++times) Puzzle::open();
    EXPECT_EQ(FieldRoof::getPool(Glowworm), worms + 1);
    EXPECT_EQ(Puzzle::view(), (PuzzleView{1, std::vector<bool>(16)}));
    // A painting number beyond the last is read as the last one.
    Puzzle::event.set(1, 99);
    EXPECT_EQ(Puzzle::view().painting, 2);
}

TEST_F(EventPlays, PuzzleDice) {
    keepTheirWorth({.state = [] { return settings::getString("jigsaw_config"); },
                    .prepare = preparePuzzle,
                    .open = [](Node& scene) { show<PuzzleScreen>(scene, PuzzleScreen::kName); },
                    .play = playPuzzle,
                    .tellsTheTruth = puzzleTellsTheTruth,
                    .goesOn = puzzleGoesOn});
}
