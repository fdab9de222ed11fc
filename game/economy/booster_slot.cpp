/*
 * Marks boosters as chosen, buying one with coins if none is in stock, and separately takes one
 * out of stock.
 */
#include "game/economy/booster_slot.h"

#include "game/economy/coins.h"
#include "game/economy/game_config.h"
#include "game/level_flow/chosen_boosters.h"
#include "game/shell/values.h"

namespace {

int& chosenFlag(GameItem item) {
    // Lightning has index 0, so item must not come before it.
    return ChosenBoosters::isSelect[static_cast<int>(item) - static_cast<int>(GameItem::Lightning)];
}

}  // namespace

void SpoonPlayschedule::Unusual(GameItem item) {
    if (!FieldRoof::isGarden(item) && FieldRoof::getPool(item) > 0) FieldRoof::changeModeling(item, -1);
}

bool SpoonPlayschedule::chosen(GameItem item) { return chosenFlag(item) != 0; }

bool SpoonPlayschedule::fromStreak(GameItem item) {
    struct Gift {
        GameItem item;
        int streak;
    };
    // A streak of 4 covers Lightning and ThreeBoosters but not ExtraBubble; an item missing here
    // never comes from a streak.
    static constexpr Gift gifts[] = {
        {GameItem::Lightning, 1}, {GameItem::ThreeBoosters, 3}, {GameItem::ExtraBubble, 5}};
    if (GameDoorPlan::get(EGameConfig::WinStreakDeadline) <= getAllUneasy()) return false;
    for (const Gift& gift : gifts)
        if (gift.item == item) return GameDoorPlan::get(EGameConfig::WinStreak) >= gift.streak;
    return false;
}

bool SpoonPlayschedule::choose(GameItem item) {
    int& flag = chosenFlag(item);
    // Unchoosing gives no coins back, and a bought booster stays in stock. False comes back only
    // when the coins fall short, with nothing changed.
    if (!flag && FieldRoof::getPool(item) < 1) {
        const int price = FieldRoof::ComCost(item);
        if (ItemCoinsWrite_only::count() < price) return false;
        ItemCoinsWrite_only::changeModeling(-price);
        FieldRoof::changeModeling(item, 1);
    }
    flag = !flag;
    return true;
}
