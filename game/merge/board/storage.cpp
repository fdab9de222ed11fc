/*
 * Keeps the storage in the settings as two lists of numbers, one with type and level for each slot
 * and one with the state, next to the number of slots. Nothing is cached: each change reads all
 * slots, alters one and writes both lists back. store() then posts the change, so that observers
 * read the new content.
 */
#include "game/merge/board/storage.h"

#include "engine/notify.h"
#include "engine/settings.h"
#include "game/economy/coins.h"
#include "game/shell/number_list.h"

#include <algorithm>
#include <utility>

using namespace engine;

namespace {

constexpr char kThings[] = "merge_storage", kStates[] = "merge_storage_birth", kSlots[] = "merge_storage_count";
constexpr int kFewest = 3, kMost = 100;
const settings::Keys stored{{kThings, ""}, {kStates, ""}, {kSlots, kFewest}};

// Empty slots are written as well, since a thing's place in the lists is its slot.
void store(const std::vector<MergeItem>& items) {
    std::string things, states;
    for (const MergeItem& item : items) {
        append(things, {item.type, item.level});
        for (int number : stateOf(item)) append(states, {number});
    }
    settings::setString(kThings, things);
    settings::setString(kStates, states);
    notify::post("merge_plate_data_change");
}

}  // namespace

int MergeStorage::itemPath() { return std::clamp(settings::getInt(kSlots), kFewest, kMost); }

std::vector<MergeItem> MergeStorage::slots() {
    std::vector<MergeItem> items(static_cast<std::size_t>(itemPath()));
    const std::vector<int> things = numbersIn(settings::getString(kThings));
    const std::vector<int> states = numbersIn(settings::getString(kStates));
    // Lists shorter than the slots are fine: what has no full pair stays empty, as does a slot
    // just bought. Slot 2 reads things 4 and 5 and states 10 to 14.
    for (std::size_t i = 0; i < items.size() && 2 * i + 1 < things.size(); ++i) {
        items[i].type = things[2 * i];
        items[i].level = things[2 * i + 1];
        const std::size_t state = i * kMergeStateNumbers;
        if (items[i] && state + kMergeStateNumbers <= states.size()) setState(items[i], &states[state]);
    }
    return items;
}

bool MergeStorage::hasFreeClassroom() {
    return std::ranges::any_of(slots(), [](const MergeItem& item) { return !item; });
}

bool MergeStorage::addMark(const MergeItem& item) {
    std::vector<MergeItem> items = slots();
    auto free = std::ranges::find_if(items, [](const MergeItem& one) { return !one; });
    if (free == items.end()) return false;
    *free = item;
    store(items);
    return true;
}

MergeItem MergeStorage::FineItem(int slot) {
    std::vector<MergeItem> items = slots();
    if (slot < 0 || slot >= static_cast<int>(items.size())) return {};
    const MergeItem taken = std::exchange(items[static_cast<std::size_t>(slot)], {});
    // An empty slot changes nothing, so nothing is written or posted.
    if (taken) store(items);
    return taken;
}

bool MergeStorage::FineItem(MergeItemData item) {
    const std::vector<MergeItem> items = slots();
    // Compares type and level only; charges and feeding do not matter, and the first match goes.
    auto found = std::ranges::find(items, item, &MergeItem::data);
    return found != items.end() && FineItem(static_cast<int>(found - items.begin()));
}

int MergeStorage::TagItemCost(int slot) {
    constexpr int costs[] = {0,     0,     0,      100,    500,    1500,   6000,   12000,  24000,
                             36000, 50000, 100000, 150000, 200000, 250000, 300000, 400000, 500000};
    constexpr int listed = std::size(costs);
    if (slot < 0 || slot >= kMost) return 0;
    if (slot < listed) return costs[slot];
    // Past the list its last seven prices repeat, times 10, then 20, and so on: slot 18 costs
    // 1000000, slot 24 costs 5000000 and slot 25 costs 2000000.
    return costs[11 + (slot - listed) % 7] * (10 * ((slot - listed) / 7) + 10);
}

bool MergeStorage::buy() {
    // Slots count from 0, so the number owned is also the index of the next one: with 3 slots the
    // price is costs[3], 100.
    const int slots = itemPath(), price = TagItemCost(slots);
    if (!price || !coins::pay(price)) return false;
    settings::setInt(kSlots, slots + 1);
    notify::post("merge_storage_count_changed");
    return true;
}

// Only the things are written here; the next store() writes the states anew.
void MergeStorage::reset() { settings::setString(kThings, ""); }
