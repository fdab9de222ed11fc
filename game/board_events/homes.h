// Two homes to furnish, and the boxes to open.
#pragma once

#include "game/board_events/ticket_event.h"

// The panda's house and garden.
struct ContributionPandaHome {
    static TicketEvent event;
};

// Living room and dining room.
struct LayerDecorateRoll {
    static TicketEvent event;
};

// The boxes.
struct LayerOpenModem {
    static TicketEvent event;
    static void changeOpenBoxDesign(int n) { n == 0 ? event.set(2, 0) : event.add(2, n); }  // crowns; 0 takes them all
};
