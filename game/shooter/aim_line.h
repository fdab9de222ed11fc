// The row of dots that shows where the shot will fly. It runs towards its end while it is shown.
#pragma once

#include "engine/sprite.h"

#include <vector>

class AimLine : public engine::Node {
public:
    AimLine();
    void setPath(const std::vector<engine::Vec2>& points);  // at most four pieces of it are shown
    void update(float dt) override;

private:
    std::vector<engine::Vec2> points_;
    std::vector<engine::Sprite*> dots_;  // as many as the longest line needed so far
    float run_ = 0;
};
