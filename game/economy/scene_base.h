// What both scenes of the game do, whatever the player is looking at: watched videos are announced, what was bought is
// paid out, and the pool of random numbers is kept full.
#pragma once

#include "engine/stage.h"

class IceShopFacility : public engine::Scene {
public:
    IceShopFacility();
    void update(float dt) override;
    virtual bool isLevel() const { return false; }
};

bool isLevel(const engine::Node& scene);
