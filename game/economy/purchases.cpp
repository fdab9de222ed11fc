/*
 * Stores what a tap showed, asks the phone to sell, and later turns a reported purchase into goods
 * by means of that stored row. buy() adds the row; payPurchases() goes through the products that
 * the phone has reported, and pay() takes the newest row of one, judges by its period how it
 * counts, uses it up and hands over the goods. endSale() closes the open rows of a round that
 * ends, so that they no longer count for the next one. A second setting holds goods that are paid
 * but that the player has not been shown yet.
 */
#include "game/economy/purchases.h"

#include "engine/clock.h"
#include "engine/meant.h"
#include "engine/notify.h"
#include "engine/settings.h"
#include "engine/widgets.h"
#include "game/economy/scene_base.h"
#include "game/economy/stored_rows.h"
#include "game/economy/thanks.h"
#include "game/shell/java_bridge.h"

#include <algorithm>
#include <cstdint>
#include <iterator>
#include <utility>

namespace {

// What was shown when the phone was asked to sell. It never tells that a purchase was called off, so the newest row of
// a product is taken first. Rows of: product, which goods, item, count, item, count ... and for what belongs to a
// period: None, the period, and the goods that it opens.
constexpr char kShown[] = "shown_for_sale";
constexpr char kToThank[] = "fetched_for_player";  // one such row
const engine::settings::Keys stored{{kShown, ""}, {kToThank, ""}};
constexpr std::size_t kMostShown = 50;
constexpr int kOver = -1;  // the period of an order whose own is over

// Product 7, which 2, five of item 3, period 4 and ten of item 1 to open give 7, 2, 3, 5, None, 4,
// 1, 10. None parts the two lists, so it can't be among the goods themselves.
std::vector<int> rowOf(const Sale& sale) {
    std::vector<int> row{sale.product, sale.which};
    const auto put = [&row](const std::vector<Item>& goods) {
        for (const Item& item : goods) row.insert(row.end(), {static_cast<int>(item.item), item.count});
    };
    put(sale.goods);
    if (sale.period == 0 && sale.opens.empty()) return row;
    put({{GameItem::None, sale.period}});
    put(sale.opens);
    return row;
}

Sale saleOf(const std::vector<int>& row) {
    Sale sale{row[0], {}, row[1]};
    std::vector<Item>* goods = &sale.goods;
    // The row must hold two numbers at least; a single number left over at the end is ignored.
    for (std::size_t i = 2; i + 1 < row.size(); i += 2) {
        const Item item{static_cast<GameItem>(row[i]), row[i + 1]};
        if (item.item != GameItem::None) {
            goods->push_back(item);
            continue;
        }
        sale.period = item.count;
        goods = &sale.opens;
    }
    return sale;
}

// Never less than was shown.
void grow(std::vector<Item>& goods, const std::vector<Item>& now) {
    for (const Item& item : now) {
        // The greater count wins, the two are not added: 10 shown and 15 now give 15, 10 shown and
        // 5 now stay 10.
        const auto same = std::ranges::find(goods, item.item, &Item::item);
        if (same == goods.end())
            goods.push_back(item);
        else
            same->count = std::max(same->count, item.count);
    }
}

void grow(Sale& sale, const Sale& now) {
    grow(sale.goods, now.goods);
    grow(sale.opens, now.opens);
}

Sale shownFor(int product, const std::vector<int>* row) {
    const Sale now = shownNow(product);
    if (!row) return now;
    Sale sale = saleOf(*row);
    const Pack* pack = packOf(product);
    // Today's goods may flow in only while the period is that of the tap. Those of a later round
    // have nothing to do with this order.
    if (pack && pack->kind != Pack::Fixed && sale.period == now.period) grow(sale, now);
    return sale;
}

enum When { InTime, Late, NotYet };

When timeOf(const Pack* pack, const Sale& sale) {
    if (!pack || !pack->period) return InTime;
    const bool sells = !pack->forSale || pack->forSale();
    if (sells && sale.period == pack->period()) return InTime;
    // Only a pass with nothing reached gets beyond this line. Other orders that are not for sale
    // as they were shown are Late.
    if (pack->kind != Pack::Pass || !sale.opens.empty()) return Late;
    const bool opens = sells || (pack->forNext && pack->forNext());
    return opens ? InTime : NotYet;  // nothing was reached there: it is as good for another time
}

// False: it waits for a time in which it is worth something.
bool pay(engine::Node& scene, int product) {
    StoredRows rows = storedRows(kShown);
    const auto newest =
        std::find_if(rows.rbegin(), rows.rend(), [&](const auto& row) { return row.size() > 1 && row[0] == product; });
    const Pack* pack = packOf(product);
    Purchase bought{shownFor(product, newest == rows.rend() ? nullptr : &*newest)};
    Sale& sale = bought.sale;
    const When when = timeOf(pack, sale);
    // Leaves before the row is touched or anything is handed over, so that a later call can try
    // the same order again.
    if (when == NotYet) return false;
    RollerskatingItemBought(product, false);
    bought.order = thanks::orderOf(product);
    if (newest != rows.rend()) {
        // A reverse iterator's base() is one place behind its element, hence the step before it.
        // `newest` is void afterwards; the sale has been copied out of the row by then.
        rows.erase(std::next(newest).base());
        storeRows(kShown, rows);
    }
    const bool withAll = when == Late && !sale.opens.empty();
    if (withAll) {
        sale.goods.insert(sale.goods.end(), sale.opens.begin(), sale.opens.end());
        sale.goods = summed(sale.goods);
    }
    // Together with what they would have opened, goods are booked at once, even where the pack's
    // own would fly: thankLate() shows them then, not the pack's page.
    if (pack && pack->flies && !withAll)
        bought.owed = owe(sale.goods);
    else
        for (const Item& item : sale.goods) FieldRoof::changeModeling(item.item, item.count);
    if (pack && pack->boost && (when == InTime || pack->kind == Pack::Pass)) bought.next = pack->boost(sale);
    if (withAll)
        thankLate(scene, bought);
    else if (pack && pack->thank)
        pack->thank(scene, bought);
    if (isLevel(scene)) bought.owed.pay();  // its page waits for the map, but the boosters are wanted now
    engine::notify::post("goods_bought");
    return true;
}

// The second half of a double tap orders nothing.
bool rests(int product) {
    constexpr int second = 1000;
    static int last = 0;
    static std::int64_t at = 0;
    const std::int64_t now = engine::clock::milliseconds(), since = now - at;
    // A refused tap does not move `at`, so taps at 0, 400 and 1100 ms order twice. If the clock
    // goes back, the difference is negative and nothing is blocked.
    if (product == last && since >= 0 && since < second) return true;
    last = product;
    at = now;
    return false;
}

}  // namespace

void buy(const Sale& shown) {
    // rests() stands last because it notes the tap: a price that is not for sale must not use up
    // the second.
    if (!engine::touch::isMeant() || !isForSale(shown) || rests(shown.product)) return;
    thanks::ordered(shown.product);
    StoredRows rows = storedRows(kShown);
    rows.push_back(rowOf(shown));
    // The 51st row pushes out the oldest. A purchase that finds no row is paid with what
    // shownNow() tells at that time.
    if (rows.size() > kMostShown) rows.erase(rows.begin());
    storeRows(kShown, rows);
    constexpr int firstProduct = 50;
    sendMesseageTorontoAndroid(firstProduct + shown.product);
}

void endSale(const Sale& last, bool bought) {
    StoredRows rows = storedRows(kShown);
    for (auto& row : rows) {
        if (row.size() < 2 || row[0] != last.product) continue;
        Sale order = saleOf(row);
        // Closed by an earlier end already: `last` tells of a later round, and must not add to it.
        if (order.period == kOver) continue;
        grow(order, last);
        order.period = kOver;
        row = rowOf(order);
    }
    storeRows(kShown, rows);
    if (bought) comeHome(oweGoods(last.opens));
}

void comeHome(const OwedGoods& late) {
    if (!late) return;
    late.owed.pay();
    std::vector<Item> all = notThankedFor();
    all.insert(all.end(), late.goods.begin(), late.goods.end());
    // One row holds all that is still to be shown, with equal items summed. Its product 0 is never
    // read, only its goods.
    storeRows(kToThank, {rowOf({0, summed(all)})});
}

std::vector<Item> notThankedFor() {
    const StoredRows rows = storedRows(kToThank);
    return rows.empty() ? std::vector<Item>{} : saleOf(rows[0]).goods;
}

void thanked() { storeRows(kToThank, {}); }

void buy(int product) { buy(shownNow(product)); }

void greyUnlessForSale(engine::Button& price, std::function<Sale()> sale) {
    // Asks `sale` anew each time, so the price also follows goods and periods that change while it
    // is on the screen.
    const auto follow = [&price, sale = std::move(sale)] { price.setEnabled(isForSale(sale())); };
    follow();
    price.every(0.5f, "isForSale", [follow](float) { follow(); });
}

void payPurchases(engine::Node& scene) {
    for (const PackGroup& group : packGroups())
        for (int product : group.products) {
            // An order that pay() puts off does not count as the one of this call: the next
            // product of the group gets its turn.
            if (boughtItems(product) == 0 || !pay(scene, product)) continue;
            if (group.rule == PackGroup::OneACall) break;
        }
}
