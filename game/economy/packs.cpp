#include "game/economy/packs.h"

#include <algorithm>

const Pack* packOf(int product) {
    const auto all = packs();
    auto found = std::ranges::find(all, product, &Pack::product);
    return found == all.end() ? nullptr : &*found;
}

Sale shownNow(int product) {
    const Pack* pack = packOf(product);
    if (!pack) return {product};
    Sale sale = pack->shown ? pack->shown(product) : Sale{product, pack->goods};
    if (pack->period) sale.period = pack->period();
    return sale;
}
