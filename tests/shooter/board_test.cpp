// Cells, neighbours and the way of a shot.
#include "tests/shooter/level_rig.h"

#include "engine/log.h"

#include <gmock/gmock.h>

#include <cmath>

using engine::Vec2;

namespace {

HexGrid gridOf(int columns, int filledRows, int startLine = 0, bool sinks = false) {
    HexGrid grid;
    grid.setUp(columns, 30, {720, 1280});
    grid.startLine = startLine;
    grid.visibleRowLimit = 10 + startLine;
    grid.filledRows = filledRows;
    grid.sinks = sinks;
    return grid;
}

TEST(HexGrid, PlacesCells) {
    // The points follow from the pitch. With ten visible rows, twelve filled ones push the board
    // up by 2 * 56 = 112 (1145.454 to 1257.454). A sinking board with seven rows comes down by the
    // three missing ones, 168, to 977.454; with one row nine are missing, but it stops at five,
    // 280, at 865.454.
    const struct {
        const char* about;
        HexGrid grid;
        PlateIdx cell;
        Vec2 point;
        int pitch;
    } cases[] = {
        {"the first cell", gridOf(11, 5), {0, 0}, {34.545f, 1145.454f}, 56},
        {"an odd row is shifted", gridOf(11, 5), {0, 1}, {67.09f, 1089.454f}, 56},
        {"twelve columns", gridOf(12, 5), {11, 2}, {688.166f, 1046.166f}, 51},
        {"ten columns", gridOf(10, 5), {9, 0}, {682.2f, 1142.2f}, 62},
        {"a long board is pushed up", gridOf(11, 12), {0, 0}, {34.545f, 1257.454f}, 56},
        {"play begins further down", gridOf(11, 5, 3), {0, 3}, {67.09f, 1145.454f}, 56},
        {"a short board sinks", gridOf(11, 7, 0, true), {0, 0}, {34.545f, 977.454f}, 56},
        {"but not for ever", gridOf(11, 1, 0, true), {0, 0}, {34.545f, 865.454f}, 56},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(one.about);
        EXPECT_EQ(one.grid.pitch(), one.pitch);
        Vec2 at = one.grid.travel_guiGrand(one.cell);
        EXPECT_NEAR(at.x, one.point.x, 0.01f);
        EXPECT_NEAR(at.y, one.point.y, 0.01f);
    }
}

TEST(HexGrid, FindsTheCellUnderEachBubble) {
    HexGrid turned = gridOf(11, 15);
    turned.turning = true;
    turned.centreCell = {5, 6};
    turned.spinAngle = 77;
    // Placing a cell and looking it up have to undo each other under each shift tried here: pushed
    // up, sunk, started lower or turned. Odd rows hold one cell less, hence the shorter column
    // loop.
    for (const HexGrid& grid : {gridOf(10, 20), gridOf(11, 5), gridOf(12, 14, 4), gridOf(11, 7, 0, true), turned})
        for (int row = grid.startLine; row < 30; ++row)
            for (int col = 0; col < grid.colCount - (row & 1); ++col)
                EXPECT_EQ(grid.WelcomeIdxByPosition(grid.travel_guiGrand({col, row})), (PlateIdx{col, row}))
                    << col << ", " << row << " of " << grid.colCount << " columns";
}

TEST(HexGrid, KnowsTheNeighbours) {
    HexGrid grid = gridOf(11, 5);
    auto around = [&](PlateIdx cell) {
        auto cells = grid.plateQuicklyIdxs(cell);
        return std::vector<PlateIdx>(cells.begin(), cells.end());
    };
    using Cells = std::vector<PlateIdx>;
    // The order is part of the check: the same row first, then the row above, then the one below.
    // An odd row lies half a cell to the right, so {5, 2} touches columns 4 and 5 there, while {5,
    // 3} touches 5 and 6 in the even rows. {10, 2} has no column 10 beside it, as odd rows end at
    // 9.
    EXPECT_EQ(around({0, 0}), (Cells{{1, 0}, {0, 1}}));
    EXPECT_EQ(around({5, 2}), (Cells{{4, 2}, {6, 2}, {4, 1}, {5, 1}, {4, 3}, {5, 3}}));
    EXPECT_EQ(around({5, 3}), (Cells{{4, 3}, {6, 3}, {5, 2}, {6, 2}, {5, 4}, {6, 4}}));
    EXPECT_EQ(around({10, 2}), (Cells{{9, 2}, {9, 1}, {9, 3}}));
    EXPECT_EQ(around({9, 29}), (Cells{{8, 29}, {9, 28}, {10, 28}}));
    grid.startLine = 2;
    EXPECT_EQ(around({5, 2}), (Cells{{4, 2}, {6, 2}, {4, 3}, {5, 3}})) << "the rows above are not in play";
}

TEST(Aim, StopsWhereTheShotLands) {
    const struct {
        const char* about;
        std::string board;
        float degrees;  // to the right of straight up
        PlateIdx lands;
        // Start and end make two, and each wall touched adds one: 5 points are three bounces.
        std::size_t points;
    } cases[] = {
        {"the ceiling of an empty column", "rrr", 0, {5, 0}, 2},
        {"below a bubble", "rrrrrrrrrrr", 2, {5, 1}, 2},
        {"off the right wall", "r", 45, {1, 0}, 3},
        {"off the left wall", "r", -45, {9, 0}, 3},
        {"off both", "r", 64, {7, 0}, 5},
        {"through a gap in the row", "rrrrr.rrrrr", 0, {5, 0}, 2},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(one.about);
        LevelRig rig(one.board);
        float angle = one.degrees / 180 * engine::kPi;
        // The angle is measured from straight up, so the sine gives x and the cosine y.
        AimPath path = rig->aimLineFindProgress(Vec2{std::sin(angle), std::cos(angle)} * 300);
        EXPECT_EQ(path.targetCell, one.lands) << path.targetCell.col << ", " << path.targetCell.row;
        EXPECT_EQ(path.aimPoints.size(), one.points);
        for (Vec2 point : path.aimPoints) EXPECT_TRUE(point.x >= 15 && point.x <= 705);
    }
}

TEST(Aim, GoesThroughALeafUnlessSomethingLiesOnIt) {
    // Leans slightly right, so under column 5 the shot settles in {5, 1} and not in {4, 1}.
    constexpr Vec2 up{1, 500};
    for (int item : {BubbleItems::Ice, BubbleItems::Alien}) {
        LevelRig rig("rrrrrlrrrrr");
        EXPECT_EQ(rig->aimLineFindProgress(up).targetCell.row, 0);
        rig->AiBubble({5, 0})->items[static_cast<std::size_t>(item)] = true;
        rig.load('b');
        rig.run().shoot(up);
        rig.settle();
        EXPECT_EQ(rig.board(), "rrrrrlrrrrr/.....b") << item;
    }
}

TEST(Levels, WithoutABoardAreReported) {
    const LevelRig content("r");
    // Cleared after the rig is built, so that what is left comes from opening level 22.
    engine::log::forgetComplaints();
    host::LevelRun run(22);
    EXPECT_FALSE(run.shooter());
    EXPECT_THAT(engine::log::complaints(), testing::Contains(testing::HasSubstr("level 22")));
    EXPECT_FALSE(LayerWordShooter::instance);
}

}  // namespace
