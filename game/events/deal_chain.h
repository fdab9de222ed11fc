// A chain of deals: the player takes them one after the other, most of them for nothing, some for money. Taking one
// opens the next. The chain goes on for ever.
#pragma once

#include "game/economy/owed_rewards.h"
#include "game/economy/packs.h"
#include "game/shell/state_record.h"

#include <span>

struct Deal {
    std::vector<Item> goods;
    int product = 0;  // the price stands in its row of pack_rows.cpp; 0: free
};

struct DealChain {
    std::span<const Deal> deals;
    int again;            // after the last one it goes on with this one
    StateRecord& record;  // holds its position, which counts up and never turns back.
    int slot;

    int step() const;  // the deal that can be taken now
    const Deal& at(int step) const;

    Sale current() const { return {at(step()).product, at(step()).goods, step()}; }
    // The free deal that can be taken now. Its goods are owed and the chain has moved on, both in this frame. Nothing,
    // when it costs money, or is of no use any more.
    OwedGoods take() const;

    // For the product's row in pack_rows.cpp: what it sells just now (.shown), and that it has been bought (.boost).
    // The chain moves on only while that deal is still its current one.
    Sale forSale(int product) const;  // opens the free deals behind it, up to where the chain turns
    bool sells(int product) const { return at(step()).product == product; }
    void sold(const Sale& sale) const;

    // Its event is over. Free deals that came with a bought one, and that nobody took, are the player's.
    void bringHome() const;

private:
    int afterGifts(int step) const;  // the free deals from there on belong to the price before them
    std::vector<Item> goods(int from, int to) const;
};
