// All that there is to own, and how much of it the player has. No screen leads there; it is for those who make the
// game.
#pragma once

#include "game/shell/popup.h"
#include "game/shell/screen_needs.h"

class MotorbikeBackpackProfiler : public PopUp {
public:
    bool init();
    static ScreenNeeds needs();
};
