#include "game/shell/screen_needs.h"

#include "game/wheels/lucky_drop_screens.h"
#include "game/wheels/super_wheel_screens.h"
#include "game/wheels/treasure_train_screens.h"
#include "game/wheels/twin_wheels_screens.h"
#include "game/wheels/wish_wheel_screens.h"

std::vector<ScreenNeeds> wheelScreens() {
    std::vector<ScreenNeeds> screens{
        GameForwardingScene::needs(), SuperWheelScreen::needs(),    LayerSuperGarden::needs(),
        WishWheelScreen::needs(),     TreasureTrainScreen::needs(), TwinWheelsScreen::needs(),
    };
    for (const auto& pages : {superWheelPages(), wishWheelPages(), treasureTrainPages(), twinWheelsPages()})
        screens.insert(screens.end(), pages.begin(), pages.end());
    return screens;
}
