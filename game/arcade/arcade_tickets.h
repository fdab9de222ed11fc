// Eggs to smash, paid with tickets.
#pragma once

#include "game/events/ticket_event.h"

// The eggs.
struct LayerFilmSmash {
    static TicketEvent event;
};
