// Writes a level in each of the text formats that the game reads. What a format cannot carry becomes simpler there.
#pragma once

#include "tools/level_board.h"

#include <string>

namespace levels {

std::string keywordText(const Level& level);
std::string jsonText(const Level& level);
std::string xmlText(const Level& level);
std::string tagText(const Level& level);

}  // namespace levels
