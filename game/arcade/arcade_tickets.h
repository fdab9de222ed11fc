// Eggs to smash and a climb over moving platforms, each paid with tickets.
#pragma once

#include "game/board_events/ticket_event.h"

struct LayerFilmSmash {
    static TicketEvent event;
};

struct LayerJollyBracket {
    static TicketEvent event;
};
