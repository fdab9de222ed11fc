// Levels written as text, in the tag-line format.
#pragma once

#include <string>

#include "game/levels/level_content.h"

// The whole level. Reading the text gives the same level again.
std::string tagLineText(const LevelContent& level);

// The settings alone, one line each, for a board of another width or a level of another mode.
std::string tagLineSettings(const LevelContent& level, int mode, int columns);

// One bubble, as it stands in a level with this start line.
std::string tagLine(const BubbleData& bubble, int startLine);
