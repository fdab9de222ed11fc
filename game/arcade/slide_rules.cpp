/*
 * Keeps the event as numbers in the slots of one TicketEvent and changes them as rounds go by. A
 * round goes from `start`, which takes the tickets, through `finish`, which stores the catch, to
 * `next`, which empties it and raises the price. The pack is read back from the same slots, so it
 * lasts until the next round begins.
 */
#include "game/arcade/slide_rules.h"

#include "engine/settings.h"

#include <algorithm>

using namespace engine;

namespace {

const settings::Keys stored{{"snowman_rider_config", ""}};

// Kinds takes four slots from 3 and Counts four from 8, so booster i has its kind in Kinds + i and
// its count in Counts + i. `clearRound` writes twelve values from Kinds on, up to and with Bought;
// Guide and Paid lie behind them and survive.
enum Slot { Finished = 1, Round, Kinds, Counts = 8, CoinCount = 12, Lane, Bought, Guide, Paid, Slots };
constexpr int kBoosters = 4;

// Round 1 costs 30; from round 6 on the last price holds, so round 9 costs 38.
int costOf(int round) {
    constexpr int costs[] = {30, 32, 34, 36, 36, 38};
    return costs[std::min<std::size_t>(static_cast<std::size_t>(round - 1), std::size(costs) - 1)];
}

}  // namespace

using Slide = RollerskatingSnowmanRider;

TicketEvent Slide::event("snowman_rider_config", Slots, {.period = &kEvent, .atStart = 30, .lessons = Guide});

static void clearRound() {
    Slide::event.set(Finished, 0);
    Slide::event.set(Kinds, {-1, -1, -1, -1, static_cast<int>(GameItem::Coins), 0, 0, 0, 0, 0, 0, 0});
}

void Slide::reset() {
    event.begin();
    event.set(Round, 1);
    clearRound();
}

int Slide::round() { return std::max(event.get(Round), 1); }
int Slide::BusinessLevelNeededTicket() { return event.get(Paid) != 0 ? 0 : costOf(round()); }
int Slide::guideFollow() { return event.get(Guide); }
void Slide::ServerGuideIndex(int step) { event.set(Guide, step); }
bool Slide::finished() { return event.get(Finished) != 0; }
bool Slide::checkPaddle() { return event.get(Bought) != 0; }

// With 100 tickets in round 1 and nothing paid, 30, 32 and 34 go off: three runs, 4 tickets left,
// and 36 for the next.
Plays Slide::plays() {
    int ready = 0, rest = event.tickets();
    while (rest >= costOf(round() + ready)) rest -= costOf(round() + ready++);
    return {ready + event.get(Paid), rest, costOf(round() + ready)};
}

// Paid stays set until `finish`, so a run broken off before that begins again at cost 0.
bool Slide::start() {
    if (finished() || !event.pay(BusinessLevelNeededTicket())) return false;
    event.set(Paid, 1);
    clearRound();
    return true;
}

void Slide::finish(const SlideCatch& caught) {
    for (int i = 0; i < kBoosters; ++i) {
        const Item& booster = caught.boosters[static_cast<std::size_t>(i)];
        event.set(Kinds + i, static_cast<int>(booster.item));
        event.set(Counts + i, booster.count);
    }
    event.set(CoinCount, caught.coins);
    event.set(Finished, 1);
    event.set(Paid, 0);
}

void Slide::next() {
    event.set(Round, round() + 1);
    clearRound();
}

// Empty slots, with kind -1 or count 0, are left out. Coins come last; the screen looks for them
// there.
std::vector<Item> Slide::caught() {
    std::vector<Item> goods;
    for (int i = 0; i < kBoosters; ++i)
        if (const int kind = event.get(Kinds + i), count = event.get(Counts + i); kind >= 0 && kind <= 6 && count > 0)
            goods.push_back({static_cast<GameItem>(kind), count});
    if (const int coins = event.get(CoinCount); coins > 0) goods.push_back({GameItem::Coins, coins});
    return goods;
}

Sale Slide::packShown(int product) { return {product, caught(), round()}; }

// It may be reported when the player slides in another round, or in another week.
void Slide::packBought(const Sale& sale) {
    // The round alone would not do: a new period counts from 1 again.
    if (finished() && sale.which == round() && sale.goods == caught()) event.set(Bought, 1);
}
