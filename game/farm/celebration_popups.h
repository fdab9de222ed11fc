// Half a land is done: the dog is happy with the player, and then everything is built once more.
#pragma once

#include "game/shell/popup.h"
#include "game/shell/screen_needs.h"

#include <functional>

class ConnectedLayerAggregationCompleted : public PopUp {
public:
    static constexpr char kName[] = "FarmLayerAreaCompleted";
    static ScreenNeeds needs();
    bool init(std::function<void()> gone);
};

// All has been shown. It goes by itself.
class FarmTemporaryAbstractCompleted_2 : public PopUp {
public:
    static constexpr char kName[] = "FarmLayerAreaCompleted_2";
    static ScreenNeeds needs();
    bool init();
};
