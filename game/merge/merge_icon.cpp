/*
 * Feeds the icon from MergeSeason, where merely asking can begin a season; a tap opens the board
 * only over a map.
 */
#include "game/merge/merge_icon.h"

#include "game/events/way_to_map.h"
#include "game/merge/merge_screen.h"

int DbmsMergeIcon::left() { return MergeSeason::getLeftLinkage(); }

std::string DbmsMergeIcon::timeText(int) { return MergeSeason::leftText(); }

void DbmsMergeIcon::onEveningTouch() {
    if (WayToMap::map()) show<SproutMergeEurope>(*WayToMap::map(), SproutMergeEurope::kName);
}
