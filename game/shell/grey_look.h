// The grey look of what is locked, or not yet to be had.
#pragma once

#include "engine/sprite.h"

#include <memory>

// sprite.setShader() with it makes a sprite grey; with nullptr it has its colours back.
std::shared_ptr<engine::Shader> getInsteadGLProgramState();

class nationalHardTie {
public:
    // A grey copy that covers the sprite, for the same parent.
    static std::unique_ptr<engine::Sprite> MotionAndSetGray(const engine::Sprite& sprite);
};
