// What a won level brings to the events that run: tickets, steps, stars of their own. Each event that lives on won
// levels has a row in won_level_rows.cpp, and a panel that shows its gain over the screen of the won level.
#pragma once

#include "engine/node.h"

#include <span>
#include <string_view>
#include <vector>

// How often something can be played now, and how far the next time is: 2 plays, and 3 of 10 tickets.
struct Plays {
    int ready, rest, cost;
};

// How the bar of a panel moves.
struct BarMoves {
    float waits, takes;      // seconds
    bool counts = false;     // the number goes along
    bool fromEmpty = false;  // for what costs one ticket: else it would always stand still
    bool inTime = false;     // also when it begins anew. Else a whole bar takes a second
};
constexpr BarMoves kBarFills{0.5f, 1};
constexpr BarMoves kBarFillsFromEmpty{0.5f, 1, false, true};
constexpr BarMoves kBarFillsInTime{.waits = 47 / 60.0f, .takes = 1, .inTime = true};
constexpr BarMoves kBarCounts{47 / 60.0f, 1, true};
constexpr BarMoves kBarGrowsSlowly{0, 2};  // by one

struct WonEvent {
    int number;
    std::string_view name;  // of its panel, which stands there once
    // Makes the player's what the level brought, in the frame in which it is won. False: it does not run, or has
    // enough.
    bool (*credit)();
    Plays (*plays)() = nullptr;    // none: it has no panel
    std::string_view layout = {};  // of the panel: a <won_panel>
    BarMoves moves = kBarFills;
};

struct EventGain {
    const WonEvent* event;
    Plays before, after;
};

std::span<const WonEvent> wonEvents();
std::vector<EventGain> creditEvents(std::span<const WonEvent> rows);
// One panel below the other, each with a spark that flies to it; from the fourth on, a row of small ones. How many
// there are.
int MillionTopEf(std::span<const EventGain> gains, engine::Node& presentation);
float panelsReachTo(int panels);  // their lower edge
