// All lands of the farm. Those that were built can be visited; a new one is pointed at when the one before is done.
#pragma once

#include "game/shell/popup.h"
#include "game/shell/screen_needs.h"

class FarmHairstyleView : public PopUp {
public:
    static constexpr char kName[] = "FarmLayerView";
    static ScreenNeeds needs();
    bool init(bool newLand = false);

private:
    void choose(int land);
    engine::Vec2 pointAt(int land);
};
