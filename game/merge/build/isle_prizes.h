// What building on the isles brings besides: the Pearl Road, and prizes for paper planes.
#pragma once

#include "game/economy/owed_rewards.h"
#include "game/economy/packs.h"

#include <span>
#include <vector>

// 25 steps up from the sea, by the pearls that all buildings brought. The golden side has to be bought; then it pays
// for the steps behind, too.
class PearlRoad {
public:
    struct Step {
        int pearls;
        Item free, golden;  // free: none on some steps
    };

    static std::span<const Step> steps();
    static constexpr int kProduct = 96;  // the golden side, for a season
    static bool golden();
    static void buyGolden();
    static Sale shown(int product);  // opens the steps behind
    static int period();             // the season

    static int reached();
    static int taken();  // the free prizes of so many steps; goldenTaken(): the golden ones
    static int goldenTaken();
    static std::vector<Item> waiting();  // prizes that can be taken now
    static OwedGoods takeAll();
};

// One prize after the other, by all paper planes of the season. They never end.
class PaperPlanes {
public:
    struct Prize {
        int planes;
        Item item;
    };

    static int taken();
    static Prize prize(int n);
    static bool canTake();  // the next one
    static Owed take();
};
