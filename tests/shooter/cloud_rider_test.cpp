// Levels whose rider wants to the top: it goes on whenever a way is open, never through a bubble, and wins up there.
#include "tests/shooter/level_rig.h"

#include "engine/stage.h"
#include "game/level_flow/chosen_boosters.h"
#include "game/level_flow/hud.h"
#include "game/shooter/cloud_rider.h"

#include <gtest/gtest.h>

using host::LevelRun;

namespace {

LevelRig::Setup riding(int shots = 10) { return {.mode = LevelMode::CloudPath, .shots = shots}; }

// Empty, or what is wrong with the rider while it rests.
std::string faultOfRider(const LayerWordShooter& shooter) {
    if (!shooter.stored(shooter.cloudRider->riderTarget)) return "beside the board";
    if ((shooter.cloudRider->riderNode->position() - shooter.travel_guiGrand(shooter.cloudRider->riderTarget))
            .length() > 1)
        return "not where it believes to be";
    return "";
}

TEST(CloudRider, GoesAsHighAsTheBoardIsOpen) {
    const struct {
        const char* about;
        std::string board;
        PlateIdx shot, rests;
    } cases[] = {
        {"a shot opens a room", "bbbbbbbbbbb/bbbbrrbbbb/bb.......bb", {5, 2}, {5, 1}},
        {"no way past the bubbles", "bbbbbbbbbbb/bbbb..bbbb/bbbbrrrbbbb/gggggggggg", {4, 4}, {5, 4}},
        {"a shot that lands on it pushes it away", "bbbbbbbbbbb/bbbbb.bbbb/bbbbb..bbbb", {5, 1}, {5, 2}},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(one.about);
        LevelRig rig(one.board, riding());
        rig.load('r');
        rig.shootAt(one.shot);
        rig.settle();
        EXPECT_EQ(faultOfBoard(*rig), "");
        EXPECT_EQ(faultOfRider(*rig), "");
        EXPECT_EQ(rig->cloudRider->riderTarget, one.rests)
            << rig->cloudRider->riderTarget.col << ", " << rig->cloudRider->riderTarget.row;
        EXPECT_EQ(rig->hud->goal(), one.rests.row);
        EXPECT_EQ(rig->turnsResolved, 1);
        EXPECT_EQ(rig.run().end(), LevelRun::End::None);
    }
}

TEST(CloudRider, LetsSeeWhereTheShotWillLand) {
    LevelRig rig("bbbbbbbbbbb/bbbbb.bbbb/bbbbb..bbbb", riding());
    const auto opacity = [&] { return rig->cloudRider->riderNode->opacity(); };
    const engine::Vec2 onIt = rig.aimAt(rig->cloudRider->riderTarget), beside = rig.aimAt({0, 3});
    rig.run().finger(engine::TouchKind::Began, onIt);
    EXPECT_LT(opacity(), 128);
    rig.run().finger(engine::TouchKind::Moved, beside);
    EXPECT_EQ(opacity(), 255);
    rig.run().finger(engine::TouchKind::Moved, onIt);
    rig.run().finger(engine::TouchKind::Ended, onIt);
    EXPECT_EQ(opacity(), 255);
}

TEST(CloudRider, WinsInTheTopRowAndLosesWithoutShots) {
    for (const bool opens : {true, false}) {
        LevelRig rig("bbbbbrrbbbb", riding(1));
        rig.load(opens ? 'r' : 'g');
        rig.shootAt({5, 1});
        rig.settle();
        EXPECT_EQ(rig.run().end(), opens ? LevelRun::End::Won : LevelRun::End::Lost);
        for (int i = 0; i < 300; ++i) engine::stage::step();
        EXPECT_EQ(rig.run().ends(), 1);
        EXPECT_EQ(rig->hud->goal() == 0, opens);
    }
}

// Lightning before the first shot opens the only row: the rider is up before the player has done anything.
TEST(CloudRider, FollowsLightning) {
    ChosenBoosters::isSelect[0] = ChosenBoosters::given[0] = 1;
    LevelRig rig("bbbbbbbbbbb", riding());
    EXPECT_EQ(rig.run().end(), LevelRun::End::Won);
    EXPECT_EQ(rig.shotsLeft(), 0) << "all became coins";
}

// Far above the lowest bubbles it drops their rows, and the board comes down with it.
TEST(CloudRider, StaysInSight) {
    std::string board = "bbbbbbbbbbb/";
    for (int row = 1; row < 16; ++row) board += row % 2 ? "bbbb..bbbb/" : "bbbb...bbbb/";
    LevelRig rig(board + "gbbbrrbbbb", riding());
    rig.load('r');
    rig.load('g', 1);  // its colour goes with those rows
    rig.shootAt({5, 17});
    rig.settle();
    EXPECT_EQ(rig->cloudRider->riderTarget.row, 1);
    EXPECT_EQ(rig->filledRows, 8);
    EXPECT_EQ(faultOfBoard(*rig), "");
    EXPECT_EQ(faultOfRider(*rig), "");
}

}  // namespace
