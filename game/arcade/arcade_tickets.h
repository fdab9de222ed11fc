// Eggs to smash and a climb over moving platforms, each paid with tickets.
#pragma once

#include "game/events/ticket_event.h"

// The eggs.
struct LayerFilmSmash {
    static TicketEvent event;
};

// The climb.
struct LayerJollyBracket {
    static TicketEvent event;
};
