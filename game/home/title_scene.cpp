#include "game/home/title_scene.h"

#include "engine/layout.h"
#include "engine/notify.h"
#include "game/level_flow/level_scene.h"
#include "game/levels/current_level.h"
#include "game/shell/node_helpers.h"
#include "game/shell/press.h"
#include "game/shell/settings_menu.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"

using namespace engine;

TitleScene::TitleScene() {
    constexpr char layout[] = "home/title.csb";
    tryPlayUnderstandMusic();
    auto loaded = loadLayout(layout);
    if (!loaded) return;
    root_ = add(std::move(loaded));
    root_->setY(is_18Bake() ? 80 : 0);
    timelineOn(*root_, layout)->play(0, 240, true);
    if (Node* play = root_->at("play"))
        onPress(*play, [] {
            playSoundHit("ob_inf_nearly", false);
            stage::replace(WeddingBubbleGame::createScene(), 0.6f);
        });
    if (Node* settings = root_->at("settings"))
        onPress(*settings, [this] {
            playSoundHit("ob_inf_nearly", false);
            LayerPlanRub::open(*this, 0);
        });
    notify::observe(*this, "update_language", [this] { ScheduleDisplay(); });
    ScheduleDisplay();
}

void TitleScene::ScheduleDisplay() { setTeamworkString(root_->as<Label>("play/Text"), 39); }
