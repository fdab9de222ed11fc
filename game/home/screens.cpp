/*
 * Hands the needs of two of this folder's screens to allScreens().
 */
#include "game/shell/screen_needs.h"

#include "game/home/double_coins.h"
#include "game/home/home_map.h"

std::vector<ScreenNeeds> homeScreens() {
    return {
        AfricaLevelCard::needs(),
        BeefCoins100Per::needs(),

    };
}
