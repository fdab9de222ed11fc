// All screens of the game, in the order in which a player may meet them.
#pragma once

#include "game/shell/screen_needs.h"

std::vector<ScreenNeeds> allScreens();
