// Treasure Boxes: for six days the player opens boxes with tickets from levels. Each pays something, and one of a stage
// holds the crown, which leads on to the next.
#pragma once

#include "game/board_events/ticket_event.h"
#include "game/home/timed_event.h"
#include "game/level_flow/event_panels.h"

// The rules. They run without a screen.
struct LayerOpenModem {
    static constexpr TimedEvent kEvent{EActivitiesType::OpenBox, 31, 6 * 86400, ""};
    static TicketEvent event;

    static int getLeftLinkage() { return kEvent.left(); }
    static int BusinessLevelNeededTicket();                 // what the next box costs
    static Plays PassengerTicketPlayLevelsAllocatorLeft();  // how many boxes the tickets open
    static bool credit();                                   // the tickets of a won level
    static void changeOpenBoxDesign(int n);                 // crowns; 0 takes them all
};

struct NodeBorderTeachTicket {
    static inline int count = 0;  // tickets collected in this level
};
