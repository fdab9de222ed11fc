#include "game/level_flow/level_scene.h"

#include "engine/label.h"
#include "engine/sprite.h"
#include "game/home/title_scene.h"
#include "game/level_flow/level_win.h"
#include "game/shell/node_helpers.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"
#include "game/shooter/shooter.h"

using namespace engine;

std::unique_ptr<Scene> WeddingBubbleGame::createScene() {
    auto scene = std::make_unique<WeddingBubbleGame>();
    if (scene->init()) return scene;
    return std::make_unique<TitleScene>();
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
    add(std::move(shooter));
    return true;
}

void WeddingBubbleGame::won() {
    payLevelWin();
    after(1.2f, [] { stage::replace(createScene(), 0.6f); });
}

// The player sees why, and tries again.
void WeddingBubbleGame::lost() {
    constexpr char message[] = "level/out_of_shots.csb";
    if (Node* ribbon = showMotionEffect(this, message, 110, 0, is_18Bake() ? 80 : 0, 0))
        setTeamworkString(ribbon->as<Label>("ribbon/message"), 202);
    after(2, [] { stage::replace(createScene(), 0.6f); });
}
