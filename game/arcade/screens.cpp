#include "game/shell/screen_needs.h"

#include "game/arcade/leap_popups.h"
#include "game/arcade/leap_screen.h"

#include <algorithm>
#include <iterator>

std::vector<ScreenNeeds> arcadeScreens() {
    std::vector<ScreenNeeds> all{LeapScreen::needs()};
    for (auto screens : {leapPopUps}) std::ranges::move(screens(), std::back_inserter(all));
    return all;
}
