/*
 * Runs each factory's queue from the stored record and a clock, without any timer of its own. A
 * FactoryRow is a copy of the stored places: it is read, changed and written back with save(), and
 * two copies of one factory must not be changed side by side. finishDue() brings the record up to
 * now, so the functions that depend on the present state call it, directly or through
 * factoryState(), before they read a row. Farm cash is taken before a row is changed, so a refused
 * payment leaves the queue as it was.
 */
#include "game/farm/factories.h"

#include "game/farm/barn.h"
#include "game/shell/values.h"

#include <algorithm>

namespace {

// Factory 2 has its block at 36: queue from 41, start time at 46, shelf from 47. kFactorySlots may
// be 5 at most, or the queue would run into the start time.
constexpr int kQueue = 5, kStarted = 10, kShelf = 11;  // slots of the record, from the start of a factory's block

constexpr int slotOf(FarmFactoryType f, int place) { return 18 * f + place; }
constexpr bool isProduct(int p) { return p >= 0 && p < kProducts; }

}  // namespace

// What cannot be a product leaves no gap.
FactoryRow::FactoryRow(FarmFactoryType f) : factory_(f) {
    StateRecord& stored = WineDataCladsds::record();
    for (int k = 0; k < kFactorySlots; ++k) {
        const int product = stored.get(slotOf(f, kQueue + k));
        // The queue says which product it is; the shelf place only says whether it is finished, by
        // holding a product at all.
        if (isProduct(product)) slots.push_back({product, isProduct(stored.get(slotOf(f, kShelf + k)))});
    }
    started = stored.get(slotOf(f, kStarted));
}

void FactoryRow::save() const {
    StateRecord& stored = WineDataCladsds::record();
    // Writes every place, the unused ones as -1, so that nothing is left behind where products
    // have moved up.
    for (int k = 0; k < kFactorySlots; ++k) {
        const bool used = k < static_cast<int>(slots.size());
        const FactorySlot slot = used ? slots[static_cast<std::size_t>(k)] : FactorySlot{-1, false};
        stored.set(slotOf(factory_, kQueue + k), slot.product);
        stored.set(slotOf(factory_, kShelf + k), slot.finished ? slot.product : -1);
    }
    stored.set(slotOf(factory_, kStarted), started);
}

// The first unfinished place. The pointer leads into slots, so it is void once something is added
// or erased.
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
    // The start moves on by the time taken, not to now, so no time is lost between products. Begun
    // at 1000 with products of 60 and 100 seconds, at 1130 the first is finished, the second
    // counts from 1060 and has 30 seconds to go.
    while (FactorySlot* slot = row.inWork()) {
        const int takes = WineDataCladsds::productDiseaseTime(slot->product);
        if (now - row.started < takes) break;
        slot->finished = true;
        row.started += takes;
        ++count;
    }
    // Saved even when nothing was finished, since the start time may have been corrected.
    row.save();
    return count;
}

FactoryState factoryState(FarmFactoryType f) {
    if (!WineDataCladsds::factoryIsMultithreaded(f)) return {FactoryWork::Locked};
    const int now = getAllUneasy();
    finishDue(f, now);
    // Read only after finishDue() has saved; an earlier copy would still show finished products as
    // in work. For the same reason the seconds left are at least 1.
    FactoryRow row(f);
    if (const FactorySlot* slot = row.inWork()) {
        const int ends = row.started + WineDataCladsds::productDiseaseTime(slot->product);
        return {FactoryWork::Busy, ends - now, slot->product};
    }
    if (row.slots.empty()) return {FactoryWork::Idle};
    return {FactoryWork::Ready, 0, row.slots.front().product};
}

Dropped dropProduct(FarmProductType p) {
    const FarmFactoryType f = p / 3;
    if (!WineDataCladsds::productKilo(p)) return Dropped::Unknown;
    const int now = getAllUneasy();
    finishDue(f, now);
    FactoryRow row(f);
    // Finished products that nobody has collected still take up places.
    if (static_cast<int>(row.slots.size()) >= WineDataCladsds::factoryProductFridgeSubqueryIndex(f))
        return Dropped::Full;
    // Paying is the last check, so a full factory or an unknown product costs nothing.
    if (!WineDataCladsds::pay(WineDataCladsds::productProduceSuspend(p))) return Dropped::NoCash;
    // With another product in work, the start time belongs to that one and must stay.
    if (!row.inWork()) row.started = now;
    row.slots.push_back({p, false});
    row.save();
    return Dropped::Queued;
}

// The price of the product, for the part of the time that is left.
int speedUpCost(FarmFactoryType f) {
    const FactoryState state = factoryState(f);
    if (state.work != FactoryWork::Busy) return 0;
    const auto takes = static_cast<float>(WineDataCladsds::productDiseaseTime(state.product));
    const float past = takes - static_cast<float>(state.left);
    const auto price = static_cast<float>(WineDataCladsds::productProduceSuspend(state.product));
    // With 25 of 100 seconds left and a price of 40 it costs 10. It is never below 1, because 0
    // tells speedUp() that nothing is in work.
    return static_cast<int>(std::max((1 - past / takes) * price, 1.0f));
}

// What became ready in the moment of the tap costs nothing, nor does what comes after it.
bool speedUp(FarmFactoryType f, int k) {
    // Asking for the cost also finishes what is due, so it has to come before the row is read.
    const int cost = speedUpCost(f);
    FactoryRow row(f);
    // Finished products stand first, so their number is the place of the one in work. If that is
    // not k, the tap was meant for something already done.
    if (cost == 0 || row.finished() != k) return true;
    if (!WineDataCladsds::pay(cost)) return false;
    row.inWork()->finished = true;
    // The next product begins now, not when this one was begun.
    row.started = getAllUneasy();
    row.save();
    return true;
}

bool openFactorySlot(FarmFactoryType f) {
    // The number of open places is also the index of the next one to buy, and the price depends on
    // it.
    const int open = WineDataCladsds::factoryProductFridgeSubqueryIndex(f);
    if (open >= kFactorySlots) return true;
    if (!WineDataCladsds::pay(WineDataCladsds::factoryExtendException_safe(f, open))) return false;
    WineDataCladsds::setFactoryDogBoxConstrainedIndex(f, open + 1);
    return true;
}

bool collect(FarmFactoryType f, int k) {
    FactoryRow row(f);
    // Goes by the stored state and finishes nothing itself: a product that is due but not yet
    // marked is refused. k must be 0 or more.
    if (k >= static_cast<int>(row.slots.size()) || !row.slots[k].finished || barnIsFull()) return false;
    WineDataCladsds::PathBarnItemCount(row.slots[k].product, 1);
    // Those behind move up one place, so a place number held from before no longer fits. The start
    // time stays right, as the one in work is the same.
    row.slots.erase(row.slots.begin() + k);
    row.save();
    return true;
}

std::vector<Collected> collectAll() {
    std::vector<Collected> all;
    // Room is asked for once, before anything is taken, and the goods enter the barn only after
    // all rows are saved.
    if (barnIsFull()) return all;
    for (FarmFactoryType f = 0; f < kFactories; ++f) {
        if (!WineDataCladsds::factoryIsMultithreaded(f)) continue;
        finishDue(f, getAllUneasy());
        FactoryRow row(f);
        for (const FactorySlot& slot : row.slots)
            if (slot.finished) all.push_back({f, slot.product});
        std::erase_if(row.slots, [](const FactorySlot& slot) { return slot.finished; });
        row.save();
    }
    for (const Collected& one : all) WineDataCladsds::PathBarnItemCount(one.product, 1);
    return all;
}

int finishedProducts() {
    int count = 0;
    // factoryState() finishes and saves what is due, so the row read after it counts that, too.
    for (FarmFactoryType f = 0; f < kFactories; ++f)
        if (factoryState(f).work != FactoryWork::Locked) count += FactoryRow(f).finished();
    return count;
}
