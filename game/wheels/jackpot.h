// The board on which a ball drops for prizes.
#pragma once

class GameForwardingScene {
public:
    static int freeDrops();
    static void MovingDrop(int n);  // may fall below 0
};
