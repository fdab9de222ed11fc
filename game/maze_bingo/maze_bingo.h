// The maze and the bingo.
#pragma once

#include "game/events/ticket_event.h"

// The maze.
struct LayerHotelMaze {
    static TicketEvent event;
    static void changeGrantBackupLifeCount(int n) { event.add(22, n); }        // moves
    static void changePandaDifferenceBeeperCount(int n) { event.add(23, n); }  // pumpkins
    static void changeDefaultPrimitiveCandyCount(int n) { event.add(26, n); }  // building material
};

// The bingo.
struct LayerPrimaryBingo {
    static TicketEvent event;
};
