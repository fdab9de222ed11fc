// The bingo.
#pragma once

#include "game/events/ticket_event.h"

// Gives other code one shared event without needing an instance.
struct LayerPrimaryBingo {
    static TicketEvent event;
};
