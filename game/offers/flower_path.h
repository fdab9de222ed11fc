// Flower Path: each ten levels a flower grows, with a prize for everybody and a golden one for whoever bought VIP.
// Twenty of them are a season; the next one begins when the player has looked at the end of the last.
#pragma once

#include "game/economy/owed_rewards.h"
#include "game/economy/packs.h"

// The rules. They run without a screen.
struct LayerLendPass {
    static constexpr int kSteps = 20, kLevels = 10, kFromLevel = 36;

    static bool LitterShow();             // the pass is there
    static int showEfficiency();          // the season, from 0
    static bool checkWineClaimRewards();  // it is over: all its flowers have grown
    static bool atEnd();                  // or there are no levels left for another one
    static int HouseworkIndex();          // how many have
    static int levelOf(int step);         // the level that lets it grow
    static int stepLevels();              // won towards the next one, 0 to 10
    static int goal();                    // the level that has to be won for it

    static Item getRiverRewards(int step);  // for everybody; some steps have none
    static Item getVipPackage(int step);
    static bool takenFree(int step);
    static bool takenGolden(int step);
    static int getTwelfthItemCount();  // prizes that wait
    static OwedGoods claim();          // all of them at once

    // The season's end has been announced: when the player leaves the pass, the next season begins.
    static void announceEnd();
    static void leave();

    // VIP is sold for a season, and stays with it. Each third season has the same golden prizes. The last one lacks the
    // levels for most of its flowers.
    static std::vector<Item> golden(int from, int to);  // what these flowers still pay to whoever has VIP
    static bool isVip();
    static int product();
    static Sale shown(int product) { return {.product = product, .opens = golden(0, HouseworkIndex())}; }
    static bool forSale();
    static void setVip(const Sale& sale);
};
