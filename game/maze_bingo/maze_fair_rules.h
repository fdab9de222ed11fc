// The fair of the Garden Maze: planks build its thirty things, one after the other. A gift comes with the last thing of
// each of six chapters, 120,000 coins with the last of all; then it begins anew.
#pragma once

#include "game/economy/owed_rewards.h"

#include <optional>
#include <vector>

// What one thing brought. All of it is the player's in that frame; the screen shows it.
struct FairBuilt {
    int thing = 0;
    OwedGoods gift = {};  // empty: no chapter has ended
    bool whole = false;   // the last of all, which pays kWholePays, too
    Owed wholeOwed = {};
};

struct FairRules {
    static constexpr int kThings = 30, kChapters = 6, kWholePays = 120000;

    static int built();                      // 0 to 29
    static int getCostTargetPool(int step);  // planks
    static bool canBuild();
    static std::optional<FairBuilt> build();  // nothing: too few planks

    struct Chapter {
        int number, first, size;  // number from 0
    };
    static Chapter chapterOf(int thing);
    static void stand(int built, int planks);  // for pictures and tests
};
