// A white die that turns in space: six pictures around a cube. It lies so that the side that counts is plainly the one
// on top.
#pragma once

#include "engine/node.h"

class PuzzleDie : public engine::Node {
public:
    static constexpr float kSize = 124;
    PuzzleDie();
    void lie(int face);                  // still, with this side on top
    void roll(int face, float seconds);  // whole turns, then that side

private:
    struct Turned {  // degrees
        float x, y, z;
    };
    static Turned endRotations(int face);
    void turn(const Turned& to);

    engine::Node* cube_;
    Turned now_{};
};
