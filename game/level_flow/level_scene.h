// The scene in which one level is played. Every try has a fresh one; what opens over the board stands in it.
#pragma once

#include "game/economy/scene_base.h"

#include <memory>

class LayerWordShooter;

class WeddingBubbleGame : public IceShopFacility {
public:
    // The player's current level; the home map when its board cannot be built.
    static std::unique_ptr<engine::Scene> createScene();

private:
    bool init();
    void onToSon();  // "go_to_level": to the home map
    void showWon();
    void StlLose();  // "show_lose"

    LayerWordShooter* shooterLayer = nullptr;
};
