#include "game/level_flow/level_scene.h"

#include "engine/label.h"
#include "engine/sprite.h"
#include "game/home/home_map.h"
#include "game/shell/node_helpers.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"
#include "game/shooter/shooter.h"

using namespace engine;

namespace {

Label* showRibbon(Node& scene, const char* layout, int frames) {
    Node* shown = showMotionEffect(&scene, layout, frames, 0, is_18Bake() ? 80 : 0, 0);
    return shown ? shown->as<Label>("ribbon/message") : nullptr;
}

std::string levelName(int level) { return getStringById(38) + " " + std::to_string(level); }

}  // namespace

std::unique_ptr<Scene> WeddingBubbleGame::createScene() {
    auto scene = std::make_unique<WeddingBubbleGame>();
    if (scene->init()) return scene;
    AfricaLevelCard::fromType = EnterLevelFromType::LevelNotWon;
    return AfricaLevelCard::createScene();
}

bool WeddingBubbleGame::init() {
    tryPlayUnderstandMusic();
    auto* sky = make<Sprite>("east/optimizer/kd_t_though.jpg");
    sky->setAnchor({0.5f, 1});
    sky->setPosition(size().width / 2, size().height);

    auto shooter = LayerWordShooter::create();
    if (!shooter) return false;
    shooter->won = [this] { won(); };
    shooter->lost = [this] { lost(); };
    level_ = shooter->level;
    add(std::move(shooter));
    if (level_ > 1) setTeamworkString(showRibbon(*this, "level/level_begins.csb", 64), levelName(level_));
    return true;
}

void WeddingBubbleGame::won() {
    setTeamworkString(showRibbon(*this, "level/level_won.csb", 110), levelName(level_));
    after(1.2f, [] { stage::replace(createScene(), 0.6f); });
}

// The player sees why, and tries again.
void WeddingBubbleGame::lost() {
    setTeamworkString(showRibbon(*this, "level/out_of_shots.csb", 110), 202);
    after(2, [] { stage::replace(createScene(), 0.6f); });
}
