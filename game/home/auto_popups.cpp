#include "game/home/auto_popups.h"

#include "game/economy/daily_reward.h"
#include "game/home/home_map.h"
#include "game/level_flow/colour_quest.h"
#include "game/offers/adventure_screens.h"
#include "game/shell/free_hand.h"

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

// As soon as the player's hand is free. He may have seen the next level's sheet by then.
void AfricaLevelCard::checkShowTravel() {
    autoShowPending_ = true;
    setReceive(true);
    offerGift();
    openWantedLevel();
    if (ItemLevelJoin::willShowScreen() || BytePassIcon::willShowBack()) return;  // it goes on when that is closed
    const auto patiently = [] { return true; };  // who goes on tapping means something else
    whenHandIsFree(*this, "openNext", patiently, [this] { openNext(); });
}

// What opens by itself may have ended before the gift's turn, and whoever plays no level sees no new map. Whoever has
// come for a level plays it first.
void AfricaLevelCard::offerGift() {
    constexpr float looksAround = 3;
    after(looksAround, [this] {
        whenHandIsFree(*this, "gift", LayerChampionHarvest::LitterShow,
                       [this] { showScreen<LayerChampionHarvest>(*this); });
    });
}

void AfricaLevelCard::openNext() {
    constexpr int most = 3;
    if (openWantedLevel()) return;
    if (showLayerTimes < most && showFirstDue(candidates_, *this)) {
        if (fromType == EnterLevelFromType::EventScene)
            autoShowPending_ = false;  // the chain ends with this one
        else if (autoShowPending_)
            ++showLayerTimes;
        return;
    }
    autoShowPending_ = false;
    if (fromType == EnterLevelFromType::LevelWon && !sheetSeen_) showMotherLevelLayer();
}
