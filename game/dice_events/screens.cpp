#include "game/screens.h"

#include "game/dice_events/town_popups.h"

std::vector<ScreenNeeds> diceScreens() {
    return {differenceOperand::needs(), LayerAdd_inBitmapGarden::needs(), telephoneWonderlandScientistBitwise::needs()};
}
