/*
 * Gathers what the wheel screens need into one list: six screens first, then the pages that four
 * of the wheels list by function. Such a function counts only once it is named in the loop.
 */
#include "game/shell/screen_needs.h"

#include "game/wheels/lucky_drop_screens.h"
#include "game/wheels/super_wheel_screens.h"
#include "game/wheels/treasure_train_screens.h"
#include "game/wheels/twin_wheels_screens.h"
#include "game/wheels/wish_wheel_screens.h"

#include <algorithm>
#include <iterator>

std::vector<ScreenNeeds> wheelScreens() {
    std::vector<ScreenNeeds> all{GameForwardingScene::needs(), SuperWheelScreen::needs(),    LayerSuperGarden::needs(),
                                 WishWheelScreen::needs(),     TreasureTrainScreen::needs(), TwinWheelsScreen::needs()};
    for (auto screens : {superWheelPages, wishWheelPages, treasureTrainPages, twinWheelsPages})
        std::ranges::move(screens(), std::back_inserter(all));
    return all;
}
