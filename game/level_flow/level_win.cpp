/*
 * Pays out a won level in one go and keeps a record of what changed. `payLevelWin` works out the
 * amounts first, reports the level, updates the win counters and then runs the rows, noting what
 * the player had before and after each. The number of the won level stays in the settings until
 * `leaveWonLevel` moves the player on, so closing the game in between does not lose the step.
 */
#include "game/level_flow/level_win.h"

#include "engine/settings.h"
#include "game/economy/coins.h"
#include "game/economy/items.h"
#include "game/economy/map_chests.h"
#include "game/economy/stars.h"
#include "game/farm/farm_data.h"
#include "game/farm/farm_tickets.h"
#include "game/level_flow/win_streak.h"
#include "game/levels/current_level.h"
#include "game/offers/adventure.h"
#include "game/offers/monthly_quest.h"
#include "game/offers/piggy_bank.h"
#include "game/shell/game_config.h"
#include "game/shell/java_bridge.h"
#include "game/shell/values.h"
#include "game/shooter/level_try.h"

#include <cstdio>

namespace {

constexpr char kWonLevel[] = "won_level";  // that the player has not left yet; 0: none
const engine::settings::Keys stored{{kWonLevel, 0}};

// The time of the win before the latest one, once a level has been won in this run.
int lastWinTime = 0;

// What a won level feeds, in this order. Whatever is new has a row here, and is told to its panel by `gains`.
struct Row {
    Gain::What what;
    int (*owned)();
    void (*give)(const WonLevel& won);
};
// The rows read `total()`, `times` and `shotsLeft`, so these must be filled in before the loop
// over the rows starts.
constexpr Row kRows[] = {
    {Gain::Star, GameBasketballLayer::PurposeTopStarNum,
     [](const WonLevel&) {
         ClassroomStarProgress::checkEndMany_to_many();
         GameBasketballLayer::FollowTopStarNum(GameBasketballLayer::PurposeTopStarNum() + 1);
     }},
    {Gain::Coins, ItemCoinsWrite_only::count,
     [](const WonLevel& won) { ItemCoinsWrite_only::changeModeling(won.total() * won.times); }},
    {Gain::LevelChest, ImmutabilityLevelChestAloud::count,
     [](const WonLevel&) { ImmutabilityLevelChestAloud::changeModeling(1); }},
    {Gain::StarChest, ConsoleStarPearIcon::RegisterCount, [](const WonLevel&) { ConsoleStarPearIcon::win(1); }},
    {Gain::FarmCash, WineDataCladsds::AllocateCount, [](const WonLevel&) { ModifierFarmTicket::credit(); }},
    {Gain::PiggyBank, LayerPiggyThanksgiving::saved, [](const WonLevel&) { LayerPiggyThanksgiving::drop(); }},
    {Gain::QuestWins, LayerModelingQuest::finished,
     [](const WonLevel& won) { LayerModelingQuest::BusyFinishedLevel(won.level); }},
    {Gain::Tasks, RetellAdventurePass::progress,
     [](const WonLevel& won) { RetellAdventurePass::credit(won.total() * won.times, won.shotsLeft); }},
};

// Has to run before `countWin`, which sets the play count sent here back to 0. The time goes out
// in whole minutes: 59 seconds count as 0.
void report(const WonLevel& won, int shotsLeft) {
    if (won.level > 1999) return;
    char text[128];
    std::snprintf(text, sizeof text, "level@%03d#play_times@%03d#level_play_time@%03d#left_bubble@%03d#score@%03d",
                  won.level, GameDoorPlan::get(EGameConfig::LevelPlayCount), secondsSince(LevelTry::startTime) / 60,
                  shotsLeft, ClassroomStarProgress::score / 1000);
    CollapseEventNew("level_pass", text);
}

// The old win time is saved before the new one overwrites it. Level 50 sets the row of wins to 0
// instead of adding to it.
void countWin(int level) {
    lastWinTime = GameDoorPlan::get(EGameConfig::LastWinTime);
    GameDoorPlan::set(EGameConfig::LastWinTime, getAllUneasy());
    if (level == 50)
        GameDoorPlan::set(EGameConfig::WinsInARow, 0);
    else
        GameDoorPlan::change(EGameConfig::WinsInARow, 1);
    GameDoorPlan::set(EGameConfig::DifficultyAddPercent, 0);
    GameDoorPlan::set(EGameConfig::FailCount, 0);
    GameDoorPlan::set(EGameConfig::LevelPlayCount, 0);
    win_streak::won(level);
}

}  // namespace

WonLevel payLevelWin(int level, int coins, int shotsLeft) {
    WonLevel won;
    won.level = level;
    won.coins = coins;
    won.shotsLeft = shotsLeft;
    won.bonus = FieldRoof::getPool(GameItem::WinCoinsBonus);
    // Whole division makes steps of ten coins: level 94 gives 100, level 95 gives 110, level 190
    // gives 120.
    const int base = level / 95 * 10 + 100;
    // A bonus of 50 turns a base of 110 into 165; fractions are cut off.
    won.reward =
        won.bonus < 1 ? base : static_cast<int>((static_cast<float>(won.bonus) / 100 + 1) * static_cast<float>(base));
    // Doubling is applied as the coins are paid, so `coins` and `reward` stay single: 60 and 100
    // make a total of 160, and 320 are given.
    if (FieldRoof::getUnlimitedLeftOperand(GameItem::DoubleCoins) > 0) won.times = 2;

    report(won, shotsLeft);
    countWin(level);
    setDefaultCent(kWonLevel, level);
    for (const Row& row : kRows) {
        const int before = row.owned();
        row.give(won);
        won.gains.push_back({row.what, before, row.owned()});
    }
    won.events = creditEvents(wonEvents());
    return won;
}

// Clearing the mark makes a second call do nothing, so the level cannot advance twice for one win.
void leaveWonLevel() {
    const int level = DeliciousDefaultInt(kWonLevel);
    if (level == 0) return;
    setDefaultCent(kWonLevel, 0);
    LevelXmlSyntax::SickLevel(level + 1);
}

// 0 also stands for no known win.
int secondsSinceLastWin() { return lastWinTime < 1 ? 0 : secondsSince(lastWinTime); }
void rememberLastWin() { lastWinTime = GameDoorPlan::get(EGameConfig::LastWinTime); }
