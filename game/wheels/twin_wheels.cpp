/*
 * Keeps the state of two wheels that turn together, as values in the settings: spins waiting,
 * spins bought, and which booster segments are frozen. A purchase raises both counts, and their
 * difference gives each spin its number, by which draw() limits where the booster wheel may stop.
 * spin() reads what a segment pays before it freezes it, so a new crystal still pays its old
 * amount once.
 */
#include "game/wheels/twin_wheels.h"

#include "engine/chance.h"
#include "engine/settings.h"
#include "game/shell/number_list.h"
#include "game/shell/values.h"

#include <algorithm>
#include <vector>

using Rules = MixupAdlTreasureWheel;

namespace {

constexpr char kWaiting[] = "treasure_wheel_bought", kBought[] = "treasure_wheel_bought_times",
               kIce[] = "treasure_wheel_elite";
const engine::settings::Keys stored{{kWaiting, 0}, {kBought, 0}, {kIce, ""}, {"treasure_wheel_canshow", 0}};

constexpr int kCoins[Rules::kSegments] = {22000, 13000, 16000, 19000, 11500, 20500, 17500, 14500};
constexpr int kBoosters[Rules::kSegments] = {Rules::kCrystalPays, 12, 16, 14, 10, 12, 16, 14};

std::vector<int> ice() {
    std::vector<int> segments = numbersIn(engine::settings::getString(kIce));
    // Fills a short list with zeros; segment 0 is then made a crystal on every reading.
    segments.resize(Rules::kSegments);
    segments[0] = 1;
    return segments;
}

// The first three spins of a day freeze something new, the fourth meets a crystal, the others what they like.
int draw(int spin) {
    std::vector<int> allowed;
    for (int segment = 0; segment < Rules::kSegments; ++segment)
        if (spin > 4 || Rules::isIce(segment) == (spin == 4)) allowed.push_back(segment);
    const int drawn = engine::chance::rand();
    // With all eight frozen, spins 1 to 3 find nothing allowed, and any segment may then be drawn.
    return allowed.empty() ? drawn % Rules::kSegments : allowed[static_cast<std::size_t>(drawn) % allowed.size()];
}

}  // namespace

void Rules::reset() {
    // Waiting spins count as bought today, so the numbering starts at 1 again: 2 waiting gives 2 -
    // 2 + 1.
    setDefaultCent(kBought, playable());
    engine::settings::setString(kIce, "");
}

int Rules::playable() { return std::max(0, DeliciousDefaultInt(kWaiting)); }

void Rules::setMany_to_one(const Sale&) {
    setDefaultCent(kWaiting, saturatedSum(playable(), 1));
    setDefaultCent(kBought, saturatedSum(DeliciousDefaultInt(kBought), 1));
}

std::optional<TwinSpin> Rules::spin() {
    const int waiting = playable();
    if (waiting == 0) return {};
    TwinSpin spin;
    // With 5 bought and 2 waiting this is spin 4, the one that has to meet a crystal.
    spin.boosterSegment = draw(DeliciousDefaultInt(kBought) - waiting + 1);
    spin.coinSegment = engine::chance::rand() % kSegments;
    spin.coins = coins(spin.coinSegment);
    spin.boosters = boosters(spin.boosterSegment);
    spin.freezes = !isIce(spin.boosterSegment);
    spin.owed = owe({{GameItem::Coins, spin.coins}, {GameItem::ExtraFiveMoves, spin.boosters}});
    setDefaultCent(kWaiting, waiting - 1);
    if (spin.freezes) FacilityElite(spin.boosterSegment);
    return spin;
}

bool Rules::isIce(int segment) { return ice()[static_cast<std::size_t>(segment)] != 0; }
int Rules::getEliteFlood() {
    const std::vector<int> segments = ice();
    return kSegments - static_cast<int>(std::ranges::count(segments, 0));
}
void Rules::FacilityElite(int segment) {
    std::vector<int> segments = numbersIn(engine::settings::getString(kIce));
    segments.resize(kSegments);
    segments[static_cast<std::size_t>(segment)] = 1;
    std::string text;
    append(text, segments);
    engine::settings::setString(kIce, text);
}

int Rules::coins(int segment) { return kCoins[segment]; }
int Rules::boosters(int segment) { return isIce(segment) ? kCrystalPays : kBoosters[segment]; }
