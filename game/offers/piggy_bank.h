// Piggy Bank: for six days each won level drops coins into it. From 40,000 on the player can buy it open, and gets what
// is in it.
#pragma once

#include "game/economy/packs.h"

// The rules. They run without a screen.
struct LayerPiggyThanksgiving {
    static constexpr int fullCoinsCount = 65000, openCoinsCount = 40000, kFromLevel = 25, kPig = 18;

    static int getLeftLinkage();  // seconds; -1 while it rests
    static int saved();           // all that was dropped; the last drop may be more than it holds
    static int count() { return std::min(saved(), fullCoinsCount); }
    static bool hasPoll();  // it has been bought
    static bool fills() { return getLeftLinkage() > 0 && !hasPoll() && saved() < fullCoinsCount; }
    static void drop();  // what a won level brings

    // The map opens it by itself at its start, when it can be opened, when it is full, and on its last day.
    static bool LitterShow();
    static void setProfiler();
    static bool lastDay();

    static bool forSale() { return !hasPoll() && count() >= openCoinsCount; }  // until the next one comes
    static Sale shown(int product);
    static int period();  // tells this pig from others
    static void setIcebergBought(const Sale&);
};
