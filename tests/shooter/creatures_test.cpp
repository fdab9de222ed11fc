// Creatures that move over the board, and bubbles that do not fall.
#include "tests/shooter/level_rig.h"

#include "engine/chance.h"
#include "engine/stage.h"
#include "game/bubbles/kinds.h"

#include <gtest/gtest.h>

namespace {

using B = RelaxBubbleWhen;
using I = BubbleItems;

// Sets the flag straight on the settled board, so the item is there when the next turn begins. A
// further field that an item needs, such as alienVariant or waterHead, is left to the test.
void put(LevelRig& rig, PlateIdx cell, int item) {
    rig->AiBubble(cell)->items[static_cast<std::size_t>(item)] = true;
    rig->AiBubble(cell)->ScheduleDisplay();
}

// The pointers lead to the board's own bubbles. Ask again after a shot, as the item may sit on
// another bubble by then.
std::vector<B*> with(LevelRig& rig, int item) {
    std::vector<B*> found;
    rig->eachBubble([&](B& bubble) {
        if (bubble.items[static_cast<std::size_t>(item)]) found.push_back(&bubble);
    });
    return found;
}

// Plays one whole turn. The board is checked after it, so a test of several turns fails at the
// turn that broke it.
void shoot(LevelRig& rig, char colour, PlateIdx cell) {
    rig.load(colour);
    rig.shootAt(cell);
    rig.settle();
    EXPECT_EQ(faultOfBoard(*rig), "");
}

TEST(Creatures, HopOnAndLeaveSomethingBehind) {
    struct {
        int rider, trace;
        bool alsoAfterAPop;
    } const cases[] = {{I::SnowMonster, I::Ice, false}, {I::Octopus, I::Cover, true}};
    for (auto [rider, trace, alsoAfterAPop] : cases) {
        for (bool pops : {false, true}) {
            LevelRig rig("bbbb...rr");
            put(rig, {0, 0}, rider);
            // The red shot in column 9 makes three with columns 7 and 8. The yellow one lands in
            // the same cell and matches nothing, so the pop is the only difference.
            shoot(rig, pops ? 'r' : 'y', {9, 0});
            // The snow monster moves only in a turn without a pop, the octopus in both. From
            // column 0 the one bubble to hop to is in column 1.
            const bool moves = !pops || alsoAfterAPop;
            ASSERT_EQ(with(rig, rider).size(), 1u);
            EXPECT_EQ(with(rig, rider)[0]->col, moves ? 1 : 0);
            EXPECT_EQ(rig->AiBubble({0, 0})->items[static_cast<std::size_t>(trace)], moves);
        }
    }
}

TEST(Creatures, NeverHopOntoTheSameBubble) {
    for (int rider : {I::SnowMonster, I::Octopus}) {
        for (std::uint32_t seed = 1; seed <= 4; ++seed) {
            LevelRig rig("bgbgb......");
            // Must come after the rig is made, since its constructor fixes chance to 7.
            engine::chance::fix(seed);
            for (int col : {0, 2, 4}) put(rig, {col, 0}, rider);
            // Row 0 fills from column 10 down to 5, red in odd columns and yellow in even ones. So
            // nothing pops in the six turns, and a missing rider can only have shared a bubble.
            for (int col = 10; col > 4; --col) {
                shoot(rig, col % 2 ? 'r' : 'y', {col, 0});
                ASSERT_EQ(with(rig, rider).size(), 3u) << "turn " << 11 - col << ", seed " << seed;
            }
        }
    }
}

TEST(Creatures, WingsFlyToTheirColour) {
    LevelRig rig("yb..bbrr/......y");
    put(rig, {6, 1}, I::Fly);
    // Pops columns 6 to 8, and with 6 and 7 both bubbles that held the winged one in {6, 1}.
    shoot(rig, 'r', {8, 0});
    ASSERT_EQ(with(rig, I::Fly).size(), 1u);
    const B& flyer = *with(rig, I::Fly)[0];
    EXPECT_EQ(flyer.row, 1);
    EXPECT_EQ(flyer.col, 0) << "the only free cell beside the other yellow one";
}

TEST(Creatures, AWingedBubbleStaysWhereThereIsNoPlace) {
    LevelRig rig("rr/y");
    put(rig, {0, 1}, I::Fly);
    // All three reds pop and no other yellow is left to fly to. Only the row is checked: the
    // column is left open.
    shoot(rig, 'r', {2, 0});
    EXPECT_EQ(with(rig, I::Fly)[0]->row, 0) << "all others are gone: it flies under the ceiling";
}

TEST(Creatures, WingsDoNotFlyWhereNoShotCanReach) {
    LevelRig rig("bbybbbbbbbb/bb.....bbb/bbbbbb.bbrr/.........y");
    put(rig, {9, 3}, I::Fly);
    // Takes the two reds that hold the winged bubble. The hollow in row 1, columns 2 to 6, opens
    // downward only at column 6 of row 2, and {2, 1} is at its far end.
    shoot(rig, 'r', {8, 3});
    ASSERT_EQ(with(rig, I::Fly).size(), 1u);
    const B& flyer = *with(rig, I::Fly)[0];
    EXPECT_FALSE(flyer.row == 3 && flyer.col == 9);
    EXPECT_FALSE(flyer.row == 1 && flyer.col == 2) << "the cell beside its colour lies behind a corner";
}

TEST(Creatures, ShotsAreEatenByAllBesideThemButNotThroughShields) {
    for (const bool shielded : {false, true}) {
        LevelRig rig("bbbb9.0bbbb");
        // Only the man-eater in column 4 gets the shield. The black hole in column 6 eats the same
        // shot in both rounds, so the board looks alike either way.
        if (shielded) rig->AiBubble({4, 0})->shieldAngle = 60;
        shoot(rig, 'b', {5, 0});
        EXPECT_EQ(rig.board(), "bbbb9.0bbbb");
        EXPECT_EQ(rig->AiBubble({4, 0})->eatenShots, shielded ? 0 : 1);
        EXPECT_EQ(rig->AiBubble({6, 0})->eatenShots, 1);
    }
}

TEST(Creatures, AnAlienJumpsUpOnceAndIsTired) {
    LevelRig rig("gbbb/bbbb/bbbb");
    put(rig, {3, 2}, I::Alien);
    rig->AiBubble({3, 2})->alienVariant = 1;
    shoot(rig, 'r', {3, 3});
    ASSERT_EQ(with(rig, I::Alien).size(), 1u);
    B& host = *with(rig, I::Alien)[0];
    EXPECT_LT(host.row, 2);
    EXPECT_EQ(host.alienVariant, 0);
    rig->plateSlimeSavePolymorphismToNext(host);
    EXPECT_TRUE(with(rig, I::Alien).empty());
}

TEST(Creatures, WaterFlowsOnAfterAMissAndStaysWhereItWas) {
    LevelRig rig("bbbb...rr");
    put(rig, {0, 0}, I::Water);
    rig->AiBubble({0, 0})->waterHead = true;
    shoot(rig, 'y', {9, 0});
    shoot(rig, 'y', {4, 0});
    EXPECT_EQ(with(rig, I::Water).size(), 3u);
    // Lands below columns 7 and 8 and makes three reds. The water grew from 1 to 3 in the two
    // misses and must stay at 3 now.
    shoot(rig, 'r', {7, 1});
    EXPECT_EQ(with(rig, I::Water).size(), 3u) << "something was removed";
}

TEST(Creatures, AMonsterHeadSpitsEveryThirdTurn) {
    LevelRig rig("bbbb@bbbb");
    const int before = rig->bubblesLeft;
    for (int turn = 1; turn <= 3; ++turn) {
        shoot(rig, 'y', {turn * 2, 1});
        // The three landing cells do not touch, so each shot stays: one more, two more, then six
        // more with the three that are spat.
        EXPECT_EQ(rig->bubblesLeft, before + turn + (turn == 3 ? 3 : 0));
    }
}

TEST(Creatures, TheRaccoonLeavesABrokenMirrorForTheNext) {
    LevelRig rig("bbbbbbbb/bbbbbbbb/bbbbbbb/r......r");
    const auto mirrorAt = [&](PlateIdx cell) {
        for (PlateIdx next : rig->plateQuicklyIdxs(cell))
            rig->addToBoard(bubbleOfKind(BubbleTypes::Surround, BubbleColors::Red), next, true);
        RelaxBubbleWhen::Ptr mirror = bubbleOfKind(BubbleTypes::BossMirror, BubbleColors::Red);
        mirror->count = 1;
        return rig->addToBoard(std::move(mirror), cell, true);
    };
    B *first = mirrorAt({1, 1}), *second = mirrorAt({6, 1});
    first->on = true;
    second->on = false;
    rig->plateUpdateRemember();
    ASSERT_EQ(rig->mirrorBubbles.size(), 2u);
    // Touches the red cells {1, 2} and {2, 2} around the first mirror, whose count of 1 makes this
    // hit its last.
    shoot(rig, 'r', {1, 3});
    ASSERT_EQ(rig->mirrorBubbles, std::vector{second});
    EXPECT_TRUE(second->on);
    EXPECT_FALSE(rig->goalReached);
}

TEST(Creatures, BeetlesClimbToTheHighestFreeCell) {
    LevelRig rig("b.bbbbbbbbb/bbbbbbbbbb/.....yrr");
    put(rig, {5, 2}, I::Beetles);
    shoot(rig, 'r', {8, 2});
    EXPECT_EQ(rig.board(), "b.bbbbbbbbb/bbbbbbbbbb/.....y") << "the hollow above is closed";
    // The hollow {1, 0} touches row 1 only in columns 0 and 1. Emptying one of them opens the way
    // for the beetles.
    rig->plateReplaceHerNervousEmpty({0, 1}, true);
    shoot(rig, 'g', {10, 2});
    EXPECT_EQ(rig.board(), "bybbbbbbbbb/.bbbbbbbbb/..........g");
}

TEST(Creatures, ABeeTakesAWholeComb) {
    LevelRig rig("bbb..2");
    put(rig, {0, 0}, I::BeeCellA);
    put(rig, {1, 0}, I::BeeCellB);
    put(rig, {2, 0}, I::BeeCellA);
    shoot(rig, 'r', {5, 1});
    EXPECT_EQ(rig.board(), "bbb") << "the bubbles in it stay; the shot hung on the bee";
    EXPECT_TRUE(with(rig, I::BeeCellA).empty());
    EXPECT_TRUE(with(rig, I::BeeCellB).empty());
}

TEST(Creatures, AnElfRidesOnTheNextShot) {
    LevelRig rig("bb8bb");
    shoot(rig, 'r', {2, 1});
    EXPECT_EQ(rig->shotQueue[0]->glowwormCount, 1);
}

}  // namespace
