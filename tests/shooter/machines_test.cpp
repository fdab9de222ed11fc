// Machines whose work is seen in more than the board: the way of a shot, the next colour, what moves on by itself.
#include "tests/shooter/level_rig.h"

#include <gtest/gtest.h>

#include <cstdlib>

namespace {

using B = RelaxBubbleWhen;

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
        const AimPath path = rig->aimLineFindProgress({1, 500});
        ASSERT_GE(path.aimPoints.size(), 3u);
        const float aside = path.aimPoints[2].x - path.aimPoints[1].x;
        EXPECT_EQ(way, aside < -20 ? -1 : aside > 20 ? 1 : 0);
        EXPECT_EQ(path.aimLeavesBottom, way == 0);
    }
}

TEST(Machines, ABalloonGivesItsColourToTheNextShot) {
    LevelRig rig("bgybgybgybg/.....U");
    rig->AiBubble({5, 1})->colour = BubbleColors::Yellow;
    rig.load('b', 1);
    match(rig, {5, 1});
    EXPECT_EQ(rig.queue().front(), 'y');
}

TEST(Machines, PointersHopOnAndTurnBackAtTheEnd) {
    LevelRig rig("byrr...grr");
    rig->AiBubble({0, 0})->pointerDir = 1;  // to the right
    match(rig, {4, 0});
    EXPECT_EQ(rig->AiBubble({1, 0})->pointerDir, 1);
    match(rig, {10, 0});
    EXPECT_EQ(rig->AiBubble({0, 0})->pointerDir, 0);
}

TEST(Machines, GhostsAndChangingShotsChangeWithEachTurn) {
    LevelRig rig("bg.......");
    B &ghost = *rig->AiBubble({0, 0}), &value = *rig->AiBubble({1, 0});
    ghost.ghostState = 1;
    value.plusMinusValue = 9;
    for (int turn = 1; turn <= 2; ++turn) {
        match(rig, {3 * turn + 1, 0});
        EXPECT_EQ(ghost.ghostState, turn == 1 ? 2 : 1);
        EXPECT_GE(std::abs(value.plusMinusValue), 1);
        EXPECT_LE(std::abs(value.plusMinusValue), 3);
    }
}

}  // namespace
