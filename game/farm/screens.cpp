#include "game/screens.h"

#include "game/farm/build_popup.h"
#include "game/farm/level_up.h"

std::vector<ScreenNeeds> farmScreens() {
    return {
        FarmTerrificBuildFrom::needs(),
        loudspeakerTallEnoughIterative::needs(),
        FarmPrimaryToiletUp::needs(),
    };
}
