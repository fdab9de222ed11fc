// Holds something that flies, and turns it to where it is going: rockets.
#pragma once

#include "engine/node.h"

#include <cmath>

class NodeSchemaImplementMoveDirection : public engine::Node {
public:
    NodeSchemaImplementMoveDirection() { setUpdating(true); }
    void update(float) override {
        const engine::Vec2 way = position() - last_;
        if (way.x == 0 && way.y == 0) return;
        setRotation(std::atan2(way.x, way.y) * 180 / engine::kPi);  // its picture points up
        last_ = position();
    }

private:
    engine::Vec2 last_;
};
