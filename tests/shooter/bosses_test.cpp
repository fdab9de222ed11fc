// Levels with a boss, and wheels: what hurts the boss, what it does, how the wheel turns, and how each is won and lost.
#include "host/desktop/bot.h"
#include "tests/shooter/level_rig.h"

#include "engine/stage.h"
#include "game/bubbles/kinds.h"
#include "game/bubbles/skull_boss.h"
#include "game/level_flow/hud.h"
#include "game/level_flow/special_ball_panel.h"
#include "game/shooter/octopus_boss.h"

#include <gtest/gtest.h>

#include <cmath>

using host::LevelRun;

namespace {

constexpr int kXmlLevel = 131;

LevelRig::Setup octopus(int lives, int shots = 10) {
    return {.mode = LevelMode::OctopusBoss, .shots = shots, .number = kXmlLevel, .lives = lives};
}
LevelRig::Setup wheel(int shots = 10) { return {.mode = LevelMode::FreeCentre, .shots = shots, .number = kXmlLevel}; }

void rest(int steps) {
    for (int i = 0; i < steps; ++i) engine::stage::step();
}

// Puts the boss on this cell.
void seat(LevelRig& rig, PlateIdx cell) {
    rig->octopus->bossCell = cell;
    rig->octopus->bossNode->setPosition(rig->travel_guiGrand(cell));
}

// Ends each row with "/", so text added behind starts a new row: after 8 rows the next text is row
// 8, an even one of up to 11 cells.
std::string rows(const std::string& even, const std::string& odd, int count) {
    std::string all;
    for (int i = 0; i < count; ++i) all += (i % 2 ? odd : even) + "/";
    return all;
}

TEST(OctopusBoss, LosesOneLifeForAShotAndJumpsOn) {
    const std::string above = rows("bbbyybbbyyb", "yybbyybbyy", 8);
    // A shot at {4, 9} touches {4, 8} and {5, 8}, so a red one makes three and pops them. The boss
    // loses a life when its seat is in that group, beside it, or falls with it: the seat at {4,
    // 10} hangs only on {4, 9}, which goes with the reds. A green shot, or a boss at {9, 8},
    // leaves it at 5.
    const struct {
        const char* about;
        std::string below;
        PlateIdx boss;
        char shot;
        PlateIdx lands;
        int lives;
    } cases[] = {
        {"one beside it", "bbbbrrbbbbb", {3, 8}, 'r', {4, 9}, 4},
        {"two beside it", "bbbbrbrrbbb/.......y", {5, 8}, 'r', {6, 9}, 4},
        {"its own seat", "bbbbrrbbbbb", {4, 8}, 'r', {4, 9}, 4},
        {"its seat falls", "bbbbrrbbbbb/....r/....g", {4, 10}, 'r', {5, 9}, 4},
        {"far away", "bbbbrrbbbbb", {9, 8}, 'r', {4, 9}, 5},
        {"nothing", "bbbbrrbbbbb", {4, 8}, 'g', {4, 9}, 5},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(one.about);
        LevelRig rig(above + one.below, octopus(5));
        seat(rig, one.boss);
        rig.load(one.shot);
        rig.shootAt(one.lands);
        rig.settle();
        EXPECT_EQ(rig->bossLife, one.lives);
        EXPECT_EQ(rig->hud->goal(), one.lives);
        EXPECT_EQ(rig->octopus->bossCell != one.boss, one.lives < 5) << "it stays when nothing hurt it";
        // isOdbc() is true of a cell without a bubble, so the new seat has one.
        EXPECT_FALSE(rig->AiBubble(rig->octopus->bossCell)->isOdbc());
        // The depth limit holds only after a hit: a boss in row 2 then leaves at most 8 rows,
        // while the 99 switches the check off for an unhurt one.
        EXPECT_LE(rig->filledRows, std::max(rig->octopus->bossCell.row + 6, one.lives == 5 ? 99 : 0))
            << "what hangs too deep goes";
        EXPECT_EQ(rig->turnsResolved, 1);
        EXPECT_EQ(faultOfBoard(*rig), "");
        rest(60);
        EXPECT_LT((rig->octopus->bossNode->position() - rig->travel_guiGrand(rig->octopus->bossCell)).length(), 2);
    }
}

TEST(OctopusBoss, JumpsOnWhenItsSeatIsTheLastToFall) {
    LevelRig rig(rows("bbbyybbbyyb", "yybbyybbyy", 8) + "bbbbbbbbbbb/....r/....g", octopus(5));
    seat(rig, {4, 10});
    rig.load('g');
    rig.shootAt({9, 9});
    while (rig->turn == TurnState::InFlight) rest(1);
    // The green shot hurts nothing. Taking {4, 9} away by hand once it has landed leaves the seat
    // {4, 10} hanging on nothing, so the fall comes late in the same turn and still has to cost
    // one life and give a new seat.
    rig->plateReplaceHerNervousEmpty({4, 9}, true);
    rig.settle();
    EXPECT_EQ(rig->bossLife, 4);
    ASSERT_TRUE(rig->stored(rig->octopus->bossCell));
    EXPECT_FALSE(rig->AiBubble(rig->octopus->bossCell)->isOdbc());
    EXPECT_EQ(rig->turnsResolved, 1);
}

TEST(OctopusBoss, SitsSomewhereElseAfterAJumpIfItCan) {
    for (const bool alone : {false, true}) {
        LevelRig rig(rows("bbbyybbbyyb", "yybbyybbyy", 2), octopus(5));
        constexpr PlateIdx here{4, 1};
        seat(rig, here);
        if (alone)
            rig->eachBubble([&](const RelaxBubbleWhen& bubble) {
                const PlateIdx cell{bubble.col, bubble.row};
                if (!(cell == here)) rig->plateReplaceHerNervousEmpty(cell, true);
            });
        int same = 0;
        // Asked a hundred times because the choice varies. With other bubbles on the board its own
        // cell must not come up once; as the only one left it must come up more than half the
        // time.
        for (int i = 0; i < 100; ++i) same += rig->octopus->nextSeat() == here;
        EXPECT_TRUE(alone ? same > 50 : same == 0) << same;
    }
}

int stones(const LevelRig& rig) {
    int count = 0;
    rig->eachBubble([&](const RelaxBubbleWhen& bubble) { count += bubble.type == BubbleTypes::Block; });
    return count;
}

TEST(OctopusBoss, ThrowsBubblesAfterEveryThirdShotThatLeavesItAlone) {
    LevelRig rig(rows("bbbyybbbyyb", "yybbyybbyy", 6), octopus(5));
    seat(rig, {5, 2});
    int before = 0;
    for (int shot = 1; shot <= 6; ++shot) {
        rig.load("ggkkrr"[shot - 1]);  // never three of a kind
        rig.run().shoot({shot % 2 ? -300.0f : 300.0f, 300});
        rig.settle();
        // Counted as a difference, as stones stay on the board: 3 after shot 3 and 3 more after
        // shot 6.
        EXPECT_EQ(stones(rig) - before, shot % 3 ? 0 : 3) << "shot " << shot;
        EXPECT_EQ(rig->turnsResolved, shot);
        EXPECT_EQ(faultOfBoard(*rig), "");
        before = stones(rig);
    }
}

TEST(OctopusBoss, TakesNoBeamForAShotThatLeftItAlone) {
    LevelRig rig(rows("bbbyybbbyyb", "yybbyybbyy", 6) + "bbbbrrbbbbb", octopus(5));
    seat(rig, {3, 6});
    rig.load('r');
    rig.shootAt({4, 7});
    rig.settle();
    ASSERT_EQ(rig->bossLife, 4);
    seat(rig, {9, 2});
    rig->PaneBooster(LayerEnemydcomIncremental::Blue);
    rig.run().shoot({-200, 300});
    rig.settle();
    ASSERT_EQ(rig->bossLife, 4);
    // Neither the hit nor the beam may count among the three shots. Had the beam counted, the
    // stones would be there after 'k' and the check before 'p' would fail.
    for (char shot : {'g', 'k', 'p'}) {
        EXPECT_EQ(stones(rig), 0) << shot;
        rig.load(shot);
        rig.run().shoot({-300, 300});
        rig.settle();
    }
    EXPECT_EQ(stones(rig), 3);
}

TEST(OctopusBoss, IsBeatenOrOutlastsTheShots) {
    // With one life and one shot, the hit both beats the boss and uses the last shot; the win has
    // to count.
    for (const bool hits : {true, false}) {
        LevelRig rig(rows("bbbyybbbyyb", "yybbyybbyy", 4) + "bbbbrrbbbbb", octopus(1, 1));
        seat(rig, {3, 4});
        rig.load(hits ? 'r' : 'g');
        rig.shootAt({4, 5});
        rig.settle();
        EXPECT_EQ(rig.run().end(), hits ? LevelRun::End::Won : LevelRun::End::Lost);
        rest(300);
        EXPECT_EQ(rig.run().ends(), 1);
    }
}

TEST(Wheel, TurnsTheWayItIsPushed) {
    // Five empty rows, then a ring around the middle at {5, 6}. A red shot matches none of the
    // blue ones, so it stays and only its push is seen.
    const std::string ring = "/////..bbbbbb/..bbb*bbb/..bbbbbb";
    const struct {
        const char* about;
        PlateIdx lands;
        int way;
    } cases[] = {{"on the right", {8, 8}, 1}, {"on the left", {2, 8}, -1}, {"in the middle", {5, 8}, 0}};
    for (const auto& one : cases) {
        SCOPED_TRACE(one.about);
        LevelRig rig(ring, wheel());
        rig.load('r');
        rig.shootAt(one.lands);
        rig.settle();
        const float turned = rig->spinAngle;
        if (one.way)
            EXPECT_GT(turned * static_cast<float>(one.way), 15) << turned;
        else
            EXPECT_LT(std::fabs(turned), 15);
        EXPECT_EQ(faultOfBoard(*rig), "");
        rest(60);
        EXPECT_FLOAT_EQ(rig->spinAngle, turned) << "it stands while the player aims";
    }
}

TEST(Wheel, IsWonWhenNothingIsLeftAroundTheMiddle) {
    for (const bool frees : {true, false}) {
        // The middle is {5, 6} with reds at {6, 6} and {7, 6}. A red at {6, 7} touches both and
        // clears the ring; a blue one stays and the only shot is gone.
        LevelRig rig("//////.....*rr/////", wheel(1));
        rig.load(frees ? 'r' : 'b');
        rig.shootAt({6, 7});
        rig.settle();
        EXPECT_EQ(rig.run().end(), frees ? LevelRun::End::Won : LevelRun::End::Lost);
        EXPECT_EQ(rig->AiBubble(rig->centreCell)->type, BubbleTypes::Villain);
    }
}

TEST(Wheel, KeepsItsMiddleWhenFrostSpreads) {
    // The frost at {4, 6} lies beside the middle at {5, 6}, one of the cells it could spread to.
    LevelRig rig("//////...b{*bb/////", wheel());
    rig.load('r');
    rig.shootAt({4, 7});
    rig.settle();
    EXPECT_EQ(rig->AiBubble({4, 6})->type, BubbleTypes::GlassCluster);
    EXPECT_EQ(rig->AiBubble(rig->centreCell)->type, BubbleTypes::Villain);
}

TEST(Wheel, ThrowsOffWhatIsTooFarOut) {
    LevelRig rig("//////.....*bybyb/////", wheel());
    rig.load('r');
    rig.shootAt({9, 7});
    rig.settle();
    EXPECT_FALSE(rig->AiBubble({9, 7})->isOdbc());
    // {10, 8} hangs on {9, 7}, so being loose is no reason for it to go, only its distance from
    // the middle.
    rig->addToBoard(RelaxBubbleWhen::create(1, 0, 10, 8), {10, 8}, true);
    rig->plateCheckRankConstructBubbles();
    EXPECT_TRUE(rig->AiBubble({10, 8})->isOdbc());
    EXPECT_FALSE(rig->AiBubble({9, 7})->isOdbc());
}

class SkullBoss : public testing::Test {
protected:
    // ground is declared first, so it exists before level 10 is opened and is destroyed after it.
    // A constructor cannot use ASSERT_, hence EXPECT_.
    SkullBoss() : ground(CONTENT_FOLDER), run(10) { EXPECT_TRUE(run.settle()); }
    LayerWordShooter& board() { return *run.shooter(); }
    const host::BotGround ground;
    LevelRun run;
};

TEST_F(SkullBoss, FillsItsRoutesAfterEachTurn) {
    EXPECT_FALSE(board().FunctorToDefeatTcpShoudFill()) << "from the start";
    host::Bot bot(host::BotKind::Casual);
    for (int shot = 0; shot < 6 && run.end() == LevelRun::End::None; ++shot) {
        bot.shoot(board());
        ASSERT_TRUE(run.settle());
        if (run.end() != LevelRun::End::None) break;
        EXPECT_FALSE(board().FunctorToDefeatTcpShoudFill());
        EXPECT_EQ(faultOfBoard(board()), "");
    }
}

// What has fallen lets the board slide down, for longer than it takes to fill a gap.
TEST_F(SkullBoss, FillsItsRoutesWhileTheBoardSlides) {
    const int lowest = board().filledRows;
    // A chain of ten single bubbles down column 0, in changing colours so that no three match.
    for (int row = lowest; row < lowest + 10; ++row) {
        board().addToBoard(bubbleOfKind(BubbleTypes::Normal, 1 + row % 3), {0, row}, true);
        board().plateUpdateRemember();
    }
    board().WritingbrushUpdatePosition();
    LevelRun::shoot({300, 300});
    constexpr PlateIdx onRoute{2, 6};
    // Taking the chain's top link drops the other nine, which sets the board sliding, while the
    // gap on the route opens at the same moment.
    for (PlateIdx gone : {PlateIdx{0, lowest}, onRoute}) board().plateReplaceHerNervousEmpty(gone, true);
    ASSERT_TRUE(run.settle());
    EXPECT_LT(board().filledRows, lowest + 2);
    EXPECT_FALSE(board().AiBubble(onRoute)->isOdbc());
    EXPECT_EQ(faultOfBoard(board()), "");
}

// Many missed shots push it up there.
TEST_F(SkullBoss, CanBeBeatenAboveTheScreen) {
    // end is fixed beforehand because filledRows grows with the added rows.
    for (int row = board().filledRows, end = row + 10; row < end; ++row) {
        board().addToBoard(bubbleOfKind(BubbleTypes::Normal, 1 + row % 3), {0, row}, true);
        board().plateUpdateRemember();
    }
    board().WritingbrushUpdatePosition();
    EXPECT_GT(board().skullBoss()->position().y, board().visibleSize.height);
    // One for each of the boss's two lives; the shot then makes the turn in which they act.
    for (int i = 0; i < 2; ++i) board().plateGlobeGlowworm({360, 600});
    LevelRun::shoot({300, 300});
    ASSERT_TRUE(run.settle());
    EXPECT_EQ(run.end(), LevelRun::End::Won);
}

TEST_F(SkullBoss, IsHurtByGlowwormsAlone) {
    const int lives = board().bossLife;
    ASSERT_EQ(lives, 2);
    for (int life = lives - 1; life >= 0; --life) {
        board().plateGlobeGlowworm({360, 600});
        LevelRun::shoot({0, 300});
        ASSERT_TRUE(run.settle());
        EXPECT_LE(board().bossLife, life);
    }
    EXPECT_EQ(run.end(), LevelRun::End::Won);
}

}  // namespace
