/*
 * Looks up rows of the pack table, and tells from them what a tap on a price buys just now and
 * whether it may be bought.
 */
#include "game/economy/packs.h"

#include "game/economy/item_owners.h"

#include <algorithm>

const Pack* packOf(int product) {
    const auto all = packs();
    auto found = std::ranges::find(all, product, &Pack::product);
    return found == all.end() ? nullptr : &*found;
}

Sale shownNow(int product) {
    const Pack* pack = packOf(product);
    if (!pack) return {product};
    // `shown` alone decides on the goods where it is set; the period is then written over whatever
    // it returned.
    Sale sale = pack->shown ? pack->shown(product) : Sale{product, pack->goods};
    if (pack->period) sale.period = pack->period();
    return sale;
}

bool areOfUse(std::span<const Item> goods) {
    return std::ranges::all_of(goods, [](const Item& good) {
        const ItemOwner* owner = ownerOf(good.item);
        return !owner || !owner->ofUse || owner->ofUse();
    });
}

bool isForSale(const Sale& sale) {
    const Pack* pack = packOf(sale.product);
    return (!pack || !pack->forSale || pack->forSale()) && areOfUse(sale.goods);
}
