// Machines whose work is seen in more than the board: the way of a shot, the next colour, what moves on by itself.
#include "tests/shooter/level_rig.h"

#include "engine/stage.h"
#include "game/bubbles/kinds.h"
#include "game/level_flow/special_ball_panel.h"

#include <gtest/gtest.h>

#include <cstdlib>

namespace {

using B = RelaxBubbleWhen;

// The shot is red each time, so a pop needs two linked reds on the board that the cell joins.
// Without them the shot just sticks and the turn passes, which the test of the ghosts builds on.
void match(LevelRig& rig, PlateIdx cell) {
    rig.load('r');
    rig.shootAt(cell);
    rig.settle();
    EXPECT_EQ(faultOfBoard(*rig), "");
}

TEST(Machines, ABarThrowsAShotTheWayItLies) {
    const struct {
        int angle;
        int way;  // of the shot that comes from straight below, seen from it
    } bars[] = {{0, 0}, {60, -1}, {-60, 1}};
    for (auto [angle, way] : bars) {
        SCOPED_TRACE(angle);
        LevelRig rig("bbbbbHbbbbb");
        rig->AiBubble({5, 0})->size = 2;
        rig->AiBubble({5, 0})->angle = angle;
        // Almost straight up: 1 aside for 500 of height.
        const AimPath path = rig->aimLineFindProgress({1, 500});
        ASSERT_GE(path.aimPoints.size(), 3u);
        const float aside = path.aimPoints[2].x - path.aimPoints[1].x;
        // Up to 20 aside counts as straight back. The bar at 60 degrees has to throw the shot more
        // than 20 to the left, which gives -1.
        EXPECT_EQ(way, aside < -20 ? -1 : aside > 20 ? 1 : 0);
        EXPECT_EQ(path.aimLeavesBottom, way == 0);
    }
}

TEST(Machines, ABalloonGivesItsColourToTheNextShot) {
    LevelRig rig("bgybgybgybg/.....U");
    B& balloon = *rig->AiBubble({5, 1});
    balloon.colour = BubbleColors::Yellow;
    balloon.ropeState = 1;
    // Redraws the balloon from the fields set above; the rope has to be there first if its cutting
    // is to be seen.
    balloon.ScheduleDisplay();
    ASSERT_TRUE(balloon.bodyNode->child("TopRope"));
    // Blue waits in the second place and would come up next, so a yellow in front after the turn
    // is the balloon's doing.
    rig.load('b', 1);
    rig.load('r');
    rig.shootAt({5, 1});
    EXPECT_FALSE(balloon.bodyNode->child("TopRope")) << "it is cut";
    rig.settle();
    EXPECT_EQ(faultOfBoard(*rig), "");
    EXPECT_EQ(rig.queue().front(), 'y');
}

// A shot in {2, 1} touches the pieces at 2 and 3 above it. Counted by pieces, two shots would make
// four hits and the pole would be gone too early; the check before each shot would see that.
TEST(Machines, APoleTakesThreeHitsHoweverManyPiecesTheyTouch) {
    LevelRig rig(">>>>>>>>>>b");
    const char shots[] = {'r', 'y', 'g'};
    for (int hit = 0; hit < 3; ++hit) {
        EXPECT_EQ(rig.board().substr(0, 11), ">>>>>>>>>>b");
        rig.load(shots[hit]);
        // Cells 2, 5 and 8: the shots stick without touching each other, and fall with the pole in
        // the end.
        rig.shootAt({2 + 3 * hit, 1});
        rig.settle();
    }
    EXPECT_EQ(rig.board(), "..........b");
}

TEST(Machines, PointersHopOnAndTurnBackAtTheEnd) {
    LevelRig rig("byrr...grr");
    rig->AiBubble({0, 0})->pointerDir = 1;  // to the right
    match(rig, {4, 0});
    EXPECT_EQ(rig->AiBubble({1, 0})->pointerDir, 1);
    // The first match popped the reds at 2, 3 and 4, so the pointer at 1 now has a gap to its
    // right. It turns round and is back at 0 in the same turn.
    match(rig, {10, 0});
    EXPECT_EQ(rig->AiBubble({0, 0})->pointerDir, 0);
}

TEST(Machines, GhostsAndChangingShotsChangeWithEachTurn) {
    LevelRig rig("bg.......");
    B &ghost = *rig->AiBubble({0, 0}), &value = *rig->AiBubble({1, 0});
    ghost.ghostState = 1;
    // Outside the range of 1 to 3, so that a value left as it was would be noticed.
    value.plusMinusValue = 9;
    for (int turn = 1; turn <= 2; ++turn) {
        // Lone reds at 4 and 7: nothing pops, the turn alone makes both change.
        match(rig, {3 * turn + 1, 0});
        EXPECT_EQ(ghost.ghostState, turn == 1 ? 2 : 1);
        EXPECT_GE(std::abs(value.plusMinusValue), 1);
        EXPECT_LE(std::abs(value.plusMinusValue), 3);
    }
}

// A turn, and what it leaves beside the board: one row for each rule.
const struct {
    const char* about;
    std::string board;
    char shot;
    PlateIdx lands;
    // May be null when the letters say enough. It runs before the shot is loaded.
    void (*before)(LevelRig&);
    bool (*after)(LevelRig&);
} kTurns[] = {
    {"a box beside a pop opens: a ball is in it",
     "bb[rr",
     'r',
     {5, 0},
     nullptr,
     [](LevelRig& rig) { return std::string("mwvf").find(rig.board().at(2)) != std::string::npos; }},
    {"a parcel comes undone as a whole",
     "bbggrr",
     'r',
     {6, 0},
     [](LevelRig& rig) {
         // The red at 4 is in the parcel and in the match. The green at 2 touches none of the
         // popped reds, so its rope can only go by way of the parcel.
         for (int col : {2, 3, 4}) rig->AiBubble({col, 0})->ropeState = 1;
     },
     [](LevelRig& rig) {
         return rig->AiBubble({2, 0})->ropeState == 0 && rig->AiBubble({3, 0})->ropeState == 0;
     }},
    {"a pop beside a lock opens it",
     "bbgrr",
     'r',
     {5, 0},
     [](LevelRig& rig) {
         // One pop takes one step off: 2 becomes 1, not 0.
         rig->AiBubble({2, 0})->ropeState = 2;
     },
     [](LevelRig& rig) {
         return rig->AiBubble({2, 0})->ropeState == 1;
     }},
    {"a ring opens its chain to both sides",
     "yggrrgg",
     'r',
     {3, 1},
     [](LevelRig& rig) {
         rig->AiBubble({3, 0})->subKind = 19;
         // The cell at 1 does not touch the ring at 3, so the opening has to run along the chain
         // to get there.
         for (int col : {1, 2, 5, 6}) rig->AiBubble({col, 0})->subKind = 16;
     },
     [](LevelRig& rig) {
         return rig->AiBubble({2, 0})->subKind == -1 && rig->AiBubble({1, 0})->subKind == -1;
     }},
    {"a blossom lets its tendrils go",
     "bbggrr",
     'r',
     {6, 0},
     [](LevelRig& rig) {
         rig->AiBubble({4, 0})->vineCode = 210;
         // As with the parcel, the cell at 2 lies beside no popped red and is freed through the
         // blossom at 4.
         for (int col : {2, 3}) rig->AiBubble({col, 0})->vineCode = 211;
     },
     [](LevelRig& rig) {
         return rig->AiBubble({2, 0})->vineCode == -1 && rig->AiBubble({3, 0})->vineCode == -1;
     }},
    {"a skull ends the shots", "bb(br", 'r', {2, 1}, nullptr, [](LevelRig& rig) { return rig->outOfShots; }},
    {"not one that a keg takes",
     "bbb(bb/.b..bb/.rrX",
     'r',
     {0, 2},
     nullptr,
     [](LevelRig& rig) { return rig.board().find('(') == std::string::npos && !rig->outOfShots; }},
    {"a bulb lets a vine grow beside it",
     "bb\"bb....rr",
     'r',
     {8, 0},
     nullptr,
     [](LevelRig& rig) {
         // The reds pop at 8 to 10, far from the bulb at 2. The vine may take either neighbour.
         return rig->AiBubble({1, 0})->topVineState == 1 || rig->AiBubble({3, 0})->topVineState == 1;
     }},
    {"a pop beside it puts it to sleep",
     "bb\"rr",
     'r',
     {5, 0},
     nullptr,
     [](LevelRig& rig) {
         return rig->AiBubble({2, 0})->count < 0;
     }},
    {"a cannon that is ready fires",
     "bb]bb",
     'r',
     {8, 0},
     [](LevelRig& rig) {
         // Due in this very turn. The shot sticks at 8, away from everything, so no pop sets the
         // cannon off.
         rig->AiBubble({2, 0})->period = 1;
     },
     [](LevelRig& rig) { return rig->bubblesLeft == 6; }},
    {"a thorn pulls its spikes in",
     "bb:bb",
     'r',
     {5, 0},
     nullptr,
     [](LevelRig& rig) {
         return !rig->AiBubble({2, 0})->on;
     }},
    {"a black cloud comes and goes",
     "bb_bb",
     'r',
     {5, 0},
     nullptr,
     [](LevelRig& rig) {
         return !rig->AiBubble({2, 0})->on;
     }},
    {"a gust takes turns",
     "bbFbb",
     'r',
     {5, 0},
     [](LevelRig& rig) {
         // The same shot as in the next row, where the period is 1: here one turn switches it off,
         // there it stays on.
         rig->AiBubble({2, 0})->period = 2;
     },
     [](LevelRig& rig) {
         return !rig->AiBubble({2, 0})->on;
     }},
    {"a wind does not",
     "bbFbb",
     'r',
     {5, 0},
     [](LevelRig& rig) {
         rig->AiBubble({2, 0})->period = 1;
     },
     [](LevelRig& rig) {
         return rig->AiBubble({2, 0})->on;
     }},
    {"a lamp and a shield turn on with a match",
     "bLbbb.rr",
     'r',
     {5, 0},
     [](LevelRig& rig) {
         // One step of 60 degrees back from 0 is -60, which is kept as 300.
         rig->AiBubble({4, 0})->shieldAngle = 0, rig->AiBubble({4, 0})->shieldStep = -1;
     },
     [](LevelRig& rig) {
         return rig->AiBubble({1, 0})->angle == 60 && rig->AiBubble({4, 0})->shieldAngle == 300;
     }},
    {"gears side by side carry on all that is around both",
     "byg/y??b/kcorr",
     'r',
     {5, 2},
     nullptr,
     [](LevelRig& rig) {
         return rig.board() ==
                    "byyg/c?"
                    "?/ko.b" &&
                rig->AiBubble({1, 1})->count == 1;
     }},
};

TEST(Machines, WorkOnBesideTheBoard) {
    for (const auto& turn : kTurns) {
        SCOPED_TRACE(turn.about);
        LevelRig rig(turn.board);
        if (turn.before) turn.before(rig);
        // After the changes by hand, so that it sees them, and before the shot.
        rig->plateUpdateRemember();
        rig.load(turn.shot);
        rig.shootAt(turn.lands);
        rig.settle();
        EXPECT_TRUE(turn.after(rig)) << rig.board();
        EXPECT_EQ(faultOfBoard(*rig), "");
    }
}

TEST(Machines, WhatTheyHeldFallsBeforeTheNextShotComes) {
    const struct {
        const char* about;
        std::string board;
        PlateIdx lands;
        std::string after;
    } cases[] = {
        {"below three kegs", "ggggg/.rrX//...y", {0, 1}, "ggggg"},
        {"a box that falls before its turn stays shut",
         "b/b....[/b....b/b....b/b....b/b....b/bbbbbb/.....v",
         {5, 8},
         "b/b/b/b/b/b/bbbbb"},
        {"a crystal turns to glass, and what hung on it hangs there",
         "gg{/..y/..y/..y/..y",
         {3, 0},
         "}}}/..}/..}/..y/..y"},
        {"a crystal that has lost its hold, too", "ggrr/...{/....y", {4, 0}, "gg"},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(one.about);
        LevelRig rig(one.board);
        rig->eachBubble([](B& keg) {
            // Boards without a keg are left as they are written.
            if (keg.type == BubbleTypes::Exploder) keg.size = 3;
        });
        rig->plateUpdateRemember();
        rig.load('r');
        rig.shootAt(one.lands);
        while (!rig->queueVisible) engine::stage::step();
        // This is the first step at which the next shot can be seen. Whatever lost its hold must
        // be off the board by now, or the player would aim at bubbles about to go.
        EXPECT_TRUE(rig->looseBubbles().empty());
        EXPECT_EQ(rig.board(), one.after);
        rig.settle();
        // Settling may finish the show, but must not change the board any more.
        EXPECT_EQ(rig.board(), one.after);
    }
}

// Puts the mirror at {2, 1} and its surround into the cells next to it, in place of the bubbles
// there. It takes three cracks. The board may remove the mirror later, so a caller that plays on
// must not read through the pointer unchecked.
B* greenMirror(LevelRig& rig) {
    for (PlateIdx next : rig->plateQuicklyIdxs({2, 1}))
        rig->addToBoard(bubbleOfKind(BubbleTypes::Surround, BubbleColors::Green), next, true);
    B* mirror = rig->addToBoard(bubbleOfKind(BubbleTypes::BossMirror, BubbleColors::Green), {2, 1}, true);
    mirror->count = 3;
    rig->plateUpdateRemember();
    return mirror;
}

TEST(Machines, ASpecialBallCracksAMirrorOnce) {
    for (int ball = 0; ball < LayerEnemydcomIncremental::Count; ++ball) {
        SCOPED_TRACE(ball);
        LevelRig rig("bbbbbb/bbbbbb/bbbbb");
        // Turns empty when the mirror is gone, which ends the loop below; a plain pointer would
        // dangle.
        const engine::Handle<B> mirror = greenMirror(rig);
        rig->PaneBooster(ball);
        // A shot is given as seen from the cup, hence the difference.
        rig.run().shoot(mirror->position() - LevelTry::bottomBubblePoses[0]);
        int left = 0;
        for (int i = 0; i < 600 && mirror; ++i) {  // the bird clears the board, and it falls
            // Read before each step, so the last count is kept even if the mirror falls in that
            // step. One crack leaves 2 of 3; a ball that counted twice would leave 1.
            left = mirror->count;
            engine::stage::step();
        }
        EXPECT_EQ(left, 2);
    }
}

TEST(Machines, AKegOnlyCracksAMirror) {
    LevelRig rig("bbbbbb/bbbbbb/bbbbb/.rrX");
    const B* mirror = greenMirror(rig);
    match(rig, {0, 3});
    // Compares the pointer before anything is read through it: a mirror that was blown up ends the
    // test here.
    ASSERT_EQ(rig->AiBubble({2, 1}), mirror);
    EXPECT_EQ(mirror->count, 2);
    EXPECT_TRUE(mirror->on) << "the raccoon stays where he is";
}

}  // namespace
