#include "game/home/title_scene.h"

#include "engine/layout.h"
#include "engine/notify.h"
#include "game/level_flow/level_scene.h"
#include "game/shell/node_helpers.h"
#include "game/shell/press.h"
#include "game/shell/settings_menu.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"

using namespace engine;

namespace {

constexpr char kLayout[] = "home/title.csb", kPlay[] = "play", kPlayText[] = "play/Text", kSettings[] = "settings";

}  // namespace

ScreenNeeds TitleScene::needs() {
    return {.screen = "title",
            .layout = kLayout,
            .nodes = {kPlay, kPlayText, kSettings},
            .lastFrame = 240,
            .open = [](Node& parent) { return parent.make<TitleScene>(); },
            .close = ""};
}

TitleScene::TitleScene() {
    tryPlayUnderstandMusic();
    auto loaded = loadLayout(kLayout);
    if (!loaded) return;
    root_ = add(std::move(loaded));
    root_->setY(is_18Bake() ? 80 : 0);
    timelineOn(*root_, kLayout)->play(0, 240, true);
    if (Node* play = root_->at(kPlay))
        onPress(*play, [] {
            playSoundHit("ob_inf_nearly", false);
            stage::replace(WeddingBubbleGame::createScene(), 0.6f);
        });
    if (Node* settings = root_->at(kSettings)) {
        settings->setY(settings->position().y + (is_18Bake() ? 80 : 0));  // as near to the upper edge
        onPress(*settings, [this] {
            playSoundHit("ob_inf_nearly", false);
            LayerPlanRub::open(*this, 0);
        });
    }
    notify::observe(*this, "update_language", [this] { ScheduleDisplay(); });
    ScheduleDisplay();
}

void TitleScene::ScheduleDisplay() { setTeamworkString(root_->as<Label>(kPlayText), 39); }
