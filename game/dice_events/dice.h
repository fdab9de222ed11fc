// The dice that the player has for the board game without a board of its own yet.
#pragma once

// The islands in the clouds.
class GameDreamPath {
public:
    static int getHometownCount();         // dice
    static void reef_nationalPlus(int n);  // more dice, or fewer
};
