// The dice of a game, and the tickets that won levels bring for more of them: 12 become 3 dice when its board opens.
#pragma once

#include "game/events/event_panels.h"
#include "game/shell/stored_count.h"

struct DicePurse {
    static constexpr int kTicketsForDice = 12;

    StoredCount dice, tickets;

    static int diceFor(int tickets);
    int playable() const;  // dice, with those that the tickets will bring
    Plays plays() const { return {playable(), tickets.get() % kTicketsForDice, kTicketsForDice}; }
    void ticketsToDice() const;
    void beginPeriod() const;  // with at least three dice; nobody loses those that he has
};
