// Pictures shown one after the other, as in a flick book. The pictures of one animation are numbered: "wing1.png",
// "wing2.png" and so on.
#pragma once

#include "engine/sprite.h"

#include <string_view>

// Add a picture to the parent, with the given point of it, or its middle, at the position.
engine::Sprite* addFrameChildByPoint(engine::Node* parent, std::string_view picture, engine::Vec2 position,
                                     engine::Vec2 anchor);
engine::Sprite* addChildByCenterPoint(engine::Node* parent, std::string_view picture, engine::Vec2 position);

// Keep an animation under a name: `count` pictures from the one after `start` on, starting over after the last; or from
// the last to the first.
void addAnimation(std::string_view prefix, int count, float secondsEach, std::string_view name, int start = 0);
void addReverseDirty(std::string_view prefix, int count, float secondsEach, std::string_view name);
// Runs on a Sprite. An unknown name does nothing.
engine::Action playAnimation(std::string_view name);
