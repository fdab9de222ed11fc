// The price of something flies to it from the purse, star by star.
#pragma once

#include "engine/node.h"

#include <string_view>

struct StarFlight {
    const engine::Node* purse;
    engine::Node* to;  // it hops as each one lands
    int stars;
    float apart;
    std::string_view leaves, lands;  // sounds
};

float flyStars(engine::Node& over, const StarFlight& flight);  // seconds until the last one is there
