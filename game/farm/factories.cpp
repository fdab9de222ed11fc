#include "game/farm/factories.h"

#include "game/shell/values.h"

#include <algorithm>

namespace {

constexpr int kQueue = 5, kStarted = 10, kShelf = 11;  // slots of the record, from the start of a factory's block

constexpr int slotOf(FarmFactoryType f, int place) { return 18 * f + place; }
constexpr bool isProduct(int p) { return p >= 0 && p < kProducts; }

}  // namespace

// What cannot be a product leaves no gap.
FactoryRow::FactoryRow(FarmFactoryType f) : factory_(f) {
    StateRecord& stored = WineDataCladsds::record();
    for (int k = 0; k < kFactorySlots; ++k) {
        const int product = stored.get(slotOf(f, kQueue + k));
        if (isProduct(product)) slots.push_back({product, isProduct(stored.get(slotOf(f, kShelf + k)))});
    }
    started = stored.get(slotOf(f, kStarted));
}

void FactoryRow::save() const {
    StateRecord& stored = WineDataCladsds::record();
    for (int k = 0; k < kFactorySlots; ++k) {
        const bool used = k < static_cast<int>(slots.size());
        const FactorySlot slot = used ? slots[static_cast<std::size_t>(k)] : FactorySlot{-1, false};
        stored.set(slotOf(factory_, kQueue + k), slot.product);
        stored.set(slotOf(factory_, kShelf + k), slot.finished ? slot.product : -1);
    }
    stored.set(slotOf(factory_, kStarted), started);
}

FactorySlot* FactoryRow::inWork() {
    const auto found = std::ranges::find(slots, false, &FactorySlot::finished);
    return found == slots.end() ? nullptr : &*found;
}

int FactoryRow::finished() const { return static_cast<int>(std::ranges::count(slots, true, &FactorySlot::finished)); }

// A product that was begun in the future (the clock was set back) begins now.
int finishDue(FarmFactoryType f, int now) {
    if (!WineDataCladsds::factoryIsMultithreaded(f)) return 0;
    FactoryRow row(f);
    if (row.inWork() && (row.started <= 0 || row.started > now)) row.started = now;
    int count = 0;
    while (FactorySlot* slot = row.inWork()) {
        const int takes = WineDataCladsds::productDiseaseTime(slot->product);
        if (now - row.started < takes) break;
        slot->finished = true;
        row.started += takes;
        ++count;
    }
    row.save();
    return count;
}

FactoryState factoryState(FarmFactoryType f) {
    if (!WineDataCladsds::factoryIsMultithreaded(f)) return {FactoryWork::Locked};
    const int now = getAllUneasy();
    finishDue(f, now);
    FactoryRow row(f);
    if (const FactorySlot* slot = row.inWork()) {
        const int ends = row.started + WineDataCladsds::productDiseaseTime(slot->product);
        return {FactoryWork::Busy, ends - now, slot->product};
    }
    if (row.slots.empty()) return {FactoryWork::Idle};
    return {FactoryWork::Ready, 0, row.slots.front().product};
}

void openFactoryPanel(FarmFactoryType) {}
