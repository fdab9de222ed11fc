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
    int ahead = now;
    while (at(ahead).product != product)
        if (++ahead - now == static_cast<int>(deals.size())) return {product};
    Sale sale{product, at(ahead).goods, ahead};
    for (int behind = ahead + 1; at(behind).product == 0 && &at(behind) != &deals[again]; ++behind)
        sale.opens.insert(sale.opens.end(), at(behind).goods.begin(), at(behind).goods.end());
    sale.opens = summed(sale.opens);
    return sale;
}

void DealChain::sold(const Sale& sale) const {
    if (sale.shop == step() && at(sale.shop).product == sale.product) record.change(slot, 1);
}
