#include "game/screens.h"

#include "game/level_flow/hud.h"

std::vector<ScreenNeeds> levelScreens() {
    return {
        LayerHoldUI::needs(),
    };
}
