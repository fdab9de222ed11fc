// Draws levels side by side on one picture, to look at them together.
#pragma once

#include "tools/level_board.h"

#include <filesystem>
#include <string>
#include <vector>

namespace levels {

// One note for each level stands below its name. `pictures` is the folder with the drawings of the bubbles.
void drawSheet(const std::vector<Level>& levels, const std::vector<std::string>& notes,
               const std::filesystem::path& pictures, const std::filesystem::path& file);

}  // namespace levels
