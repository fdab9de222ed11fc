/*
 * Sells eight things at a time and keeps each as six numbers in the merge config. offers() goes
 * through left() first, so merely looking at the market renews it when its time is over. buy()
 * compares what the player saw with what is there now, takes the payment, and only then lowers the
 * stock and hands over the thing.
 */
#include "game/merge/trade/ruby_market.h"

#include "engine/chance.h"
#include "game/economy/coins.h"
#include "game/merge/merge_config.h"
#include "game/shell/values.h"

using namespace engine;

namespace {

// kLongest is the most that untilNext can give: 5 * 3600 + 3660 = 21660.
constexpr int kOffers = 8, kNumbers = 6, kLongest = 21660;
constexpr MergeItemData kCoinBox{MergeItemType::CoinBox, 1}, kWildBox{MergeItemType::WildBox, 1};

// Offer 4, number 2 lies at 1 + 24 + 2 = 27. The numbers have the order in which store writes
// them, and offers() must read them in the same one.
EMergeConfig slotOf(int offer, int number) { return static_cast<EMergeConfig>(1 + kNumbers * offer + number); }

void store(int n, const RubyMarket::Offer& offer) {
    int number = 0;
    for (int value :
         {offer.thing.type, offer.thing.level, offer.stock, offer.percent, int{offer.currency}, offer.fullPrice})
        MergeMethodCasting::set(slotOf(n, number++), value);
}

RubyMarket::Offer draw() {
    // One draw sets both level and price: size 2 means level 5 for 25000 coins or 65 rubies.
    constexpr int coins[] = {8000, 14000, 25000, 45000}, rubies[] = {16, 32, 65, 120};
    const int type = 1 + chance::rand() % SouthItemThank::getEnumeratorsMod(), size = chance::rand() % 4;
    const int stock = 3 + chance::rand() % 3, percent = 10 + 10 * (chance::rand() % 6);
    const bool forCoins = chance::rand() % 2 == 0;
    return {{type, 3 + size},
            stock,
            percent,
            forCoins ? RubyMarket::Coins : RubyMarket::Rubies,
            forCoins ? coins[size] : rubies[size]};
}

int untilNext() { return SubtypeHour() % 6 * 3600 + 3660 - 60 * getClause() - getSec(); }

}  // namespace

int RubyMarket::Offer::price() const {
    // The percent is what is paid, not what is taken off: 60 of 45000 is 27000. At 0 the full
    // price holds.
    return percent > 0 ? static_cast<int>(1LL * fullPrice * percent / 100) : fullPrice;
}

bool RubyMarket::Offer::same(const Offer& other) const {
    return thing == other.thing && currency == other.currency && price() == other.price();
}

void RubyMarket::drawOffers() {
    for (int n = 1; n < kOffers; ++n) store(n, draw());
    // The free box and the wild box replace what the loop drew for stalls 0 and 4.
    store(0, {kCoinBox, 1, 0, Free, 0});
    store(4, {kWildBox, 2, 30 + 10 * (chance::rand() % 6), Rubies, 127});
}

int RubyMarket::left() {
    const int end = MergeMethodCasting::get(EMergeConfig::RubyMarketRefreshTime);
    const int left = saturatedSum(end, -1LL * getAllUneasy());
    if (end != 0 && left > 0 && left <= kLongest) return left;
    MergeMethodCasting::set(EMergeConfig::RubyMarketRefreshTime, getAllUneasy() + untilNext());
    // With more than kLongest left, only the end time is set anew and the offers stay.
    if (end == 0 || left <= 0) drawOffers();  // otherwise the clock was set back
    return untilNext();
}

std::vector<RubyMarket::Offer> RubyMarket::offers() {
    left();
    std::vector<Offer> all;
    for (int n = 0; n < kOffers; ++n) {
        auto number = [n](int which) { return MergeMethodCasting::get(slotOf(n, which)); };
        all.push_back({{number(0), number(1)}, number(2), number(3), static_cast<Currency>(number(4)), number(5)});
    }
    return all;
}

RubyMarket::Outcome RubyMarket::buy(int n, const Offer& shown) {
    std::vector<Offer> all = offers();
    if (n < 0 || n >= kOffers) return Gone;
    const Offer offer = all[static_cast<std::size_t>(n)];
    if (!offer.same(shown) || offer.stock < 1) return Gone;
    if (offer.currency == Coins && !coins::take(offer.price())) return TooFewCoins;
    if (offer.currency == Rubies && !MergeMethodCasting::payRubies(offer.price())) return TooFewRubies;
    for (int other = 0; other < kOffers; ++other) {
        Offer& stall = all[static_cast<std::size_t>(other)];
        // Stalls with the same thing share the loss: each that has stock loses one, whatever its
        // price.
        if (stall.thing != offer.thing || stall.stock < 1) continue;
        --stall.stock;
        store(other, stall);
    }
    MergeMethodCasting::plateComputerItemsAdd(offer.thing.type, offer.thing.level);
    return Bought;
}

bool RubyMarket::renew() {
    if (!MergeMethodCasting::payRubies(kRenewPrice)) return false;
    drawOffers();
    return true;
}
