// Tickets that a player collects in a level for what feeds on them: events, the merge board, the farm. They lie on
// bubbles and fly to their counter beside the shooter. They are his when the level is won, and lost with it.
// A feature adds its row in level_ticket_rows.cpp; docs/home.md tells the rest.
#pragma once

#include <span>
#include <vector>

struct LevelTicket {
    int place;                        // in the column of counters, and in the list of what would be lost
    const char* picture;              // on a bubble, in flight, in both lists
    bool (*runs)();                   // asked when the level begins
    std::vector<int> (*onBubbles)();  // one number for each bubble that shall carry some
    int* count;                       // collected in this level
};

std::span<const LevelTicket> levelTickets();  // in the order in which they take their bubbles
std::vector<const LevelTicket*> byPlace(std::span<const LevelTicket> tickets);
// The same draw for each of so many bubbles.
std::vector<int> onEach(int bubbles, int (*draw)());

// What a player would lose with the level.
struct LevelLoss {
    int place;
    const char* picture;
    int count;
    bool aloneWorthAsking = true;  // whoever has nothing else to lose is not asked about it
};

std::vector<LevelLoss> lostWithLevel(std::span<const LevelTicket> tickets);  // in their places; the star among them
bool anythingToLose(std::span<const LevelLoss> losses);
