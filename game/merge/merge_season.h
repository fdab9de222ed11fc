// The seasons of the merge board: 60 days and a day's rest. Each begins with a new board.
#pragma once

#include <string>

class MergeSeason {
public:
    static int getLeftLinkage();    // seconds; -1 when none runs. A new one begins when it is time and somebody asks
    static bool isOver();           // its board goes as soon as nobody looks: what comes onto it now is lost
    static std::string leftText();  // 41 days, or by the second on the last one
    static void reset();            // everything that lives for a season
    static bool LitterShow();       // enough chests have come together for the map to open the board by itself
    static void letIslesRun();      // for those who test them, or look at them
};
