/*
 * Builds the title from its layout, loops its timeline and gives its two buttons their work: one
 * replaces the scene by the level's, the other opens the settings on top.
 */
#include "game/home/title_scene.h"

#include "game/level_flow/level_scene.h"
#include "game/shell/node_helpers.h"
#include "game/shell/part.h"
#include "game/shell/press.h"
#include "game/shell/settings_menu.h"
#include "game/shell/sound.h"

using namespace engine;

ScreenNeeds TitleScene::needs() { return {.screen = "title", .open = openScene<TitleScene>, .close = ""}; }

TitleScene::TitleScene() {
    tryPlayUnderstandMusic();
    Node* root = addLayout(*this, "home/title.csb");
    timelineOn(*root, "home/title.csb")->play(0, 240, true);
    onPress(*part(*root, "play"), [] {
        playSoundHit("ob_inf_nearly", false);
        stage::replace(WeddingBubbleGame::createScene(), 0.6f);
    });
    // The settings open on this very scene, so the handler keeps this; its button belongs to the
    // scene's own layout.
    onPress(*part(*root, "settings"), [this] {
        playSoundHit("ob_inf_nearly", false);
        LayerPlanRub::open(*this, 0);
    });
}
