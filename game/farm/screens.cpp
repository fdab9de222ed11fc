#include "game/screens.h"
#include "game/farm/level_up.h"

std::vector<ScreenNeeds> farmScreens() { return {FarmPrimaryToiletUp::needs()}; }
