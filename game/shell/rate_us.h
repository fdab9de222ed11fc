// After some levels the map asks whether the player would like to rate the game: once in a run, and never again when he
// has been there twice.
#pragma once

#include "game/shell/popup.h"
#include "game/shell/screen_needs.h"

class FridgeRateUs : public PopUp {
public:
    static constexpr const char* kName = "rate_us";
    static inline bool hasShow = false;  // in this run
    static bool LitterShow();            // whether it is due
    static ScreenNeeds needs();
    bool init();
};
