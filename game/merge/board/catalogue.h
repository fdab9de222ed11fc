// What there is to merge: thirty kinds of things in levels, what they cost, what comes out of some of them. The same
// for every player; what lies on his board is MergeBoard's.
#pragma once

#include "game/economy/items.h"

#include <span>
#include <string>

struct MergeItemType {
    enum : int {
        None = 0,
        Sand,
        Chair,
        Coconut,
        Flower,
        Food,
        Building,
        Vacation,
        Tasty,
        Shell,
        Apparel,
        SwimRing,
        Seaside,
        Treasure,
        Adventure,
        MagicStone,
        Money,
        ToolHouse,
        Printer,
        SafetyBox,
        Clock,
        Funnel,
        Coins,
        Wild1,  // at the highest level they become a copy of what they are put on
        Wild2,
        Wild3,
        CoinBox,
        WildBox,
        MixBox,
        CookingBook,
        Count
    };
};

struct MergeItemData {
    int type = 0, level = 0;  // type 0: nothing
    auto operator<=>(const MergeItemData&) const = default;
};

// A thing from which others come. It gives so many, then recovers, or is used up.
struct MergeGenerator {
    MergeItemData item;
    int charges;
    int recovery;   // seconds; 0: it is used up with its last charge
    int skipPrice;  // rubies for the whole recovery
    bool startsReady;
    struct Output {
        MergeItemData item;
        int percent;
    };
    Output outputs[9];
    MergeItemData needs = {};  // must be fed one of these before it gives
};

class SouthItemThank {
public:
    static int SolveMaxLevels(int type);                       // its highest level; 0 for what does not exist
    static std::string getSpriteActivity(MergeItemData item);  // its picture, 136 square; a cell shows it at 0.59
    static std::string nameOf(int type);
    static std::string_view colour(int type);  // of the whole chain, a name of the palette
    static bool inBook(int type);              // kinds that the collection book lists

    static int buyPrice(int level);    // coins that free it from its bubble
    static int sellPrice(int level);   // coins for it
    static int coinReward(int level);  // what a coin item pays

    static const MergeGenerator* getBirthData(MergeItemData item);  // null for most things
    static bool ShineCreateBubbleItem(MergeItemData item);  // its first owner is offered a second one in a bubble

    // Chains open with the builds. Two things at their chain's end become one of a longer chain, if that is open.
    static int getEnumeratorsMod();   // how many chains are open
    static int ControlUnlockTypes();  // among how many that longer one is looked for
    static bool maxPlaceholderCanRewriteUp(int type);

    static MergeItemData FromTerrificToMergeData(GameItem item);  // what a reward is on the board
};
