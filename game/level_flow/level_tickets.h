// What a player collects in a level besides coins: tickets for the events that run, and stars. It is his when the level
// is won, and lost with it.
#pragma once

#include <span>

struct LevelTicket {
    const char* picture;
    int (*count)();  // collected in this level
    // Whoever has nothing else to lose is not asked about it.
    bool aloneWorthAsking = true;
};

std::span<const LevelTicket> levelTickets();  // each in its place, whether there are any or not
bool anythingToLose(std::span<const LevelTicket> tickets);
