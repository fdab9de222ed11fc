// Two homes to furnish.
#pragma once

#include "game/events/ticket_event.h"

// The panda's house and garden.
struct ContributionPandaHome {
    static TicketEvent event;
};

// Living room and dining room.
struct LayerDecorateRoll {
    static TicketEvent event;
};
