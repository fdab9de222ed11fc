/*
 * Gathers into one list what each screen and page of the board events needs to be opened by
 * itself: the screens give theirs through static functions, the pages through functions that
 * return several at once.
 */
#include "game/shell/screen_needs.h"

#include "game/board_events/egg_smash_screen.h"
#include "game/board_events/home_find.h"
#include "game/board_events/home_popups.h"
#include "game/board_events/home_screens.h"
#include "game/board_events/open_box_popups.h"
#include "game/board_events/open_box_screens.h"
#include "game/board_events/shell_tower_screen.h"
#include "game/board_events/stage_screens.h"

#include <algorithm>
#include <iterator>

std::vector<ScreenNeeds> boardEventScreens() {
    std::vector<ScreenNeeds> all{OpenBoxScreen::needs(),
                                 BreatheOpenBoxEnclosingPass::needs(),
                                 InterfaceBoxingPairStart::needs(),
                                 LayerNearestPair::needs(),
                                 LayerMiniBoundsLake::needs(),
                                 LayerDiningroomBoard::needs(),
                                 LayerDiningroomBoard::questions(),
                                 LayerDiningroomBoard::prizes(),
                                 EggSmashScreen::needs(),
                                 FollowEggSmashPurpose::needs()};
    // Names of functions, called in the loop. They must all have the same type, without parameters
    // and returning a list, or the braces would not compile.
    for (auto screens : {boxPopUps, stagePages, eggPopUps, homesToFurnish, homePopUps, homeFindPages})
        std::ranges::move(screens(), std::back_inserter(all));
    return all;
}
