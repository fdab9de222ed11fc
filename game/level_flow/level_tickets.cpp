/*
 * Turns a fixed table of tickets into the list of what a player stands to lose by leaving a level.
 * The list starts with the stars, takes one entry per ticket, drops those with nothing collected
 * and is sorted by place; `anythingToLose` then reads that finished list.
 */
#include "game/level_flow/level_tickets.h"

#include "game/board_events/open_box.h"
#include "game/economy/stars.h"
#include "game/farm/farm_tickets.h"
#include "game/merge/merge_tickets.h"

#include <algorithm>

namespace {

constexpr int kPlaceOfStar = 2;

constexpr LevelTicket kTickets[] = {
    {3, "merge/ticket.png", NodeMergeFlexibility::updateIsGood, NodeMergeFlexibility::onBubbles,
     &NodeMergeFlexibility::count},
    {14, "boxes/ticket.png", runs<LayerOpenModem>, [] { return onEach(2, LayerOpenModem::BusinessLevelNeededTicket); },
     &NodeBorderTeachTicket::count},
    {15, "farm/cash.png", ModifierFarmTicket::runs, ModifierFarmTicket::onBubbles, &ModifierFarmTicket::count},
};

}  // namespace

std::span<const LevelTicket> levelTickets() { return kTickets; }

// The pointers lead into the span that was passed in, so that table has to outlive the result.
std::vector<const LevelTicket*> byPlace(std::span<const LevelTicket> tickets) {
    std::vector<const LevelTicket*> sorted;
    for (const LevelTicket& ticket : tickets) sorted.push_back(&ticket);
    std::ranges::sort(sorted, {}, &LevelTicket::place);
    return sorted;
}

// Draws anew for each bubble, so the counts may differ; zero or fewer bubbles give an empty list.
std::vector<int> onEach(int bubbles, int (*draw)()) {
    std::vector<int> counts;
    while (bubbles-- > 0) counts.push_back(draw());
    return counts;
}

std::vector<LevelLoss> lostWithLevel(std::span<const LevelTicket> tickets) {
    std::vector<LevelLoss> losses{{kPlaceOfStar, "ui/star.png", ClassroomStarProgress::wine_classume(), false}};
    for (const LevelTicket& ticket : tickets) losses.push_back({ticket.place, ticket.picture, *ticket.count});
    std::erase_if(losses, [](const LevelLoss& loss) { return loss.count < 1; });
    std::ranges::sort(losses, {}, &LevelLoss::place);
    return losses;
}

// Stars carry false here, so a list with stars alone, like an empty one, gives false.
bool anythingToLose(std::span<const LevelLoss> losses) {
    return std::ranges::any_of(losses, &LevelLoss::aloneWorthAsking);
}
