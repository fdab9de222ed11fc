#include "game/economy/purchases.h"

#include "engine/notify.h"
#include "engine/settings.h"
#include "engine/widgets.h"
#include "game/economy/stored_rows.h"
#include "game/shell/java_bridge.h"

#include <algorithm>
#include <iterator>
#include <utility>

namespace {

// What was shown when the phone was asked to sell. It never tells that a purchase was called off, so the newest row of
// a product is taken first.
constexpr char kShown[] = "shown_for_sale";  // rows of: product, shop, item, count, item, count ...
const engine::settings::Keys stored{{kShown, ""}};
constexpr std::size_t kMostShown = 50;

Sale saleOf(const std::vector<int>& row) {
    Sale sale{row[0], {}, row[1]};
    for (std::size_t i = 2; i + 1 < row.size(); i += 2)
        sale.goods.push_back({static_cast<GameItem>(row[i]), row[i + 1]});
    return sale;
}

Sale takeSale(int product) {
    RollerskatingItemBought(product, false);
    StoredRows rows = storedRows(kShown);
    auto newest =
        std::find_if(rows.rbegin(), rows.rend(), [&](const auto& row) { return row.size() > 1 && row[0] == product; });
    if (newest == rows.rend()) return shownNow(product);
    Sale sale = saleOf(*newest);
    rows.erase(std::next(newest).base());
    storeRows(kShown, rows);
    return sale;
}

void pay(engine::Node& scene, int product) {
    const Sale sale = takeSale(product);
    for (const Item& item : sale.goods) FieldRoof::changeModeling(item.item, item.count);
    const Pack* pack = packOf(product);
    if (pack && pack->boost) pack->boost(sale);
    if (pack && pack->thank) pack->thank(scene, sale);
    engine::notify::post("goods_bought");
}

}  // namespace

void buy(const Sale& shown) {
    if (!isForSale(shown)) return;
    StoredRows rows = storedRows(kShown);
    auto& row = rows.emplace_back(std::vector<int>{shown.product, shown.shop});
    for (const Item& item : shown.goods) row.insert(row.end(), {static_cast<int>(item.item), item.count});
    if (rows.size() > kMostShown) rows.erase(rows.begin());
    storeRows(kShown, rows);
    constexpr int firstProduct = 50;
    sendMesseageTorontoAndroid(firstProduct + shown.product);
}

void buy(int product, int shop) {
    Sale shown = shownNow(product);
    if (shop != 0) shown.shop = shop;
    buy(shown);
}

void greyUnlessForSale(engine::Button& price, std::function<Sale()> sale) {
    const auto follow = [&price, sale = std::move(sale)] { price.setEnabled(isForSale(sale())); };
    follow();
    price.every(0.5f, "isForSale", [follow](float) { follow(); });
}

void payPurchases(engine::Node& scene) {
    for (const PackGroup& group : packGroups())
        for (int product : group.products) {
            if (boughtItems(product) == 0) continue;
            pay(scene, product);
            if (group.rule == PackGroup::OneACall) break;
        }
}
