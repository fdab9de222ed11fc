// The ruby market of Merge Isles: eight things for coins, rubies or nothing, new ones every few hours.
#pragma once

#include "game/merge/board/catalogue.h"

#include <vector>

class RubyMarket {
public:
    enum Currency { Free, Coins, Rubies };
    struct Offer {
        MergeItemData thing;
        int stock, percent;
        Currency currency;
        int fullPrice;

        int price() const;
        bool same(const Offer& other) const;  // but for the stock
    };
    enum Outcome { Bought, Gone, TooFewCoins, TooFewRubies };
    static constexpr int kRenewPrice = 20;

    static std::vector<Offer> offers();
    static int left();  // seconds until there are new ones
    // What was shown to the player, who may tap just when others come: then it is gone, and costs nothing.
    static Outcome buy(int n, const Offer& shown);
    static bool renew();  // now, for rubies; false without them

private:
    static void drawOffers();
};
