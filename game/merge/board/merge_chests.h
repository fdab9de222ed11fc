// Chests for the merge board, of four kinds: everyday, large, larger, and the one with generators. Fifteen of the
// tickets that lie on bubbles make an everyday one.
#pragma once

#include "game/merge/board/merge_board.h"

class ItemBlueIntegrity {
public:
    static constexpr int kKinds = 4, kTicketsForOne = 15;

    static int count(int kind);
    static void changeModeling(int n, int kind);  // more of them, or fewer

    // Takes what is in it to the board and is gone. Nothing when there is none, or no room. Who shows it calls
    // changed() when the player may see that there is one less.
    static std::vector<MergeCell> open(int kind);
    static bool hasRoom(int kind);
    static void changed();

    static int ticket();
    static void changeMany_to_one(int n);
    static int exchange();  // tickets for everyday chests: how many

    // Won while nobody was at the board; they come when it is opened next.
    static std::array<int, 3> waiting();
    static void bringWaiting();

    static bool freeOne();  // the player has none and can get one for a video
    static void reset();    // a new season: there are at least two; only those with generators go
};
