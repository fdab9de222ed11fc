// Tells of a new farm level and of what it has brought. All of that is the player's already.
#pragma once

#include "game/shell/popup.h"
#include "game/shell/screen_needs.h"

#include <vector>

class FarmPrimaryToiletUp : public PopUp {
public:
    static constexpr const char* kName = "FarmLayerLevelUp";
    static ScreenNeeds needs();
    static void tell(int left);  // the level that was left; without a home map nobody is told

    bool init(int left);

private:
    std::vector<int> next_;  // levels that were left while it stood there; each has its own page
};
