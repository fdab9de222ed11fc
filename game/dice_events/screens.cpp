#include "game/shell/screen_needs.h"

#include "game/dice_events/town.h"
#include "game/dice_events/town_popups.h"

std::vector<ScreenNeeds> diceScreens() {
    return {LaunchMonopolyPixel::needs(),
            ObjectReward3BirdBox::needs(),
            differenceOperand::needs(),
            LayerAdd_inBitmapGarden::needs(),
            telephoneWonderlandScientistBitwise::needs(),
            LayerGardenItems::needs(),
            TownComplete::needs()};
}
