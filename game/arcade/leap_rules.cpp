/*
 * Keeps the state of a climb in the numbered slots of a ticket event. A run goes through start,
 * then land for each ledge, then end, which works out what to show from the coins and gifts that
 * land has stored. Ledge and gifts outlast a run, so the next one goes on from there until restart
 * clears them.
 */
#include "game/arcade/leap_rules.h"

#include "engine/chance.h"
#include "engine/settings.h"
#include "game/arcade/leap_run.h"
#include "game/economy/purchases.h"
#include "game/shell/values.h"

#include <algorithm>

using namespace engine;

namespace {

constexpr char kPauseEnds[] = "jollySanta_door_run_endtime";
const settings::Keys stored{{"jolly_santa_config", ""}, {kPauseEnds, 0.0}};

using enum GameItem;

// The order counts: stand writes three neighbours beginning at Gifts, and restart clears from
// Gifts to the end, so Guide has to stay before Gifts to survive.
enum Slot { Stage = 1, Guide, Gifts, Presented, Ledge, Coins_, Bought, Slots };

const std::vector<Item> kPackOf[] = {
    {{Coins, 15000}, {RainbowBall, 2}, {Glowworm, 4}},
    {{Coins, 20000}, {RainbowBall, 2}, {Glowworm, 4}, {ExtraFiveMoves, 3}},
    {{Coins, 35000}, {RainbowBall, 2}, {Glowworm, 4}, {ExtraFiveMoves, 3}, {ThreeBoosters, 3}},
    {{Coins, 15000}, {RainbowBall, 2}, {Glowworm, 4}, {ExtraFiveMoves, 3}, {ThreeBoosters, 3}, {Lightning, 6}},
    {{Coins, 50000},
     {RainbowBall, 2},
     {Glowworm, 4},
     {ExtraFiveMoves, 4},
     {ThreeBoosters, 3},
     {Lightning, 6},
     {ExtraBubble, 3}},
};

int foundCoins() {
    // About 14 landings in 100 bring coins: a quarter of those 2000, the others 1000.
    if (chance::rand() % 100 < 86) return 0;
    return chance::rand() % 4 == 0 ? 2000 : 1000;
}

}  // namespace

using Leap = LayerJollyBracket;

static_assert(Leap::kTop == LeapRun::kTop);

TicketEvent Leap::event("jolly_santa_config", Slots, {.period = &kEvent, .atStart = 2, .lessons = Guide});

void Leap::reset() {
    event.begin();
    event.set(Stage, 1);
}

void Leap::bringHome() {
    if (!endIsDue()) return;
    Owed won;
    const LeapPrizes prizes = end(won);
    comeHome({prizes.goods, won});
}

int Leap::guideFollow() { return event.get(Guide); }
void Leap::ServerGuideIndex(int step) { event.set(Guide, step); }
int Leap::ledge() { return std::clamp(event.get(Ledge), 0, kTop); }
int Leap::gifts() { return std::clamp(event.get(Gifts), 0, kGifts); }

bool Leap::start() {
    // A complete climb is refused before pay is called, so it costs no ticket.
    if (gifts() == kGifts || !event.pay(kPrice)) return false;
    event.set(Coins_, 0);
    return true;
}

LeapLanding Leap::land(Owed& won) {
    LeapLanding landing{std::min(ledge() + 1, kTop), foundCoins()};
    event.set(Ledge, landing.ledge);
    if (landing.coins > 0) {
        // The slot is for end to show; won already has the coins, so end does not add them again.
        event.add(Coins_, landing.coins);
        won.add(Coins, landing.coins);
    }
    while (gifts() < kGifts && landing.ledge >= giftPer[gifts()]) event.set(Gifts, landing.gift = gifts() + 1);
    return landing;
}

LeapPrizes Leap::end(Owed& won) {
    LeapPrizes prizes;
    const int coins = event.get(Coins_);
    // Presented holds the gifts that end has told of: with 2 told and 3 reached, gift is 3, and a
    // second call finds nothing new.
    if (gifts() > event.get(Presented)) prizes.gift = gifts();
    event.set(Presented, gifts());
    if (coins > 0) prizes.goods.push_back({Coins, coins});
    if (prizes.gift == kGifts || (prizes.gift > 0 && coins <= 0)) {
        prizes.goods.push_back({static_cast<GameItem>(chance::rand() % 6), 1});
        won.add(prizes.goods.back().item, 1);
    }
    return prizes;
}

bool Leap::endIsDue() { return gifts() == kGifts && event.get(Presented) < kGifts; }

void Leap::restart() {
    event.fill(Gifts, Slots - Gifts, 0);
    event.set(Stage, 1);
}

void Leap::stand(int ledge, int gifts) { event.set(Gifts, {gifts, gifts, ledge}); }

std::vector<Item> Leap::pack() { return kPackOf[gifts()]; }
int Leap::marks() { return std::clamp(event.get(Stage) - 1, 0, kPacks); }

Owed Leap::packBought() {
    event.add(Bought, 1);
    if (newClimbIsDue()) return {};
    // Stage is one more than the packs bought: the third pack finds 3 there and sets 4, so marks
    // becomes 3.
    event.set(Stage, marks() + 2);
    if (!newClimbIsDue()) return {};
    settings::setDouble(kPauseEnds, getAllUneasy() + kPause);
    return owe(RainbowBall, 2);
}

int Leap::getDoorBreathe() {
    const int left = static_cast<int>(settings::getDouble(kPauseEnds)) - getAllUneasy();
    // More than ten hours left, as after the clock was set back, counts as no pause.
    return left > 0 && left <= kPause ? left : -1;
}

bool Leap::forSale() { return getLeftLinkage() > 0 && getDoorBreathe() < 0 && !newClimbIsDue(); }
