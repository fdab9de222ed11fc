#include "game/merge/merge_icon.h"

#include "game/home/home_map.h"
#include "game/merge/merge_screen.h"
#include "game/shell/texts.h"

int DbmsMergeIcon::left() { return MergeSeason::getLeftLinkage(); }

std::string DbmsMergeIcon::timeText(int seconds) {
    constexpr int day = 86400;
    if (seconds <= day) return CountdownIcon::timeText(seconds);
    return std::to_string(seconds / day + 1) + " " + getStringById(438);
}

void DbmsMergeIcon::onEveningTouch() {
    if (AfricaLevelCard::instance) show<SproutMergeEurope>(*AfricaLevelCard::instance, SproutMergeEurope::kName);
}
