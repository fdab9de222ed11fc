// No life left: a refill for a token or for coins.
#pragma once

#include "game/shell/popup.h"
#include "game/shell/screen_needs.h"

class LayerSixRefill : public PopUp {
public:
    static constexpr int kPrice = 5000;  // coins, without a token

    bool init();
    static ScreenNeeds needs();

private:
    void ScheduleDisplay();
    void refill();
};
