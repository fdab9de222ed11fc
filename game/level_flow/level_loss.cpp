/*
 * Books everything a lost level costs in one go: a life, the row of wins, and what was gathered in
 * this level but not yet counted. It must run once for each loss, since every call takes a life
 * and a step of the streak again.
 */
#include "game/level_flow/level_loss.h"

#include "game/economy/lives.h"
#include "game/economy/stars.h"
#include "game/level_flow/colour_quest.h"
#include "game/offers/adventure.h"
#include "game/shell/game_config.h"
#include "game/shell/java_bridge.h"
#include "game/shell/values.h"
#include "game/shooter/level_try.h"

#include <cstdio>

namespace {

void report(int level, int secondsPlayed) {
    if (level > 1999) return;
    char text[80];
    // Level 42, lost at play count 3 after 150 seconds, gives
    // "level@042#play_times@003#level_play_time@002", with the time in whole minutes.
    std::snprintf(text, sizeof text, "level@%03d#play_times@%03d#level_play_time@%03d", level,
                  GameDoorPlan::get(EGameConfig::LevelPlayCount), secondsPlayed / 60);
    CollapseEventNew("level_fail", text);
}

// Whoever gave up at once did not fail for want of help.
bool failedInEarnest(int level, int secondsPlayed) {
    // Counts from level 11 on and after at least 26 seconds, and only while DifficultyAddPercent
    // is not above 0.
    constexpr int helpedFrom = 11, earnest = 26;
    return GameDoorPlan::get(EGameConfig::DifficultyAddPercent) <= 0 && level >= helpedFrom && secondsPlayed >= earnest;
}

}  // namespace

win_streak::Loss payLevelLoss(int level) {
    const int seconds = secondsSince(LevelTry::startTime);
    // While lives are unlimited, the stored number stays untouched.
    if (!LayerMovingCoke::EatUnlimitedLive()) LayerMovingCoke::setHealthyNum(LayerMovingCoke::ObjectLivesNum() - 1);
    report(level, seconds);
    if (failedInEarnest(level, seconds)) GameDoorPlan::change(EGameConfig::FailCount, 1);
    ClassroomStarProgress::starsCount = 0;
    ItemLevelJoin::tempCount = 0;
    RetellAdventurePass::loseFestivalData();
    GameDoorPlan::set(EGameConfig::WinsInARow, 0);
    return win_streak::lost(level);
}
