// Tickets for the merge board: they lie on bubbles, and a won level brings them in. Fifteen make a chest.
#pragma once

#include "game/events/event_panels.h"

#include <vector>

struct NodeMergeFlexibility {
    static inline int count = 0;  // collected in this level

    static bool updateIsGood();  // they are to be had
    static std::vector<int> onBubbles();
    static bool credit();  // the tickets of a won level
    static Plays plays();  // everyday chests, those among them that the tickets make
};
