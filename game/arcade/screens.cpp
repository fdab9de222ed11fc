/*
 * Joins the descriptions of the two arcade games and of their pop-ups into one list, the games
 * first, then the pop-ups.
 */
#include "game/shell/screen_needs.h"

#include "game/arcade/leap_popups.h"
#include "game/arcade/leap_screen.h"
#include "game/arcade/slide_popups.h"
#include "game/arcade/slide_screen.h"

#include <algorithm>
#include <iterator>

std::vector<ScreenNeeds> arcadeScreens() {
    std::vector<ScreenNeeds> all{LeapScreen::needs(), SlideScreen::needs()};
    for (auto screens : {leapPopUps, slidePopUps}) std::ranges::move(screens(), std::back_inserter(all));
    return all;
}
