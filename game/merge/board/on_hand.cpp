/*
 * Counts and takes things across the board and the storage as if they were one heap. Each question
 * builds the list anew, so nothing here can go stale.
 */
#include "game/merge/board/on_hand.h"

#include "game/merge/board/merge_board.h"
#include "game/merge/board/storage.h"

#include <algorithm>

std::vector<MergeItemData> on_hand::items() {
    const MergeBoard& board = MergeBoard::current();
    std::vector<MergeItemData> all;
    for (MergeCell cell : MergeBoard::cells())
        if (board.at(cell) && !board.inBubble(cell)) all.push_back(board.at(cell).data());
    for (const MergeItem& item : MergeStorage::slots())
        if (item) all.push_back(item.data());
    return all;
}

int on_hand::count(MergeItemData item) { return static_cast<int>(std::ranges::count(items(), item)); }

bool on_hand::take(std::span<const MergeItemData> items) {
    // Everything is checked before anything is taken. Duplicates count together: a request for two
    // of a kind fails when only one is there.
    for (MergeItemData item : items)
        if (!item.type || count(item) < std::ranges::count(items, item)) return false;
    for (MergeItemData item : items)
        if (!MergeBoard::current().FineItem(item)) MergeStorage::FineItem(item);
    return true;
}
