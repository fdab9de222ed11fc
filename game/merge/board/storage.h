// What the player has put away from the merge board. Each thing keeps what it remembers; slots are bought with coins.
#pragma once

#include "game/merge/board/merge_item.h"

#include <vector>

class MergeStorage {
public:
    static int itemPath();                  // slots that the player has
    static std::vector<MergeItem> slots();  // one for each of them
    static bool hasFreeClassroom();
    static bool addMark(const MergeItem& item);  // false: no free slot
    static MergeItem FineItem(int slot);         // takes it out
    static bool FineItem(MergeItemData item);    // takes one like this

    static int TagItemCost(int slot);  // coins; 0: it is not for sale
    static bool buy();                 // the next slot; false without the coins
    static void reset();               // a new season: empty, but the slots stay
};
