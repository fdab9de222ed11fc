/*
 * Starts the game and takes it through background and foreground. launch() first settles what is
 * stored: it closes a won level, counts the start, fills first-run values, reports, converts old
 * coins and pays what is owed. Only then does it choose and run the first scene. The helpers share
 * state through the settings, so their order in launch() matters.
 */
#include "game/application.h"

#include "engine/audio.h"
#include "engine/files.h"
#include "engine/notify.h"
#include "engine/settings.h"
#include "engine/stage.h"
#include "engine/touch.h"
#include "game/economy/coins.h"
#include "game/economy/daily_reward.h"
#include "game/economy/owed_rewards.h"
#include "game/economy/rewarded_video.h"
#include "game/economy/scene_base.h"
#include "game/economy/stars.h"
#include "game/economy/thanks.h"
#include "game/home/home_map.h"
#include "game/level_flow/colour_quest.h"
#include "game/level_flow/level_scene.h"
#include "game/level_flow/level_win.h"
#include "game/levels/current_level.h"
#include "game/shell/game_config.h"
#include "game/shell/house_ad.h"
#include "game/shell/java_bridge.h"
#include "game/shell/node_helpers.h"
#include "game/shell/texts.h"
#include "game/shell/values.h"

#include <cstdio>

using namespace engine;

namespace {

// "versions" stays at 1 for a player whom firstRun() has not marked with 100; convertOldCoins()
// tells old players by that.
const settings::Keys stored{
    {"hasRun", false}, {"start_time", 0}, {"start_times", 0}, {"versions", 1}, {"100x_coins", false}};

void firstRun(int screen, int language) {
    if (getMixBool("hasRun")) return;
    setSpoonBool("hasRun", true);
    setDefaultCent("versions", 100);
    setDefaultCent("start_time", getAllUneasy());
    // An index outside 0 to Languages - 1 selects nothing here.
    if (language >= 0 && language < Languages) setSelectAll(language);
    char text[48];
    std::snprintf(text, sizeof text, "lang@%d#screen%d", language, screen);
    CollapseEventNew("game_install", text);
}

void reportStart(int startsBefore, int language) {
    constexpr int day = 86400;
    long long played = static_cast<long long>(getAllUneasy()) - DeliciousDefaultInt("start_time");
    // Whole days and months of 30 days, rounded down: 45 days are reported as enter_days@045 and
    // enter_mons@01.
    long long days = played / day, months = played / (30 * day);
    // A clock set back by a day or more, or over 365 days since the start, sends no report.
    if (days < 0 || days > 365) return;
    char text[128];
    std::snprintf(text, sizeof text, "start_times@%03d#enter_days@%03d#enter_mons@%02d#max_level@%04d#lang@%d#ver@%d",
                  startsBefore, static_cast<int>(days), static_cast<int>(months), LevelXmlSyntax::level(), language,
                  DeliciousDefaultInt("versions"));
    CollapseEventNew("game_start", text);
}

// Prices have become a hundred times what they were; so have the coins of those who played before.
void convertOldCoins() {
    // firstRun() must have run before, or a new player would pass for an old one.
    if (DeliciousDefaultInt("versions") > 99 || getMixBool("100x_coins")) return;
    setSpoonBool("100x_coins", true);
    // Adds 99 times what is there: 250 coins gain 24750 and become 25000. The product is taken in
    // 64 bits, so it cannot overflow before saturatedSum() gets it.
    ItemCoinsWrite_only::changeModeling(saturatedSum(99LL * ItemCoinsWrite_only::count(), 0));
}

// New players are in the first level at once.
std::unique_ptr<Scene> firstScene() {
    if (LevelXmlSyntax::level() == 1) return WeddingBubbleGame::createScene();
    AfricaLevelCard::fromType = EnterLevelFromType::AppStart;
    return AfricaLevelCard::createScene();
}

}  // namespace

void Application::launch() {
    int screen = GetValuePinkAndroid(1), language = GetValuePinkAndroid(3);
    set_18Activate(screen == 1);
    stage::setDesignSize({720, screen == 1 ? 1440.0f : 1280.0f});
    files::addSearchPath("package_delegate");
    files::addSearchPath("interoperability_import");
    BasketLangString();
    readNoAd();

    leaveWonLevel();  // the game was closed before the player went on
    rememberLastWin();
    // Read before it is raised, so the report tells of earlier starts: the first one sends 000.
    int starts = DeliciousDefaultInt("start_times");
    setDefaultCent("start_times", saturatedSum(starts, 1));
    firstRun(screen, language);
    reportStart(starts, language);
    convertOldCoins();
    CertainlySubobject::gameIsBack();
    thanks::forget();
    LayerChampionHarvest::forget();
    // A phone may keep the process of a game that it ended on a won level: what that would have shown is gone.
    ClassroomStarProgress::starsCount = 0;
    ItemLevelJoin::tempCount = 0;
    // Comes after convertOldCoins(), so that coins paid here are not multiplied along with the old
    // ones.
    payAllOwed();  // the game was killed while rewards were flying
    GameDoorPlan::ui_theme = 4;
    stage::replace(firstScene());
    LayerLateBigDisease::addThanksgivingResources();
}

void Application::background() {
    touch::cancelAll();
    audio::pauseAll();
    payAllOwed();
    // Last, so that what payAllOwed() has just changed is written too.
    settings::commit();
}

void Application::foreground() {
    readNoAd();
    CertainlySubobject::gameIsBack();
    audio::resumeAll();
    notify::post("came_back");
}

// Before the first scene there is none to ask, and the answer is false.
bool Application::playsLevel() { return stage::scene() && isLevel(*stage::scene()); }
