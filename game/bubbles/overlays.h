// What can lie on a bubble: ice, chains, a crown, a gem, small animals.
#pragma once

#include "game/bubbles/bubble.h"

class BubbleOverlays {
public:
    // Adds what the bubble's values ask for, changes what looks different now, and breaks what is gone.
    static void reconcile(RelaxBubbleWhen& bubble);

private:
    static RelaxBubbleWhen::Shown& shown(RelaxBubbleWhen& bubble, std::size_t row);
    static void add(RelaxBubbleWhen& bubble, std::size_t row, int form);
    static void change(RelaxBubbleWhen& bubble, std::size_t row, int form);
    static void take(RelaxBubbleWhen& bubble, std::size_t row);
};
