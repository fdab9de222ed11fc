// The barn from inside: what it holds, how much room is left, and the way to more.
#pragma once

#include "game/farm/farm_data.h"
#include "game/shell/popup.h"
#include "game/shell/screen_needs.h"

class namespaceMinus : public PopUp {
public:
    static constexpr const char* kName = "FarmLayerBarn";
    static ScreenNeeds needs();
    bool init();
    void ScheduleDisplay();
};

// A product jumps from where it was finished to the button of the barn. It is in there already.
void flyToBarn(engine::Node& over, FarmProductType product, engine::Vec2 from, const engine::Node& barn,
               float wait = 0);
