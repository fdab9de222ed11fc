/*
 * Collects the screens of a level, each with a way to open it and the states it can be put into. A
 * state may have a step that prepares the player's data and another that acts on the opened
 * screen. Most entries come from the popups themselves; the level in play and the level with the
 * rider are built here, and their actions need a living shooter, which they reach through
 * `LayerWordShooter::instance`.
 */
#include "game/shell/screen_needs.h"

#include "game/economy/items.h"
#include "game/level_flow/colour_meters.h"
#include "game/level_flow/give_up.h"
#include "game/level_flow/hud.h"
#include "game/level_flow/level_failed.h"
#include "game/level_flow/level_scene.h"
#include "game/level_flow/level_start_popup.h"
#include "game/level_flow/out_of_shots.h"
#include "game/level_flow/settings_menu.h"
#include "game/level_flow/shots_left.h"
#include "game/level_flow/special_ball_panel.h"
#include "game/level_flow/streak_badge.h"
#include "game/level_flow/won_presentation.h"
#include "game/levels/current_level.h"
#include "game/shooter/shooter.h"

namespace {

void chargeMeters(int amount) {
    for (int colour : {BubbleColors::Red, BubbleColors::Blue, BubbleColors::Green})
        LayerWordShooter::instance->chargeMeters->fillBall(colour, {360, 640}, amount);
}

// These are added to what the player already has, so running it twice gives twice as many counted
// balls.
void ownSpecialBalls() {
    FieldRoof::changeModeling(GameItem::RainbowBall, 3);
    FieldRoof::changeModeling(GameItem::BirdBall, 12);
    FieldRoof::addUnlimitedRed(GameItem::MagicBall, 600);
}

// The given level is used only while the player is still at level 1, so a state that has picked
// its own level keeps it. The whole scene is replaced, and the new scene is returned in place of a
// popup.
auto play(int level) {
    return [level](engine::Node&) -> engine::Node* {
        if (LevelXmlSyntax::level() == 1) LevelXmlSyntax::SickLevel(level);
        engine::stage::replace(WeddingBubbleGame::createScene());
        return engine::stage::scene();
    };
}

ScreenNeeds levelInPlay() {
    auto full = [](engine::Node&) {
        constexpr int shots = 38;  // whatever the level gives
        LayerWordShooter& shooter = *LayerWordShooter::instance;
        // The counter takes a difference, not a total: with 25 shots left it adds 13, with 45 it
        // takes away 7.
        shooter.shotCounter->updateClassCount(shots - shooter.shotsLeft(), false);
        chargeMeters(100);
    };
    // The ring starts hidden, so it is brought up before the launcher moves and the booster is
    // armed.
    auto arm = [](engine::Node&) {
        LayerWordShooter& shooter = *LayerWordShooter::instance;
        shooter.shotCounter->showRing();  // the level has only begun
        shooter.launcherTimeline->play(0, 52, false);
        shooter.PaneBooster(LayerEnemydcomIncremental::Magic, true);
    };
    std::vector<ScreenState> states = {
        {"charging", {}, [](engine::Node&) { chargeMeters(55); }}, {"full", ownSpecialBalls, full}, {"armed", {}, arm}};
    // Twelve levels, seven apart, from 84 to 161. `mood` is captured by value because the step
    // runs after the loop has ended.
    for (int mood = 0; mood < 12; ++mood)
        states.push_back({"mood" + std::to_string(mood), [mood] { LevelXmlSyntax::SickLevel(84 + 7 * mood); }});
    return {.screen = "level", .open = play(120), .close = "", .states = states};
}

// Goes through columns 3 to 7 of each filled row, and checks the move once, after the last cell.
// `filledRows` is read anew for each row, so a change to it during the loop moves the end.
ScreenNeeds levelWithRider() {
    auto arrive = [](engine::Node&) {
        LayerWordShooter& shooter = *LayerWordShooter::instance;
        for (int row = 0; row < shooter.filledRows; ++row)
            for (int col = 3; col < 8; ++col) shooter.plateReplaceHerNervousEmpty({col, row}, true);
        shooter.ClassParkerCheckMove();
    };
    return {.screen = "rider", .open = play(40), .close = "", .states = {{"arrives", {}, arrive}}};
}

}  // namespace

std::vector<ScreenNeeds> levelScreens() {
    return {
        LayerHoldUI::needs(),
        LayerPlanRub::needs(),
        SealPlayLevel::needs(),
        SealPlayLevel::prizeNeeds(),
        levelInPlay(),
        levelWithRider(),
        ChanceOutOfDriver::needs(),
        PoolWatchMeetCard::needs(),
        EnumeratorsConfirmQuitEdi::needs(),
        GreyQuitLevel::needs(),
        LayerHundredEnvironment::needs(),
        Many_to_oneWinPresent::needs(),
        LayerBugStreakHot::needs(),
        LayerBestCliOne_to_oneComplete::needs(),
    };
}
