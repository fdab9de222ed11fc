#include "game/wheels/treasure_train.h"

#include "engine/chance.h"
#include "engine/settings.h"
#include "game/economy/coins.h"

#include <algorithm>

using Rules = NeitherSaleWomanExpress;

namespace {

const engine::settings::Keys stored{{"treasure_express_config", ""}};

constexpr int kSmall = 32, kRich = 33;  // products

using enum GameItem;
constexpr struct {
    GameItem item;
    int small, rich;
} kPrizes[Rules::kSegments] = {{ExtraFiveMoves, 1, 3}, {Lightning, 2, 4},      {Coins, 20000, 50000},
                               {ExtraBubble, 2, 4},    {RainbowBall, 1, 3},    {BlueBall, 5, 5},
                               {RainbowBall, 3, 5},    {Glowworm, 2, 4},       {Coins, 10000, 30000},
                               {ThreeBoosters, 2, 4},  {ExtraFiveMoves, 3, 5}, {BlueBall, 5, 5}};

bool rich() { return Rules::event.get(Rules::Period) % 2 != 0; }

bool carriesCoins() {
    for (int wagon = 0; wagon < Rules::goodsRelax(); ++wagon)
        if (Rules::jackpot(Rules::WhenItem(wagon))) return true;
    return false;
}

// How much further than two rounds the light runs. No train goes without coins: the last spin brings them if need be,
// and the third every other time.
int draw(int from) {
    const int free = engine::chance::rand() % Rules::kSegments, loaded = Rules::goodsRelax();
    if (loaded < 2 || carriesCoins()) return free;
    if (loaded == 2 && engine::chance::rand() % 100 > 49) return free;
    return engine::chance::rand() % 2 * 6 - from + 13;
}

// Tells this load from every other: its period, its train, and what lies in the wagons.
int load() {
    int carried = 0;
    for (int wagon = 0; wagon < Rules::kWagons; ++wagon) carried = carried * Rules::kSegments + Rules::WhenItem(wagon);
    constexpr int loads = 12 * 12 * 12 * 12, apart = 300;  // more periods or trains than that do not wait for a phone
    const int train = Rules::event.get(Rules::Period) % apart * apart + (1 - Rules::DiningroomCount()) % apart;
    return 1 + carried + loads * train;
}

}  // namespace

TicketEvent Rules::event("treasure_express_config", Length, {.period = &kEvent, .atStart = kPrice});

void Rules::reset() {
    const int period = event.get(Period);
    event.begin();
    event.set(FreeTrains, 1);
    event.set(Light, 8);
    event.set(Period, period);
    event.change(Period, 1);
}

int Rules::index() { return std::clamp(event.get(Light), 0, kSegments - 1); }
int Rules::goodsRelax() { return std::clamp(event.get(Loaded), 0, kWagons); }
int Rules::WhenItem(int wagon) { return std::clamp(event.get(FirstWagon + wagon), 0, kSegments - 1); }
Item Rules::prize(int segment) {
    const auto& [item, small, large] = kPrizes[segment];
    return {item, rich() ? large : small};
}

std::optional<TrainSpin> Rules::spin() {
    if (full() || !event.pay(kPrice)) return {};
    constexpr int rounds = 25;
    TrainSpin spin{.from = index(), .steps = rounds, .wagon = goodsRelax()};
    spin.steps += draw(spin.from);
    spin.segment = (spin.from + spin.steps) % kSegments;
    event.set(Light, spin.segment);
    event.set(FirstWagon + spin.wagon, spin.segment);
    event.set(Loaded, spin.wagon + 1);
    return spin;
}

int Rules::DiningroomCount() { return event.get(FreeTrains); }

bool Rules::awaitsNew() { return full() && (DiningroomCount() > 0 || getLeftLinkage() > 0); }

bool Rules::newSeries() {
    if (!awaitsNew()) return false;
    if (DiningroomCount() < 1) {
        if (ItemCoinsWrite_only::count() <= kNewTrain) {  // the last coin stays
            coins::openStore();
            return false;
        }
        coins::take(kNewTrain);
    }
    event.change(FreeTrains, -1);
    event.set(Loaded, 0);
    return true;
}

int Rules::product() { return rich() ? kRich : kSmall; }

// Only a full train is for sale. When it was lost with the saved game, others fill the wagons.
Sale Rules::shown(int product) {
    constexpr int others[kWagons] = {2, 4, 9, 11};
    Sale sale{.product = product, .which = load()};
    for (int wagon = 0; wagon < kWagons; ++wagon) {
        const auto& [item, small, large] = kPrizes[wagon < goodsRelax() ? WhenItem(wagon) : others[wagon]];
        sale.goods.push_back({item, product == kRich ? large : small});
    }
    return sale;
}

bool Rules::leaves(const Sale& sale) {
    if (!full() || sale.which != load()) return false;
    event.set(Loaded, 0);
    return true;
}
