// How things fly: over the merge board and the farm, and on the screens of events, where tickets, balls and finds are
// tossed. What flies is the player's already, or owed: a flight only shows it.
#pragma once

#include "engine/action.h"

#include <string_view>

struct Flight {
    enum Way { Curve, Straight, Jump };

    engine::Vec2 from = {}, to = {};
    float wait = 0, seconds = 0.5f;
    Way way = Curve;
    float height = 100;  // of a jump
    struct {
        float first, last;
        float settles = 0;  // after landing, seconds to get to its own size
        float own = 1;
    } scale{1, 1};
    std::string_view sound = {};
};

// Unseen while it waits. What comes after it can stand behind it in a sequence.
engine::Action flying(const Flight& flight);

// For what flies above all screens: when the next one opens, it goes out of sight, and lands there.
void hideBelowTheNext(engine::Node& flies);

// From where it is, in an arc.
struct Toss {
    engine::Vec2 to = {};
    float seconds = 0.5f, height = 90;
    float turn = 0;  // degrees
    float size = 0;  // at its end; 0: as it is
    engine::Ease way = engine::Ease::SineInOut, grows = engine::Ease::Linear;
};
engine::Action tossed(const Toss& toss);
