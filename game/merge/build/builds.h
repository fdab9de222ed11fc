// What merged things are for: five places by the sea that grow piece by piece, one after the other. Each part costs the
// player one thing that he has made.
#pragma once

#include "game/merge/board/catalogue.h"

#include <vector>

class MergeBuilds {
public:
    static constexpr int kCount = 5;

    static int index();                                         // the one under construction
    static const std::vector<MergeItemData>& parts(int build);  // what each of them costs
    static int rewardCoins(int build);
    static bool isFinished(int build, MergeItemData part);
    static int getFinishPractice(int build);  // parts that stand
    static bool complete(int build);

    // For whichever set is played: these builds, or the isles.
    static bool IfItemCanBuild(MergeItemData item);     // a part that is still missing costs this
    static std::vector<MergeItemData> finishedItems();  // which the player has, and could place now
    static bool place(MergeItemData item);              // takes it for its part; false: it is not wanted, or not there

    static bool rewardWaits();  // all parts stand
    static int collect();       // the coins, which whoever asked owes to the player; the next one begins
    static void reset();        // a new season
};
