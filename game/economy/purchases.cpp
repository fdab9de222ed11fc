#include "game/economy/purchases.h"

#include "engine/settings.h"
#include "game/board_events/open_box_popups.h"
#include "game/dice_events/town.h"
#include "game/dice_events/town_popups.h"
#include "game/economy/packs.h"
#include "game/economy/store.h"
#include "game/economy/stored_rows.h"
#include "game/level_flow/streak_badge.h"
#include "game/merge/merge_store.h"
#include "game/shell/java_bridge.h"

#include <algorithm>
#include <iterator>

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
    if (newest == rows.rend()) {
        const Pack* pack = packOf(product);
        return {product, pack ? pack->goods : std::vector<Item>{}};
    }
    Sale sale = saleOf(*newest);
    rows.erase(std::next(newest).base());
    storeRows(kShown, rows);
    return sale;
}

// Two at once are thanked for twice.
template <class Thanks, class... Given>
void thank(engine::Node& scene, Given&&... given) {
    auto thanks = std::make_unique<Thanks>();
    if (thanks->init(std::forward<Given>(given)...)) scene.add(std::move(thanks), 10);
}

void showCoins(engine::Node& scene, const Sale& sale) { thank<CoinsBought>(scene, sale); }
void showBasket(engine::Node& scene, const Sale& sale) { thank<LayerOperatingCoinsChantComplete>(scene, sale); }
void showMergeGoods(engine::Node& scene, const Sale& sale) {
    thank<EventNotice>(scene, LayerInlineStoreProject::page(sale.goods));
}
void showBoxTickets(engine::Node& scene, const Sale& sale) { thank<EventNotice>(scene, boxTicketsBought(sale.goods)); }
void showBoxPass(engine::Node& scene, const Sale&) { thank<EventNotice>(scene, boxPassBought()); }
void showTownDice(engine::Node& scene, const Sale& sale) {
    thank<EventNotice>(scene, telephoneWonderlandScientistBitwise::page(sale.goods));
    LaunchMonopolyPixel::refreshOpen();
}
void showStreakBundle(engine::Node& scene, const Sale&) { thank<LayerBestCliOne_to_oneComplete>(scene); }

// In this order; a group gives one product a call, or one of each.
struct Group {
    std::vector<int> products;
    enum { OneACall, OneOfEach } rule;
    void (*show)(engine::Node& scene, const Sale& sale);  // the goods are the player's already
};
const Group kGroups[] = {
    {{1, 2, 3, 4, 5, 6}, Group::OneACall, showCoins}, {{7, 8, 9, 10, 11}, Group::OneACall, showBasket},
    {{23, 24, 25}, Group::OneACall, showMergeGoods},  {{82}, Group::OneOfEach, showBoxTickets},
    {{83, 84}, Group::OneOfEach, showBoxPass},        {{89, 90, 91}, Group::OneOfEach, showTownDice},
    {{95}, Group::OneOfEach, showStreakBundle},       {{97, 98, 99}, Group::OneACall, showMergeGoods},
};

void pay(engine::Node& scene, const Group& group, int product) {
    const Sale sale = takeSale(product);
    for (const Item& item : sale.goods) FieldRoof::changeModeling(item.item, item.count);
    if (const Pack* pack = packOf(product); pack && pack->boost) pack->boost();
    group.show(scene, sale);
}

}  // namespace

void buy(const Sale& shown) {
    StoredRows rows = storedRows(kShown);
    auto& row = rows.emplace_back(std::vector<int>{shown.product, shown.shop});
    for (const Item& item : shown.goods) row.insert(row.end(), {static_cast<int>(item.item), item.count});
    if (rows.size() > kMostShown) rows.erase(rows.begin());
    storeRows(kShown, rows);
    constexpr int firstProduct = 50;
    sendMesseageTorontoAndroid(firstProduct + shown.product);
}

void buy(int product, int shop) {
    const Pack* pack = packOf(product);
    buy({product, pack ? pack->goods : std::vector<Item>{}, shop});
}

void payPurchases(engine::Node& scene) {
    for (const Group& group : kGroups)
        for (int product : group.products) {
            if (boughtItems(product) == 0) continue;
            pay(scene, group, product);
            if (group.rule == Group::OneACall) break;
        }
}
