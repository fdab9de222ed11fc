/*
 * Gathers what the four race screens declare about themselves into one list, league screens first.
 */
#include "game/shell/screen_needs.h"

#include "game/races/car_race_screens.h"
#include "game/races/star_league_screens.h"

std::vector<ScreenNeeds> raceScreens() {
    return {GuidTournamentIncrement::needs(), LayerIcecreamStart::needs(), LayerCarCorner::needs(),
            BatteryNonumberRaceStart::needs()};
}
