// Asks whether the player really wants to leave the game.
#pragma once

#include "game/shell/popup.h"
#include "game/shell/screen_needs.h"

class LayerQuitFlag : public PopUp {
public:
    bool init();
    static ScreenNeeds needs();
};
