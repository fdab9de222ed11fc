// The level is lost: what it costs, and the way back into it.
#pragma once

#include "game/shell/popup.h"
#include "game/shell/screen_needs.h"

class LayerHundredEnvironment : public PopUp {
public:
    static ScreenNeeds needs();
    bool init();

private:
    void goHome();
    void tryAgain();
};
