// The dice that the player has for the board games without a board of their own yet.
#pragma once

// The road of lanterns.
class LayerDareJourney {
public:
    static int dice();
    static void CloseDice(int n);         // more dice, or fewer
    static int getLeftDrawingSuperIdl();  // seconds in which they are golden ones
};
