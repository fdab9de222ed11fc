// Draws levels side by side into one picture, to be looked at by whoever makes levels.
#pragma once

#include "tools/level_board.h"

#include <filesystem>
#include <string>
#include <vector>

namespace levels {

// One text stands below each board.
void drawSheet(const std::vector<Level>& all, const std::vector<std::string>& notes, const std::filesystem::path& file);

}  // namespace levels
