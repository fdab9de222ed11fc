/*
 * Counts and takes items across the board and the storage as if they were one place; things in
 * bubbles do not count.
 */
#include "game/merge/on_hand.h"

#include "game/merge/merge_board.h"
#include "game/merge/storage.h"

#include <algorithm>

int on_hand::count(MergeItemData item) {
    const MergeBoard& board = MergeBoard::current();
    const auto lying = std::ranges::count_if(
        MergeBoard::cells(), [&](MergeCell cell) { return board.at(cell).data() == item && !board.inBubble(cell); });
    return static_cast<int>(lying + std::ranges::count(MergeStorage::slots(), item, &MergeItem::data));
}

bool on_hand::take(std::span<const MergeItemData> items) {
    for (MergeItemData item : items)
        if (!item.type || count(item) < std::ranges::count(items, item)) return false;
    for (MergeItemData item : items)
        if (!MergeBoard::current().FineItem(item)) MergeStorage::FineItem(item);
    return true;
}
