#include "game/home/auto_popups.h"

#include "engine/stage.h"
#include "game/economy/coins.h"
#include "game/home/home_map.h"
#include "game/lessons/guide_overlay.h"
#include "game/level_flow/colour_quest.h"
#include "game/offers/adventure_screens.h"
#include "game/shell/popup.h"

#include <algorithm>

namespace {

bool entered() { return AfricaLevelCard::fromType != EnterLevelFromType::AppStart; }

bool due(const AutoPopUp& row) {
    if (row.entry == AutoPopUp::NeedsEntryFirst && !entered()) return false;
    return row.due() && (row.entry == AutoPopUp::Any || entered());
}

}  // namespace

bool showFirstDue(std::span<const AutoPopUp> rows, AfricaLevelCard& map) {
    for (const AutoPopUp& row : rows)
        if (due(row) && row.show(map)) return true;
    return false;
}

// Nothing comes over coins that still fly. What the player opens meanwhile comes before it.
void AfricaLevelCard::waitForCoins() {
    static constexpr char kWait[] = "waitForCoins";
    every(0.1f, kWait, [this](float) {
        if (ItemCoinsWrite_only::fly()) return;
        unschedule(kWait);
        if (engine::stage::scene() == this && !isCovered(*this, nullptr)) checkShowTravel();
    });
}

void AfricaLevelCard::checkShowTravel() {
    constexpr int most = 3;
    if (builds_) return;  // nothing disturbs the player there
    autoShowPending_ = true;
    if (ItemLevelJoin::willShowScreen() || BytePassIcon::willShowBack()) return;  // it goes on when that is closed
    setReceive(true);
    if (ItemCoinsWrite_only::fly()) return waitForCoins();
    // Nothing opens beneath a lesson that the player reads; what is due comes with the next visit.
    const auto lesson = [] { return ThatGuideSinger::instance && ThatGuideSinger::instance->waits(); };
    if (!lesson() && showLayerTimes < most && showFirstDue(candidates_, *this)) {
        if (fromType == EnterLevelFromType::EventScene)
            autoShowPending_ = false;  // the chain ends with this one
        else if (autoShowPending_)
            ++showLayerTimes;
        return;
    }
    autoShowPending_ = false;
    if (fromType == EnterLevelFromType::LevelWon && !lesson()) showMotherLevelLayer();
}
