// Levels written as text, in the tag-line format.
#pragma once

#include "game/levels/level_content.h"

#include <string>

// The whole level. Reading the text gives the same level again.
std::string tagLineText(const LevelContent& level);

// The settings alone, one line each, for a board of another width or a level of another mode.
std::string tagLineSettings(const LevelContent& level, int mode, int columns);

// The level without its outer columns, its records as they are.
std::string tagLineTextOfTenColumns(const LevelContent& level);

std::string tagLine(const BubbleData& bubble);
