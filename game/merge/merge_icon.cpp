#include "game/merge/merge_icon.h"

#include "game/events/way_to_map.h"
#include "game/merge/merge_screen.h"
#include "game/shell/texts.h"

int DbmsMergeIcon::left() { return MergeSeason::getLeftLinkage(); }

std::string DbmsMergeIcon::timeText(int seconds) {
    constexpr int day = 86400;
    if (seconds <= day) return CountdownIcon::timeText(seconds);
    return std::to_string(seconds / day + 1) + " " + getStringById(438);
}

void DbmsMergeIcon::onEveningTouch() {
    if (WayToMap::map()) show<SproutMergeEurope>(*WayToMap::map(), SproutMergeEurope::kName);
}
