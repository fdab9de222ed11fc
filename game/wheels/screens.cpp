#include "game/shell/screen_needs.h"

#include "game/wheels/car_race.h"
#include "game/wheels/star_league.h"

std::vector<ScreenNeeds> wheelScreens() {
    return {GuidTournamentIncrement::needs(), LayerIcecreamStart::needs(), LayerCarCorner::needs(),
            BatteryNonumberRaceStart::needs()};
}
