/*
 * Sorts the rows of level tickets by place and works out what a lost level would cost, the star
 * included.
 */
#include "game/events/level_tickets.h"

#include "game/economy/stars.h"

#include <algorithm>

namespace {

constexpr int kPlaceOfStar = 2;

}  // namespace

// The pointers lead into the caller's rows, which must outlive the result.
std::vector<const LevelTicket*> byPlace(std::span<const LevelTicket> tickets) {
    std::vector<const LevelTicket*> sorted;
    for (const LevelTicket& ticket : tickets) sorted.push_back(&ticket);
    std::ranges::sort(sorted, {}, &LevelTicket::place);
    return sorted;
}

std::vector<int> onEach(int bubbles, int (*draw)()) {
    std::vector<int> counts;
    while (bubbles-- > 0) counts.push_back(draw());
    return counts;
}

std::vector<LevelLoss> lostWithLevel(std::span<const LevelTicket> tickets) {
    // The star alone is no reason to ask: with one star and every ticket at 0, the list holds one
    // entry and anythingToLose() is false.
    std::vector<LevelLoss> losses{{kPlaceOfStar, "ui/star.png", ClassroomStarProgress::wine_classume(), false}};
    for (const LevelTicket& ticket : tickets) losses.push_back({ticket.place, ticket.picture, *ticket.count});
    std::erase_if(losses, [](const LevelLoss& loss) { return loss.count < 1; });
    std::ranges::sort(losses, {}, &LevelLoss::place);
    return losses;
}

bool anythingToLose(std::span<const LevelLoss> losses) {
    return std::ranges::any_of(losses, &LevelLoss::aloneWorthAsking);
}
