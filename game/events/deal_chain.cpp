/*
 * Reads a position in an endless chain of deals from one counter in the record. Taking, selling
 * and bringing home only move that counter on; at() folds it back into the list.
 */
#include "game/events/deal_chain.h"

#include "game/economy/purchases.h"

#include <algorithm>

int DealChain::step() const { return std::max(0, record.get(slot)); }

const Deal& DealChain::at(int step) const {
    const int all = static_cast<int>(deals.size());
    // With five deals and again at 2, step 7 gives deal 4 and step 8 gives deal 2. again must be
    // less than the number of deals.
    return deals[step < all ? step : again + (step - all) % (all - again)];
}

OwedGoods DealChain::take() const {
    const Deal& deal = at(step());
    if (deal.product != 0 || !areOfUse(deal.goods)) return {};
    OwedGoods taken = oweGoods(deal.goods);
    record.change(slot, 1);
    return taken;
}

Sale DealChain::forSale(int product) const {
    const int now = step();
    int ahead = now;
    while (at(ahead).product != product)
        if (++ahead - now == static_cast<int>(deals.size())) return {product};
    return {product, at(ahead).goods, ahead, goods(ahead + 1, afterGifts(ahead + 1))};
}

void DealChain::sold(const Sale& sale) const {
    // A sale whose step has passed moves nothing, so the same sale cannot count twice.
    if (sale.which == step() && at(sale.which).product == sale.product) record.change(slot, 1);
}

void DealChain::bringHome() const {
    const int now = step(), next = afterGifts(now);
    if (next == now) return;
    int bought = now - 1;
    while (bought >= 0 && at(bought).product == 0) --bought;
    if (bought < 0 || afterGifts(bought + 1) != next) return;  // those that are next come with nothing
    record.change(slot, next - now);
    comeHome(oweGoods(goods(now, next)));
}

// Stops at the next price or where the chain turns, which also ends the walk when all deals are
// free.
int DealChain::afterGifts(int step) const {
    while (at(step).product == 0 && &at(step) != &deals[again]) ++step;
    return step;
}

std::vector<Item> DealChain::goods(int from, int to) const {
    std::vector<Item> all;
    for (; from < to; ++from) all.insert(all.end(), at(from).goods.begin(), at(from).goods.end());
    return summed(all);
}
