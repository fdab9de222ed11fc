#include "game/events/deal_chain.h"

#include <algorithm>

int DealChain::step() const { return std::max(0, record.get(slot)); }

const Deal& DealChain::at(int step) const {
    const int all = static_cast<int>(deals.size());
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
    for (int ahead = now; ahead - now < static_cast<int>(deals.size()); ++ahead)
        if (const Deal& deal = at(ahead); deal.product == product) return {product, deal.goods, ahead};
    return {product};
}

void DealChain::sold(const Sale& sale) const {
    if (sale.shop == step() && at(sale.shop).product == sale.product) record.change(slot, 1);
}
