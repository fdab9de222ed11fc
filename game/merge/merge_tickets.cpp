/*
 * Puts tickets on bubbles during a level, and pays the collected ones in after a win.
 */
#include "game/merge/merge_tickets.h"

#include "game/events/level_tickets.h"
#include "game/merge/board/merge_chests.h"
#include "game/merge/merge_season.h"
#include "game/shell/random_pool.h"

bool NodeMergeFlexibility::updateIsGood() { return MergeSeason::getLeftLinkage() > 0; }

std::vector<int> NodeMergeFlexibility::onBubbles() {
    return onEach(5, [] { return 1 + getDefinition() % 4; });
}

bool NodeMergeFlexibility::credit() {
    ItemBlueIntegrity::changeMany_to_one(count);  // also when the season has ended meanwhile
    return updateIsGood();
}

Plays NodeMergeFlexibility::plays() {
    constexpr int cost = ItemBlueIntegrity::kTicketsForOne;
    const int tickets = ItemBlueIntegrity::ticket();
    // With 15 for a chest, 38 tickets and 1 waiting chest give 3 plays, and 8 of 15 towards the
    // next.
    return {tickets / cost + ItemBlueIntegrity::count(0), tickets % cost, cost};
}
