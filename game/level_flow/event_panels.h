// What a won level brings to the events that run: tickets, steps, stars of their own. Each event that lives on won
// levels has a row in event_panels.cpp, and a panel that shows its gain over the screen of the won level.
#pragma once

#include "engine/node.h"

#include <memory>
#include <span>
#include <string_view>
#include <vector>

struct WonEvent {
    int number;
    std::string_view name;  // of its panel, which stands there once
    int (*owned)();
    // Makes the player's what the level brought, in the frame in which it is won. False: it does not run, or has
    // enough.
    bool (*credit)();
    std::unique_ptr<engine::Node> (*panel)(int before, int after);  // empty: it has none
};

struct EventGain {
    const WonEvent* event;
    int before, after;
};

std::span<const WonEvent> wonEvents();
std::vector<EventGain> creditEvents(std::span<const WonEvent> rows);
// One panel below the other, each with a spark that flies to it.
void MillionTopEf(std::span<const EventGain> gains, engine::Node& presentation);
