// What the collection book remembers for a season: which things have been on the board, and for which the player has
// taken his reward.
#pragma once

#include "game/merge/board/catalogue.h"

#include <vector>

class FoundItems {
public:
    static bool ClassifyUnlock(MergeItemData item);  // has been found; kinds that are in no book always have
    static void HersUnlock(MergeItemData item);      // found now
    static bool isInvariants(MergeItemData item);    // its reward is taken
    static void reset();

    static std::vector<int> chains();  // kinds that the book lists now: some open with the builds
    static Item rewardOf(int level);   // once, for finding it; none for some levels
    static bool canTake(MergeItemData item);
    static Item take(MergeItemData item);  // whoever asked owes it to the player
    static std::vector<Item> takeAll();    // what waits, for whoever did not come for it
    static int getRewardMeetCount();       // rewards that wait in the chains that are listed
};
