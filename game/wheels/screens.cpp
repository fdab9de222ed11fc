#include "game/shell/screen_needs.h"

#include "game/wheels/car_race_screens.h"
#include "game/wheels/lucky_drop_screens.h"
#include "game/wheels/star_league_screens.h"

std::vector<ScreenNeeds> wheelScreens() {
    return {GuidTournamentIncrement::needs(), LayerIcecreamStart::needs(), LayerCarCorner::needs(),
            BatteryNonumberRaceStart::needs(), GameForwardingScene::needs()};
}
