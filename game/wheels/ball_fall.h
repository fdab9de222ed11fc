// How the ball falls through the tower of the Lucky Drop: all of it, computed at the moment in which it is let go.
// Cross and box turn by one clock, which the fall and the screen both ask.
#pragma once

#include "engine/geometry.h"

#include <vector>

struct Fall {
    struct Hit {
        int pin;     // 0 to 41, which lights up; -1: cross, box or wall
        float when;  // seconds
    };
    std::vector<engine::Vec2> way;  // 60 a second, until `settles` after the result
    std::vector<Hit> hits;          // what it touched
    int slot = -1;                  // 0 to 8, from left to right
    float landed = 0;               // seconds

    static constexpr int kMiddleSlot = 4, kPins = 42;
    static constexpr float settles = 1.6f;
    static constexpr engine::Vec2 start{360, 1001}, cross{360, 940}, box{360, 880};
    static engine::Vec2 pin(int index);

    // Degrees, clockwise, at a moment of the clock. All comes back after 56 s.
    static float crossTurn(double moment);
    static float boxTurn(double moment);
    static constexpr int kRepeats = 56;

    static Fall from(double moment);
};
