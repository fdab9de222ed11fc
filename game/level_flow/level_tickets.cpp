#include "game/level_flow/level_tickets.h"

#include "game/economy/stars.h"

#include <algorithm>

namespace {

// In the order in which they are shown.
constexpr LevelTicket kTickets[] = {
    {"ui/star.png", ClassroomStarProgress::wine_classume, false},
};

}  // namespace

std::span<const LevelTicket> levelTickets() { return kTickets; }

bool anythingToLose(std::span<const LevelTicket> tickets) {
    return std::ranges::any_of(tickets, [](const LevelTicket& t) { return t.aloneWorthAsking && t.count() > 0; });
}
