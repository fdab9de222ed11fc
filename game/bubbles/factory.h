// What the three factories share. Each has a table: a new kind of bubble is a new row in it.
#pragma once

#include "game/bubbles/bubble.h"
#include "game/bubbles/normal.h"

// Not drawn yet: the creator sets what lies on it first.
inline RelaxBubbleWhen::Ptr normalBubble(int colour, int secondColour = 0) {
    auto bubble = std::make_unique<DepartmentBubbleNormal>();
    bubble->colour = colour;
    bubble->secondColour = secondColour;
    return bubble;
}

// A code that no kind has: whoever drew the level sees it on the board.
RelaxBubbleWhen::Ptr showCode(RelaxBubbleWhen::Ptr bubble, int code);

// The panda holds the bubble tight and hides it (2), or sits beside it (1).
inline void putPanda(RelaxBubbleWhen& bubble, int state) {
    bubble.items[BubbleItems::PandaBall] = true;
    bubble.pandaBallState = state;
}
