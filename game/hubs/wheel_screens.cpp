/*
 * Gathers the needs of this group's screens into one flat list: first those that each give a
 * single entry, then the pages that five features hand over as lists of their own.
 */
#include "game/shell/screen_needs.h"

#include "game/board_events/stage_screens.h"
#include "game/races/car_race_screens.h"
#include "game/races/star_league_screens.h"
#include "game/wheels/lucky_drop_screens.h"
#include "game/wheels/super_wheel_screens.h"
#include "game/wheels/treasure_train_screens.h"
#include "game/wheels/twin_wheels_screens.h"
#include "game/wheels/wish_wheel_screens.h"

std::vector<ScreenNeeds> wheelScreens() {
    std::vector<ScreenNeeds> screens{
        GuidTournamentIncrement::needs(),  LayerIcecreamStart::needs(),  LayerCarCorner::needs(),
        BatteryNonumberRaceStart::needs(), GameForwardingScene::needs(), InterfaceBoxingPairStart::needs(),
        LayerNearestPair::needs(),         LayerMiniBoundsLake::needs(), SuperWheelScreen::needs(),
        LayerSuperGarden::needs(),         WishWheelScreen::needs(),     TreasureTrainScreen::needs(),
        TwinWheelsScreen::needs(),
    };
    // The braces hold the five results until the loop ends, so `pages` stays valid while its
    // entries are copied behind the single ones.
    for (const auto& pages :
         {stagePages(), superWheelPages(), wishWheelPages(), treasureTrainPages(), twinWheelsPages()})
        screens.insert(screens.end(), pages.begin(), pages.end());
    return screens;
}
