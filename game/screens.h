// All screens of the game, in the order in which a player may meet them. Each folder keeps its own list in its
// screens.cpp; a new screen is one row there, and is tested and drawn by it.
#pragma once

#include "game/shell/screen_needs.h"

std::vector<ScreenNeeds> homeScreens();
std::vector<ScreenNeeds> economyScreens();
std::vector<ScreenNeeds> levelScreens();
std::vector<ScreenNeeds> boardEventScreens();
std::vector<ScreenNeeds> wheelScreens();
std::vector<ScreenNeeds> diceScreens();
std::vector<ScreenNeeds> farmScreens();
std::vector<ScreenNeeds> mergeScreens();
std::vector<ScreenNeeds> shellScreens();

std::vector<ScreenNeeds> allScreens();
