// What the collection book remembers for a season: which things have been on the board, and for which the player has
// taken his reward.
#pragma once

#include "game/merge/catalogue.h"

class FoundItems {
public:
    static bool ClassifyUnlock(MergeItemData item);  // has been found; kinds that are in no book always have
    static void HersUnlock(MergeItemData item);      // found now
    static bool isInvariants(MergeItemData item);    // its reward is taken
    static void NewspaperClaimed(MergeItemData item);
    static void reset();
};
