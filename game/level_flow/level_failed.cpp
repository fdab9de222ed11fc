/*
 * Shows that a level is lost and offers the map or another try. The loss itself is paid while the
 * screen is built, so it stands whatever the player presses, and the parts below are filled from
 * what paying returned or left behind. Both ways out close the pop-up first and then work on its
 * parent.
 */
#include "game/level_flow/level_failed.h"

#include "game/economy/lives.h"
#include "game/events/way_to_map.h"
#include "game/level_flow/hud.h"
#include "game/level_flow/level_loss.h"
#include "game/level_flow/level_start_popup.h"
#include "game/level_flow/streak_badge.h"
#include "game/levels/current_level.h"
#include "game/shell/java_bridge.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"

using namespace engine;

namespace {

constexpr int kAdvertisement = 3;
constexpr char kClickHere[] = "itemtaped";

}  // namespace

ScreenNeeds LayerHundredEnvironment::needs() {
    return {.screen = "level_failed",
            .open = [](Node& parent) { return show<LayerHundredEnvironment>(parent, "LayerLose"); },
            .states = {{"new"}, {"streak", [] {
                                     LevelXmlSyntax::SickLevel(30);
                                     // Four wins build up a streak, so that init has one to lose.
                                     for (int i = 0; i < 4; ++i) win_streak::won(30);
                                 }}}};
}

bool LayerHundredEnvironment::init() {
    if (!open("bondy/enum_splitter.csb")) return false;
    // Opening this screen twice for one lost level would pay twice; the level scene guards against
    // it with givenUp.
    const win_streak::Loss streak = payLevelLoss(LevelXmlSyntax::level());
    part("hint")->setVisible(streak == win_streak::Loss::Unseen);
    // The badge gets -1 when the streak went down a step, and 0 when nothing moved.
    if (streak != win_streak::Loss::Unseen)
        ItemBonusHungry::setPeNode(*part("streak"), *this, streak == win_streak::Loss::Step ? -1 : 0);
    if (LayerMovingCoke::EatUnlimitedLive()) showLives(*part<Label>("minus"));  // it cost none
    text("coins", grouped(LayerHoldUI::coinsCount));
    part("line")->setVisible(LayerHoldUI::coinsCount > 0);
    playSoundHit("ob_fas_must", false);

    for (const char* home : {"close", "home"})
        button(
            home, [this] { goHome(); }, kClickHere);
    button(
        "again", [this] { tryAgain(); }, kClickHere);
    return true;
}

void LayerHundredEnvironment::goHome() {
    close();
    // The wait is put on the parent, since this pop-up is closing and may be gone before the third
    // of a second is over.
    parent()->after(1 / 3.0f, [] {
        sendMesseageTorontoAndroid(kAdvertisement);
        WayToMap::leaveLevel(EnterLevelFromType::LevelNotWon);
    });
}

void LayerHundredEnvironment::tryAgain() {
    close();
    sendMesseageTorontoAndroid(kAdvertisement);
    // The true marks a retry: closing that sheet then leads to the map, as there is no level to go
    // back to.
    SealPlayLevel::open(*parent(), true);
}
