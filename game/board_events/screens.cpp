#include "game/shell/screen_needs.h"

#include "game/board_events/home_find.h"
#include "game/board_events/home_popups.h"
#include "game/board_events/home_screens.h"
#include "game/board_events/open_box_popups.h"
#include "game/board_events/open_box_screens.h"

#include <algorithm>
#include <iterator>

std::vector<ScreenNeeds> boardEventScreens() {
    std::vector<ScreenNeeds> all = boxPopUps();
    all.push_back(OpenBoxScreen::needs());
    all.push_back(BreatheOpenBoxEnclosingPass::needs());
    for (auto screens : {homesToFurnish, homePopUps, homeFindPages})
        std::ranges::move(screens(), std::back_inserter(all));
    return all;
}
