// Which colours the game gives, and how much it helps.
#include "game/level_flow/level_win.h"
#include "game/levels/current_level.h"
#include "game/shell/game_config.h"
#include "game/shell/values.h"
#include "tests/shooter/level_rig.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

TEST(Colours, HelpFadesWithTheLevelsAndGrowsWithEachTry) {
    constexpr int day = 86400;
    // A sinceWin of 0 stores no win time. Level 50 gains 10 percent a try (80 to 100 at the
    // third), level 1200 only 3 (20 to 29 at the fourth). For level 150 a win one day ago changes
    // nothing; one second past two days adds 20.
    const struct {
        int level, tries, sinceWin, percent;
    } cases[] = {{1, 1, 0, 99},    {50, 1, 0, 80},   {50, 3, 0, 100}, {150, 1, 0, 50},   {250, 1, 0, 35},
                 {1200, 1, 0, 20}, {1200, 4, 0, 29}, {3200, 1, 0, 0}, {150, 1, day, 50}, {150, 1, 2 * day + 1, 70}};
    LevelRig rig("rrr");
    for (const auto& one : cases) {
        rig->level = one.level;
        LayerWordShooter::levelPlayTimes = one.tries;
        GameDoorPlan::set(EGameConfig::LastWinTime, one.sinceWin ? getAllUneasy() - one.sinceWin : 0);
        // Has to follow the set above, as it picks up the stored win time for the calculation
        // below.
        rememberLastWin();
        EXPECT_EQ(rig->bottomDumplingRightPer(), one.percent) << "level " << one.level << ", try " << one.tries;
    }
}

// A red surprise between green ones, and red bubbles in a group; the other colours are further down.
TEST(Colours, ANewBoardFollowsHowThePlayerHasBeenDoing) {
    enum Change { Same, Easier, Harder };
    constexpr int halfADay = 43200;
    // hardness is the percentage stored before the board is changed, hardnessAfter what is stored
    // afterwards. In the last two rows nine losses take 20 off: 100 becomes 80, and 12 stops at 0.
    const struct {
        int level, help, winsInARow, hardness, losses, sinceWin, hardnessAfter;
        Change change;
    } cases[] = {
        {50, 0, 0, 0, 9, 0, 0, Same},
        {51, 0, 0, 0, 0, 0, 0, Same},
        {51, 0, 0, 0, 4, 0, 0, Easier},
        {51, 10, 0, 0, 0, 0, 0, Easier},
        {999, 0, 4, 70, 0, 7 * halfADay, 70, Easier},  // a long absence goes before a row of wins
        {999, 0, 4, 0, 0, halfADay, 90, Harder},
        {151, 0, 9, 0, 0, 0, 120, Harder},
        {152, 0, 9, 0, 0, 0, 0, Same},
        {152, 0, 9, 45, 0, 0, 15, Same},
        {401, 0, 9, 250, 0, 0, 125, Harder},
        {401, 0, 9, 100, 9, 0, 80, Harder},
        {401, 0, 9, 12, 9, 0, 0, Same},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(testing::Message() << "level " << one.level << ", " << one.winsInARow << " wins, " << one.losses
                                        << " losses, " << one.hardness << " % before");
        LevelRig rig("ggggg.rrrrr/grggg.rrrr/ggggg.rrrrr/yyybbbyyyb");
        rig->level = one.level;
        LevelXmlSyntax::difficulty = one.help;
        RelaxBubbleWhen& surprise = *rig->AiBubble({1, 1});
        surprise.items[BubbleItems::RandomColour] = true;
        GameDoorPlan::set(EGameConfig::WinsInARow, one.winsInARow);
        GameDoorPlan::set(EGameConfig::DifficultyAddPercent, one.hardness);
        GameDoorPlan::set(EGameConfig::FailCount, one.losses);
        GameDoorPlan::set(EGameConfig::LastWinTime, one.sinceWin ? getAllUneasy() - one.sinceWin : 0);
        const std::string before = rig.board();
        std::string easier = before;
        // The surprise at {1, 1} is the second letter of row 1. Easier turns it green like its
        // neighbours; Harder has to give something that is neither the old board nor this one.
        easier[easier.find("grggg") + 1] = 'g';
        rig->plateOverrideChange();
        EXPECT_EQ(GameDoorPlan::get(EGameConfig::DifficultyAddPercent), one.hardnessAfter);
        if (one.change == Harder)
            EXPECT_TRUE(rig.board() != before && rig.board() != easier) << rig.board();
        else
            EXPECT_EQ(rig.board(), one.change == Easier ? easier : before);
        // Both outlive the rig, so without this the last case's values would reach the tests that
        // follow.
        GameDoorPlan::reset();
        LevelXmlSyntax::difficulty = 0;
    }
}

TEST(Colours, TheBestOneClearsTheMost) {
    // The first board has 5 red against 3 blue. In the second the 3 blue ones carry 2 green and 2
    // yellow, 7 in all against 5 red. In the third the ten blue ones cover the whole red row.
    const struct {
        const char* about;
        std::string board;
        int best;
    } cases[] = {
        {"the larger group", "bbbrrrrr", BubbleColors::Red},
        {"what falls with it counts", "rrrrrbbb/......gg/......yy", BubbleColors::Blue},
        {"only what can be reached", "rrrrrrrrrrr/bbbbbbbbbb", BubbleColors::Blue},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(one.about);
        LevelRig rig(one.board);
        auto best = rig->LoseFlourBottomBestColors();
        ASSERT_FALSE(best.empty());
        EXPECT_EQ(best[0], one.best);
        EXPECT_EQ(faultOfBoard(*rig), "") << "a question leaves no marks";
    }
}

TEST(Colours, TheLevelMaySayTheFirstOnes) {
    // Two bubbles are queued at a time. After g is shot, b moves up and y comes from the given
    // list.
    LevelRig rig("rrrgggbbbyy", {.next = "gbyr"});
    EXPECT_EQ(rig.queue(), "gb");
    rig.shootAt({5, 1});
    rig.settle();
    EXPECT_EQ(rig.queue(), "by");
}

TEST(Colours, WhatLeftTheBoardIsNotShotAnyMore) {
    const struct {
        const char* about;
        std::string board;
        char shot;
        PlateIdx lands;
        std::string after;
    } cases[] = {
        {"the last ones popped", "rrgg.bbb", 'r', {0, 1}, "..gg.bbb"},
        {"the last one was a chameleon", "hgg.bbb", 'g', {5, 1}, "hgg.bbb/.....g"},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(one.about);
        LevelRig rig(one.board);
        rig.load(one.shot);
        // Red waits second, so it would be loaded next; it has to give way once no red is left on
        // the board.
        rig.load('r', 1);
        rig.shootAt(one.lands);
        rig.settle();
        EXPECT_EQ(rig.board(), one.after);
        EXPECT_THAT(rig.queue(), testing::Not(testing::HasSubstr("r")));
    }
}

}  // namespace
