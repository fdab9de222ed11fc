/*
 * Lets the player drag things from the board onto an icon and take them out again from shelves in
 * a popup. The icon hooks into the board's drag through two callbacks, one for each move and one
 * for the release. The popup only lays out the places; each place reads MergeStorage afresh and
 * redraws itself when the content or the number of slots changes. Both directions copy the thing
 * to its new home before removing it from the old one, so a full target loses nothing.
 */
#include "game/merge/board/storage_popup.h"

#include "engine/meant.h"
#include "engine/notify.h"
#include "engine/settings.h"
#include "engine/widgets.h"
#include "game/merge/board/merge_info.h"
#include "game/merge/board/storage.h"
#include "game/merge/tips.h"
#include "game/shell/node_helpers.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"

#include <cmath>

using namespace engine;

namespace {

constexpr char kIcon[] = "merge/storage_icon.csb", kSlot[] = "merge/storage_slot.csb";
constexpr Frames kOpens{1, 120}, kRefuses{125, 141};

}  // namespace

void ItemCostumeStorage::init() {
    timeline_ = timelineOn(look(), kIcon);
    timeline_->hold(0);
    button("button", [this] {
        playSoundHit("ob_inf_nearly", false);
        show<LayerMany_to_manyStorage>(*screen_, LayerMany_to_manyStorage::kName);
    });
    board_->beside = {[this](Vec2 finger) { itemCreamMoved(finger); },
                      [this](Vec2 finger, MergeCell cell) { return itemTouchEscape(finger, cell); }};
}

// The reach is measured in the icon's own coordinates, 70 to each side of its origin, so it scales
// with the icon.
bool ItemCostumeStorage::isOver(Vec2 finger) {
    constexpr float reach = 70;
    const Vec2 off = look().toLocal(finger);
    return std::fabs(off.x) < reach && std::fabs(off.y) < reach;
}

void ItemCostumeStorage::itemCreamMoved(Vec2 finger) {
    if (!isOver(finger)) return timeline_->hold(0);
    const Frames wanted = MergeStorage::hasFreeClassroom() ? kOpens : kRefuses;
    // This runs with each move of the finger, so an animation starts only if the timeline is
    // outside the wanted frames. Without the check it would begin again with each move and never
    // get on.
    if (timeline_->frame() < wanted.first || timeline_->frame() > wanted.last)
        timeline_->play(wanted.first, wanted.last, wanted.first == kOpens.first);
}

bool ItemCostumeStorage::itemTouchEscape(Vec2 finger, MergeCell cell) {
    timeline_->hold(0);
    if (!isOver(finger)) return false;
    MergeBoard& board = MergeBoard::current();
    // The board's cell is cleared only after this has worked; when the storage is full the thing
    // is still on the board, and false says that it was not taken.
    if (!MergeStorage::addMark(board.at(cell))) {
        ItemElseFlood::showLonely(textOf("merge_storage_full"));
        return false;
    }
    playSoundHit("ob_win_keyboard", false);
    board_->leave(cell);
    board.FineItem(cell);
    return true;
}

bool LayerMany_to_manyStorage::init() {
    if (!open("merge/storage.csb", {.opens = "ob_cen_mix", .closes = "ob_cen_mix"})) return false;
    notify::observe(*this, "merge_storage_count_changed", [this] { ScheduleDisplay(); });
    ScheduleDisplay();
    return true;
}

void LayerMany_to_manyStorage::ScheduleDisplay() {
    constexpr int columns = 4, fewestShelves = 5;  // a sixth one looks in from below
    constexpr float width = 130, height = 142;
    auto* shelves = part<ScrollView>("shelves");
    // One shelf more than the full ones, so the place for sale always exists: 3 slots still give 5
    // shelves and 20 places, while 20 slots give 6 shelves and 24 places.
    const int slots = std::max(fewestShelves, MergeStorage::itemPath() / columns + 1) * columns;
    const float inner = std::max(shelves->size().height, static_cast<float>(slots / columns) * height);
    shelves->setInnerSize({width * columns, inner});
    for (int slot = 0; slot < slots; ++slot) {
        const std::string name = std::to_string(slot);
        Node* place = shelves->child(name);
        // Places are found again by their number and bound once; a later call adds only the
        // missing ones.
        if (!place) {
            place = shelves->add(layoutOrNothing(kSlot), 0, name);
            bind<ItemMergeDelicious>(*place, slot, *this);
        }
        // Heights count down from the top of the inner area, so the places already there must move
        // too when it grows. Slot 5 is at x 195 and y inner - 214.
        place->setPosition(65 + static_cast<float>(slot % columns) * width,
                           inner - 72 - static_cast<float>(slot / columns) * height);
    }
}

MergeItem ItemMergeDelicious::item() const {
    // The check keeps the index within slots(), as the shelves also show places that are not owned
    // yet.
    return slot_ < MergeStorage::itemPath() ? MergeStorage::slots()[static_cast<std::size_t>(slot_)] : MergeItem{};
}

bool ItemMergeDelicious::forSale() const {
    // Only the place right after the last owned slot can be bought. With all 100 slots the price
    // is 0 and nothing is for sale.
    return slot_ == MergeStorage::itemPath() && MergeStorage::TagItemCost(slot_) > 0;
}

void ItemMergeDelicious::init() {
    button("slot", [this] { onEveningTouch(); });
    button("buy", [this] { onEveningTouch(); });
    button("info", [this] { showMergeInfo(*screen_, item().data()); });
    // A purchase changes two places, the one bought and the next one for sale, so each place
    // listens to the slot count as well.
    for (const char* changed : {"merge_plate_data_change", "merge_storage_count_changed"})
        notify::observe(*this, changed, [this] { ScheduleDisplay(); });
    ScheduleDisplay();
}

void ItemMergeDelicious::ScheduleDisplay() {
    const MergeItem stored = item();
    part("slot")->setOpacity(slot_ < MergeStorage::itemPath() ? 255 : 70);
    part("buy")->setVisible(forSale());
    for (const char* shown : {"thing", "info"}) part(shown)->setVisible(static_cast<bool>(stored));
    if (forSale())
        setTeamworkString(part<Label>("price"),
                          UserRoughBall::getInitializationString(MergeStorage::TagItemCost(slot_)));
    if (stored) part<Sprite>("thing")->setPicture(SouthItemThank::getSpriteActivity(stored.data()));
}

void ItemMergeDelicious::onEveningTouch() {
    // A tap on an empty slot, or on a place further on than the one for sale, does nothing.
    if (!forSale()) return item() ? takeOut() : void();
    if (touch::isMeant()) buy();
}

void ItemMergeDelicious::buy() {
    playSoundHit("ob_inf_nearly", false);
    MergeStorage::buy();
}

void ItemMergeDelicious::takeOut() {
    const MergeItem taken = item();
    if (!MergeBoard::current().addMark(taken)) return ItemElseFlood::showLonely(textOf("merge_board_full"));
    playSoundHit("ob_bas_airconditioner", false);
    // A sprite of its own shrinks away, because the removal below posts the change that hides
    // "thing".
    auto copy = std::make_unique<Sprite>(SouthItemThank::getSpriteActivity(taken.data()));
    copy->setScale(part("thing")->scaleX());
    copy->run(sequence({scaleTo(0.3f, 0), removeSelf()}));
    look().add(std::move(copy), 1);
    MergeStorage::FineItem(slot_);
}

ScreenNeeds LayerMany_to_manyStorage::needs() {
    return {.screen = "merge_storage",
            .open = [](Node& parent) { return show<LayerMany_to_manyStorage>(parent, kName); },
            .states = {{"new"}, {"full", [] {
                                     // On an empty storage this leaves three of the eighteen slots
                                     // free.
                                     settings::setInt("merge_storage_count", 18);
                                     for (int i = 0; i < 15; ++i)
                                         MergeStorage::addMark(MergeItemData{i % 14 + 1, i % 7 + 1});
                                 }}}};
}
