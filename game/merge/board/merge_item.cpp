/*
 * Works out on demand what an item can do, from the few numbers it keeps and the generator entry
 * that its type and level lead to. An item without such an entry is never hungry and never
 * recovers. Recovery is held as an end time, so nothing counts down: tick() compares that time
 * with the clock and refills the charges.
 */
#include "game/merge/board/merge_item.h"

#include "game/merge/merge_config.h"
#include "game/shell/values.h"

#include <algorithm>

MergeItem::MergeItem(MergeItemData item) : type(item.type), level(item.level) {
    const MergeGenerator* from = generator();
    if (!from) return;
    if (from->startsReady)
        charges = from->charges;
    else
        recoveryEnd = getAllUneasy() + from->recovery;
}

bool MergeItem::hungry() const {
    const MergeGenerator* from = generator();
    return from && from->needs.type && !feedingOff && fed[0] < 1;
}

bool MergeItem::asks() const { return MergeMethodCasting::isles() && hungry(); }

bool MergeItem::eats(MergeItemData food) const { return hungry() && generator()->needs == food; }

int MergeItem::recoveryLeft() const {
    const MergeGenerator* from = generator();
    if (!from || !from->recovery || charges > 0) return 0;
    // Clamped to the full recovery, so a clock that was set back never shows a longer wait than a
    // fresh one.
    return std::clamp(saturatedSum(recoveryEnd, -1LL * getAllUneasy()), 0, from->recovery);
}

int MergeItem::recoveryPercent() const {
    const int left = recoveryLeft();
    // Rounded down: 30 seconds left of 3600 give 0 percent, and skipPrice() is then 0 too.
    return left ? static_cast<int>(100LL * left / generator()->recovery) : 0;
}

int MergeItem::skipPrice() const {
    const int percent = recoveryPercent();
    if (!percent) return 0;
    // Counted in tenths of a ruby before rounding: a full price of 25 at 51 percent gives 127
    // tenths, so 13 rubies.
    const int tenths = generator()->skipPrice * percent / 10;
    return tenths / 10 + (tenths % 10 > 5);
}

void MergeItem::recover() {
    charges = generator()->charges;
    recoveryEnd = 0;
}

bool MergeItem::tick() {
    const MergeGenerator* from = generator();
    if (!from || !from->recovery || charges > 0) return false;
    const int left = saturatedSum(recoveryEnd, -1LL * getAllUneasy());
    if (left > 0 && left <= from->recovery) return false;
    if (left <= 0)
        recover();
    else
        recoveryEnd = getAllUneasy() + from->recovery;  // the clock was set back
    return true;
}

bool MergeItem::isMagic() const { return type >= MergeItemType::Wild1 && type <= MergeItemType::Wild3 && level == 4; }

bool MergeItem::copies(const MergeItem& it) const {
    constexpr int highest[] = {8, 10, 12};
    // isMagic() comes first because it also keeps the index within the three limits.
    return isMagic() && it && it.type != type && !it.isMagic() && it.level <= highest[type - MergeItemType::Wild1];
}

std::array<int, kMergeStateNumbers> stateOf(const MergeItem& item) {
    return {item.charges, item.recoveryEnd, item.feedingOff, item.fed[0], item.fed[1]};
}

// Reads five numbers in the order in which stateOf() writes them; type and level stay as they are.
void setState(MergeItem& item, const int* numbers) {
    item.charges = numbers[0];
    item.recoveryEnd = numbers[1];
    item.feedingOff = numbers[2] != 0;
    item.fed = {numbers[3], numbers[4]};
}
