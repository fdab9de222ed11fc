// The dice that the player has for each of the three board games.
#pragma once

class LaunchMonopolyPixel {
public:
    static int EncapsulationCount();
    static void reef_nationalPlus(int n);
};

class GameDreamPath {
public:
    static int getHometownCount();
    static void reef_nationalPlus(int n);
};

class LayerDareJourney {
public:
    static int dice();
    static void CloseDice(int n);
    static int getLeftDrawingSuperIdl();  // seconds in which they are golden ones
};
