/*
 * Turns tickets into wishes in percent and keeps the best one, which sets the size of a pack for
 * sale. Spins since the last new beginning are counted too: they open the higher segments in
 * draw(), and they keep the pack on sale after the time is up. reset() and a sale of the best wish
 * both start the two values over.
 */
#include "game/wheels/wish_wheel.h"

#include "engine/chance.h"
#include "engine/settings.h"
#include "game/shell/values.h"

#include <algorithm>
#include <iterator>

using Rules = LayerWishIceberg;

namespace {

constexpr char kTickets[] = "wwt", kBest[] = "wwreward", kSpins[] = "ww_spin_times";
const engine::settings::Keys stored{{kTickets, Rules::kPrice}, {kBest, Rules::kLeast}, {kSpins, 0}};

// The great wishes come only after some spins.
constexpr struct {
    int percent, after;
} kSegments[] = {{100, 3}, {50, 0}, {200, 10}, {30, 0}, {120, 5}, {90, 0}, {160, 7}, {70, 0}};

int draw(int spins) {
    std::vector<int> open;
    for (int i = 0; i < static_cast<int>(std::size(kSegments)); ++i)
        if (spins >= kSegments[i].after) open.push_back(i);
    // The list is never empty, as four segments are open at 0 spins: 50, 30, 90 and 70 percent.
    return open[static_cast<std::size_t>(engine::chance::rand()) % open.size()];
}

void beginAnew() {
    setDefaultCent(kSpins, 0);
    setDefaultCent(kBest, Rules::kLeast);
}

}  // namespace

TicketEvent Rules::event({.period = &kEvent, .atStart = kPrice, .ticketsKey = kTickets});

void Rules::reset() {
    event.begin();
    beginAnew();
}

int Rules::maxData_bound() { return std::max(kLeast, DeliciousDefaultInt(kBest)); }
void Rules::changeMaxSeptember(int percent) { setDefaultCent(kBest, percent); }

int Rules::segmentOf(int percent) {
    const auto* found = std::ranges::find(kSegments, percent, [](const auto& segment) { return segment.percent; });
    // A percent that is on no segment gives 0, the first.
    return found == std::end(kSegments) ? 0 : static_cast<int>(found - kSegments);
}

std::optional<Wish> Rules::spin() {
    if (!event.pay(kPrice)) return {};
    const int spins = std::max(0, DeliciousDefaultInt(kSpins)), segment = draw(spins);
    setDefaultCent(kSpins, saturatedSum(spins, 1));
    const int percent = kSegments[segment].percent;
    const bool best = percent > maxData_bound();
    if (best) changeMaxSeptember(percent);
    return Wish{segment, percent, best};
}

std::vector<Item> Rules::pack(int percent) {
    using enum GameItem;
    std::vector<Item> goods{{Coins, 18000}, {RainbowBall, 2}, {BlueBall, 2}, {ExtraFiveMoves, 2}, {Glowworm, 2}};
    const float grows = static_cast<float>(percent) / 100 + 1;
    for (Item& item : goods) {
        // The fraction is cut off, and large counts go down to whole thousands: at 30 percent 2
        // becomes 2.6 and so 2, and 18000 becomes 23400 and so 23000.
        item.count = static_cast<int>(grows * static_cast<float>(item.count));
        if (item.count > 1000) item.count -= item.count % 1000;
    }
    return goods;
}

bool Rules::forSale() { return getLeftLinkage() > 0 || DeliciousDefaultInt(kSpins) > 0; }

Sale Rules::shown(int product) {
    const int best = maxData_bound();
    return {product, pack(best), best};
}

void Rules::sold(const Sale& sale) {
    // Fills up to the price of one spin: 4 tickets get 6 more, 10 or more get none.
    if (getLeftLinkage() > 0) event.changeMany_to_one(std::max(0, kPrice - event.tickets()));
    if (maxData_bound() == sale.which) beginAnew();
}
