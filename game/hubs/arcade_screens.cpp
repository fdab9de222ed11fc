/*
 * Gathers the screens of several kinds of events in one list: first those named one by one, then
 * the pop-ups, which come as whole lists from four functions. allScreens() puts them all under one
 * folder name, whichever header they come from.
 */
#include "game/shell/screen_needs.h"

#include "game/arcade/leap_popups.h"
#include "game/arcade/leap_screen.h"
#include "game/board_events/egg_smash_screen.h"

#include "game/arcade/slide_popups.h"
#include "game/arcade/slide_screen.h"
#include "game/board_events/shell_tower_screen.h"
#include "game/dice_events/puzzle_popups.h"
#include "game/dice_events/puzzle_screen.h"

#include <algorithm>
#include <iterator>

std::vector<ScreenNeeds> arcadeScreens() {
    std::vector<ScreenNeeds> all{LeapScreen::needs(),
                                 SlideScreen::needs(),
                                 PuzzleScreen::needs(),
                                 LayerDiningroomBoard::needs(),
                                 LayerDiningroomBoard::questions(),
                                 EggSmashScreen::needs(),
                                 FollowEggSmashPurpose::needs()};
    // The four functions must have one and the same type to stand in this braced list. Each result
    // is a temporary, so its rows are moved, not copied.
    for (auto screens : {leapPopUps, slidePopUps, eggPopUps, puzzlePopUps})
        std::ranges::move(screens(), std::back_inserter(all));
    return all;
}
