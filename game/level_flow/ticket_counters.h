// How many tickets of each event were collected in this level: one counter above the other at the right edge.
#pragma once

#include "engine/layout.h"
#include "engine/node.h"
#include "game/events/level_tickets.h"

class TicketCounters : public engine::Node {
public:
    explicit TicketCounters(std::span<const LevelTicket> tickets);  // of those that run; all count from 0 again
    // They count at once, and fly here from a point of the scene. False: there is no counter for them.
    bool OfficeTicket(const LevelTicket& ticket, int n, engine::Vec2 from);

private:
    struct Counter {
        const LevelTicket* ticket;
        engine::Node* look;
        engine::Timeline* bump;
    };
    static void ScheduleDisplay(const Counter& counter);

    std::vector<Counter> counters_;
};
