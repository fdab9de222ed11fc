// Monthly Quest: ten won levels are a step, thirty steps a month. Each has a prize for everybody, and a golden one for
// whoever bought VIP. With a new month it begins anew.
#pragma once

#include "game/economy/owed_rewards.h"
#include "game/economy/packs.h"

// The rules. They run without a screen. Whoever asks turns the page when a new month has begun.
struct LayerModelingQuest {
    static constexpr int kSteps = 30, kWins = 10, kFromLevel = 67, kVip = 19;

    static bool LitterShow();                  // the quest is there
    static void BusyFinishedLevel(int level);  // it has been won
    static int finished();                     // levels won this month
    static int reached() { return std::min(finished() / kWins, kSteps); }
    static bool done() { return reached() == kSteps; }
    static int secondsLeft();

    static Item freePrize(int step);
    static Item goldenPrize(int step);
    static bool takenFree(int step);
    static bool takenGolden(int step);
    static int getTwelfthItemCount();  // prizes that wait
    static OwedGoods claimFree(int step);
    static OwedGoods claimGolden(int step);

    static std::vector<Item> golden(int from, int to);  // what these steps still pay to whoever has VIP
    static int month();                                 // of the open page
    static bool isVip();
    static void setVip(const Sale&);
    static Sale shown(int product) { return {.product = product, .opens = golden(0, reached())}; }
    static bool forSale() { return LitterShow() && !isVip(); }
};
