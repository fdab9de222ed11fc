// The merge board's small counters and flags, and the items that wait to be put on it.
#pragma once

#include "game/economy/items.h"
#include "game/shell/state_record.h"

#include <vector>

enum class EMergeConfig { RubyCount = 50, Count = 125 };

struct MergeItemData {
    int type = 0, level = 0;  // type 0: nothing
    bool operator==(const MergeItemData&) const = default;
};

class MergeMethodCasting {
public:
    static int get(EMergeConfig slot) { return record().get(static_cast<int>(slot)); }

    // Rubies
    static int RiverCount() { return get(EMergeConfig::RubyCount); }
    static void rubyPackageChange(int n);  // below 0 takes

    static std::vector<MergeItemData> plateAddItems();       // waiting for the board
    static void plateComputerItemsAdd(int type, int level);  // one more
    static void plateAddItemsPublic();                       // the board has taken them

private:
    static StateRecord& record();
};

class SouthItemThank {
public:
    static MergeItemData FromTerrificToMergeData(GameItem item);  // what a reward is on the board
};
