#include "game/shell/screens.h"

std::vector<ScreenNeeds> shellScreens() { return {}; }
