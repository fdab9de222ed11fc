// All screens of the game, in the order in which a player may meet them. Each folder keeps its own list in its
// screens.cpp; a new screen is one row there, and is tested and drawn by it.
#pragma once

#include "game/shell/screen_needs.h"

std::vector<ScreenNeeds> allScreens();
