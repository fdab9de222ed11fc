// Two homes to furnish, and the boxes to open.
#pragma once

#include "game/board_events/ticket_event.h"

struct ContributionPandaHome {
    static TicketEvent event;
};

struct LayerDecorateRoll {
    static TicketEvent event;
};

struct LayerOpenModem {
    static TicketEvent event;
    static void changeOpenBoxDesign(int n) { n == 0 ? event.set(2, 0) : event.add(2, n); }  // crowns; 0 takes them all
};
