#pragma once

#include "game/shooter/aim_line.h"
#include "game/shooter/shooter.h"

// What is shown while the player aims.
struct LayerWordShooter::AimPictures {
    engine::Node* root = nullptr;
    AimLine* line = nullptr;
    engine::Sprite* landingGhost = nullptr;  // where the shot will sit
    engine::Sprite* ghostBubble = nullptr;   // its colour, in the ghost
};
