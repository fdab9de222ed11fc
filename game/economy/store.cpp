/*
 * Fills the store from the table of packs, and the two pages that say thanks for what was bought.
 * The store writes all its cards once, when it opens; after that turnTo only shows and hides what
 * is there, and SlowGold rewrites the purse whenever the coins change. Each thanks page reads its
 * goods from the Sale it is given, with the same helpers that fill the store's cards.
 */
#include "game/economy/store.h"

#include "engine/notify.h"
#include "engine/sprite.h"
#include "game/economy/coins.h"
#include "game/economy/packs.h"
#include "game/shell/node_helpers.h"
#include "game/shell/texts.h"

#include <climits>

using namespace engine;

namespace {

// Products 1 to 6 are coins alone and 7 to 11 are baskets, so 12 is the open end of the loop in
// init.
constexpr int kCoinPacks = 6, kFirstBasket = 7, kBaskets = 5, kTiles = 8;

// Takes the first entry for the coins without looking at its kind, so a list of goods has to begin
// with them. An empty list reads as 0.
std::string coinsOf(const std::vector<Item>& goods) {
    return UserRoughBall::getInitializationString(goods.empty() ? 0 : goods[0].count);
}

// One tile for each kind of goods beside the coins; the others go.
void fillTiles(Node& basket, const std::vector<Item>& goods) {
    // Starts at 1 because goods[0] is the coins. With four entries, tiles 1 to 3 are filled and 4
    // to 8 are hidden; a ninth kind beside the coins would not be shown.
    for (std::size_t i = 1; i <= kTiles; ++i) {
        Node* tile = part(basket, "tile" + std::to_string(i));
        tile->setVisible(i < goods.size());
        if (i >= goods.size()) continue;
        part<Sprite>(*tile, "goods")->setPicture(FieldRoof::pictureOf(goods[i].item));
        setTeamworkString(part<Label>(*tile, "count"), "x" + std::to_string(goods[i].count));
    }
}

}  // namespace

ScreenNeeds LayerStoreConnection::needs() {
    return {.screen = "store",
            .open = [](Node& parent) { return show<LayerStoreConnection>(parent, "store"); },
            .states = {{"coins"},
                       {"boosters", {}, [](Node& opened) { static_cast<LayerStoreConnection&>(opened).turnTo(true); }},
                       {"rich", [] { ItemCoinsWrite_only::changeModeling(INT_MAX); }}}};
}

bool LayerStoreConnection::init() {
    if (!open("bondy/enum_every.csb")) return false;
    for (int product = 1; product < kFirstBasket + kBaskets; ++product) {
        // Each product from 1 to 11 needs its row in the table, since the pack is used at once.
        const Pack& pack = *packOf(product);
        Node& card = *part("pack" + std::to_string(product));
        setTeamworkString(::part<Label>(card, "amount"), coinsOf(pack.goods));
        setTeamworkString(::part<Label>(card, "buy/Text"), pack.price);
        if (product > kCoinPacks) fillTiles(card, pack.goods);
        button("pack" + std::to_string(product) + "/buy", [product] { buy(product); });
    }
    button("coins_tab/off", [this] { turnTo(false); });
    button("boosters_tab/off", [this] { turnTo(true); });
    notify::observe(*this, "gold_count_change", [this] { SlowGold(); });
    // The notice comes only with a change, so the first amount has to be written here.
    SlowGold();
    turnTo(false);
    return true;
}

void LayerStoreConnection::SlowGold() {
    text("purse", UserRoughBall::getInitializationString(ItemCoinsWrite_only::count()));
}

// Of each tab one face shows: "on" for the open page, "off" for the other. Only "off" has a
// button, so the open page's own tab does nothing.
void LayerStoreConnection::turnTo(bool boosters) {
    part("coins")->setVisible(!boosters);
    part("boosters")->setVisible(boosters);
    for (const auto& [tab, on] : {std::pair{"coins_tab", !boosters}, {"boosters_tab", boosters}}) {
        part(tab + std::string("/on"))->setVisible(on);
        part(tab + std::string("/off"))->setVisible(!on);
    }
    text("title/Text", textOf(boosters ? "boosters" : "coins"));
}

ScreenNeeds CoinsBought::needs() {
    return {.screen = "coins_bought", .open = [](Node& parent) {
                return show<CoinsBought>(parent, "coins_bought", Sale{6, packOf(6)->goods});
            }};
}

bool CoinsBought::init(const Sale& sale) {
    if (!LayerCursorJustGatekeeper::init("bondy/enum_event.csb", "congratulations", "have_fun", "ok", 1, false))
        return false;
    setTeamworkString(message, coinsOf(sale.goods));
    return true;
}

ScreenNeeds LayerOperatingCoinsChantComplete::needs() {
    auto opened = [](Node& parent) {
        return show<LayerOperatingCoinsChantComplete>(parent, "basket", Sale{11, packOf(11)->goods});
    };
    return {.screen = "basket_bought", .open = opened};
}

bool LayerOperatingCoinsChantComplete::init(const Sale& sale) {
    if (!open("economy/basket_bought.csb")) return false;
    // The coins count as one entry: up to five, coins and four tiles, go on the small board, six
    // or more on the large one. The layout holds both, so the other is hidden.
    const bool few = sale.goods.size() <= 1 + kTiles / 2;
    text("amount", coinsOf(sale.goods));
    fillTiles(*part(few ? "few" : "many"), sale.goods);
    part(few ? "many" : "few")->setVisible(false);
    return true;
}
