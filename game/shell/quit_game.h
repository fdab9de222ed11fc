// Asks whether the player really wants to leave the game.
#pragma once

#include "game/shell/popup.h"

class LayerQuitFlag : public PopUp {
public:
    bool init();
};
