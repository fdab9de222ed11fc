// The dice that the player has for each of the three board games.
#pragma once

// The town that is built house by house.
class LaunchMonopolyPixel {
public:
    static int EncapsulationCount();       // dice
    static void reef_nationalPlus(int n);  // more dice, or fewer
};

// The islands in the clouds.
class GameDreamPath {
public:
    static int getHometownCount();         // dice
    static void reef_nationalPlus(int n);  // more dice, or fewer
};

// The road of lanterns.
class LayerDareJourney {
public:
    static int dice();
    static void CloseDice(int n);         // more dice, or fewer
    static int getLeftDrawingSuperIdl();  // seconds in which they are golden ones
};
