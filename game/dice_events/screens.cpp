#include "game/shell/screen_needs.h"

#include "game/dice_events/dash.h"
#include "game/dice_events/dash_popups.h"
#include "game/dice_events/town.h"
#include "game/dice_events/town_popups.h"

std::vector<ScreenNeeds> diceScreens() {
    std::vector<ScreenNeeds> screens{LaunchMonopolyPixel::needs(),
                                     ObjectReward3BirdBox::needs(),
                                     differenceOperand::needs(),
                                     LayerAdd_inBitmapGarden::needs(),
                                     telephoneWonderlandScientistBitwise::needs(),
                                     LayerGardenItems::needs(),
                                     TownComplete::needs(),
                                     GameDreamPath::needs(),
                                     GameCouplePatternLevel::needs()};
    std::ranges::move(dashPopUps(), std::back_inserter(screens));
    return screens;
}
