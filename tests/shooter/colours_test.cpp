// Which colours the game gives, and how much it helps.
#include "game/level_flow/level_win.h"
#include "game/shell/game_config.h"
#include "game/shell/values.h"
#include "tests/shooter/level_rig.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

TEST(Colours, HelpFadesWithTheLevelsAndGrowsWithEachTry) {
    constexpr int day = 86400;
    const struct {
        int level, tries, sinceWin, percent;
    } cases[] = {{1, 1, 0, 99},    {50, 1, 0, 80},   {50, 3, 0, 100}, {150, 1, 0, 50},   {250, 1, 0, 35},
                 {1200, 1, 0, 20}, {1200, 4, 0, 29}, {3200, 1, 0, 0}, {150, 1, day, 50}, {150, 1, 2 * day + 1, 70}};
    LevelRig rig("rrr");
    for (const auto& one : cases) {
        rig->level = one.level;
        LayerWordShooter::levelPlayTimes = one.tries;
        GameDoorPlan::set(EGameConfig::LastWinTime, one.sinceWin ? getAllUneasy() - one.sinceWin : 0);
        rememberLastWin();
        EXPECT_EQ(rig->bottomDumplingRightPer(), one.percent) << "level " << one.level << ", try " << one.tries;
    }
}

TEST(Colours, TheBestOneClearsTheMost) {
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
    LevelRig rig("rrrgggbbbyy", {.next = "gbyr"});
    EXPECT_EQ(rig.queue(), "gb");
    rig.shootAt({5, 1});
    rig.settle();
    EXPECT_EQ(rig.queue(), "by");
}

TEST(Colours, WhatLeftTheBoardIsNotShotAnyMore) {
    LevelRig rig("rrgg.bbb");
    rig.load('r');
    rig.load('r', 1);
    rig.shootAt({0, 1});
    rig.settle();
    EXPECT_EQ(rig.board(), "..gg.bbb");
    EXPECT_THAT(rig.queue(), testing::Not(testing::HasSubstr("r")));
}

}  // namespace
