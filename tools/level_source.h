// Reads the levels that are drawn by hand; docs/levels.md explains how one is written.
#pragma once

#include "tools/level_board.h"
#include "tools/level_generator.h"

#include <filesystem>
#include <map>
#include <string>

namespace levels {

// Stops the build with file and line when something is wrong.
Level readSource(const std::filesystem::path& file);
// The folder of the first levels. Where the phone's answer asks for other levels, they have drawings of their own.
std::filesystem::path drawings(const std::filesystem::path& assets, int answer = 0);

// The figures that generated levels share.
std::vector<Figure> readFigures(const std::filesystem::path& file);

// When each special thing comes first.
Timetable readTimetable(const std::filesystem::path& file);

// What a bot needed: level to shots; nothing when the file is missing.
std::map<int, int> readShots(const std::filesystem::path& file);

}  // namespace levels
