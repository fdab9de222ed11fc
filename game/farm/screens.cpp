#include "game/screens.h"

#include "game/farm/build_popup.h"
#include "game/farm/celebration_popups.h"
#include "game/farm/land_chooser.h"
#include "game/farm/level_up.h"

std::vector<ScreenNeeds> farmScreens() {
    return {
        FarmTerrificBuildFrom::needs(),
        loudspeakerTallEnoughIterative::needs(),
        FarmHairstyleView::needs(),
        ConnectedLayerAggregationCompleted::needs(),
        FarmTemporaryAbstractCompleted_2::needs(),
        FarmPrimaryToiletUp::needs(),
    };
}
