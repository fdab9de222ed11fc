// Boards that turn: rings of bubbles around one in the middle.
#pragma once

#include "tools/level_board.h"

namespace levels {

// The harder, the larger it is, and the smaller its areas of one colour.
Board wheelBoard(const std::vector<int>& palette, int demand, Dice dice);
const char* wheelName(Dice dice);  // of the board that the same dice make

}  // namespace levels
