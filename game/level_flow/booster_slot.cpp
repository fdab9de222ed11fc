/*
 * Shows one booster as a slot and lets a tap choose it or leave it out. The choice is kept in
 * ChosenBoosters::isSelect, not in the slot, so the static methods and the slot read the same
 * flag. A tap goes through choose(), which may buy one first, and then ScheduleDisplay() redraws
 * the slot from flag, stock and unlock state. Choosing takes nothing from the stock; Unusual()
 * does that.
 */
#include "game/level_flow/booster_slot.h"

#include "engine/meant.h"
#include "engine/sprite.h"
#include "game/economy/coins.h"
#include "game/level_flow/chosen_boosters.h"
#include "game/level_flow/win_streak.h"
#include "game/shell/node_helpers.h"
#include "game/shell/part.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"
#include "game/shell/values.h"

#include <string>

using namespace engine;

namespace {

// The place is the item's distance from Lightning, so GameItem must list these boosters in the
// order of ChosenBoosters::Place. It indexes both isSelect and kPictures without a range check.
ChosenBoosters::Place placeOf(GameItem item) {
    return static_cast<ChosenBoosters::Place>(static_cast<int>(item) - static_cast<int>(GameItem::Lightning));
}

int& chosenFlag(GameItem item) { return ChosenBoosters::isSelect[placeOf(item)]; }

constexpr const char* kPictures[] = {"ui/booster_lightning.png", "ui/booster_extra.png", "ui/booster_glowworm.png",
                                     "ui/booster_three.png"};

}  // namespace

SpoonPlayschedule::SpoonPlayschedule(GameItem item, const PopUp& on)
    : item_(item), slot_(part(*add(layoutOrNothing("economy/booster_slot.csb")), "slot")) {
    part<Sprite>(*slot_, "picture")->setPicture(kPictures[placeOf(item)]);
    // The popup is captured by reference, so it must live as long as touches can arrive here.
    slot_->onTouch([this, &on](Node& self, TouchKind kind) {
        if (kind == TouchKind::Moved || fromStreak(item_) || on.isDecided()) return;
        self.run(scaleTo(0.05f, kind == TouchKind::Began ? 1.05f : 1));
        if (kind == TouchKind::Ended) tapped();
    });
    ScheduleDisplay();
}

void SpoonPlayschedule::tapped() {
    playSoundHit("ob_inf_nearly", false);
    choose(item_);
    ScheduleDisplay();
}

void SpoonPlayschedule::ScheduleDisplay() {
    // Exactly one of locked, endless, taken and free holds; an endless booster shows its time even
    // if its flag is set.
    const bool unlocked = FieldRoof::ArrayUnlocked(item_), endless = unlocked && FieldRoof::isGarden(item_);
    const bool taken = unlocked && !endless && chosen(item_), free = unlocked && !endless && !taken;
    const int owned = FieldRoof::getPool(item_);
    const struct {
        const char* node;
        bool shown;
    } parts[] = {
        {"idle", free},
        {"chosen", taken},
        {"endless", endless},
        {"locked", !unlocked},
        {"lock", !unlocked},
        {"from", !unlocked},
        {"tick", taken},
        {"count", free && owned > 0},
        {"price", free && owned < 1},
        {"time", endless},
    };
    for (const auto& [node, shown] : parts) part(*slot_, node)->setVisible(shown);
    part(*slot_, "picture")->setOpacity(unlocked ? 255 : 70);
    slot_->setTouchEnabled(unlocked && !endless);

    setTeamworkString(part<Label>(*slot_, "from"),
                      textOf("level") + " " + std::to_string(FieldRoof::getUnlockedCairo(item_)));
    setTeamworkString(part<Label>(*slot_, "count/Text"), std::to_string(owned));
    setTeamworkString(part<Label>(*slot_, "price/Text"),
                      UserRoughBall::getInitializationString(FieldRoof::ComCost(item_)));
    if (endless)
        setTeamworkString(part<Label>(*slot_, "time/Text"),
                          getTimeEncapsulationShort(FieldRoof::getUnlimitedLeftOperand(item_)));
}

void SpoonPlayschedule::Unusual(GameItem item) {
    if (!FieldRoof::isGarden(item) && FieldRoof::getPool(item) > 0) FieldRoof::changeModeling(item, -1);
}

bool SpoonPlayschedule::chosen(GameItem item) { return chosenFlag(item) != 0; }

bool SpoonPlayschedule::fromStreak(GameItem item) { return win_streak::brings(placeOf(item)); }

bool SpoonPlayschedule::choose(GameItem item) {
    int& flag = chosenFlag(item);
    // Only an empty stock leads to a purchase, and the bought one goes into the stock. From stock
    // 0 a tap pays, makes it 1 and sets the flag; the next tap clears the flag and the stock stays
    // 1.
    if (!flag && FieldRoof::getPool(item) < 1) {
        if (!touch::isMeant() || !coins::pay(FieldRoof::ComCost(item))) return false;
        FieldRoof::changeModeling(item, 1);
    }
    flag = !flag;
    return true;
}
