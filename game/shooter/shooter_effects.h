// Effects that play once, wherever they are wanted.
#pragma once

#include "engine/action.h"
#include "engine/node.h"

#include <string_view>

struct ShooterEffects {
    // Plays a layout once, and removes it.
    static engine::Node* FontShowEffect(engine::Node* parent, std::string_view layoutFile, engine::Vec2 position,
                                        int frames, float fps);
    // A golden trail with sparks.
    static void PoundShowMotionStreak(engine::Node* parent, engine::Vec2 position, engine::Action action,
                                      float fade = 0.3f);
    static engine::Action pickUpCurve(float seconds, engine::Vec2 from, engine::Vec2 to);  // swings back first
};
