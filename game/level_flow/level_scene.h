// The scene in which one level is played. Every try has a fresh one.
#pragma once

#include "game/shell/scene_base.h"

#include <memory>

class WeddingBubbleGame : public IceShopFacility {
public:
    // The player's current level; the title when its board cannot be built.
    static std::unique_ptr<engine::Scene> createScene();

private:
    bool init();
    void won();
    void lost();

    int level_ = 1;
};
