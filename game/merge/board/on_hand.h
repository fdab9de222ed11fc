// What the player can give away, to an order or for a build: what lies on the board in no bubble, and in the storage.
// "merge_plate_data_change" tells of each change.
#pragma once

#include "game/merge/board/catalogue.h"

#include <span>
#include <vector>

namespace on_hand {

std::vector<MergeItemData> items();  // row by row, then slot by slot
int count(MergeItemData item);
bool take(std::span<const MergeItemData> items);  // all of them or none; from the board first

}  // namespace on_hand
