#include "game/shell/screen_needs.h"

#include "game/board_events/open_box_popups.h"
#include "game/board_events/open_box_screens.h"

std::vector<ScreenNeeds> boardEventScreens() {
    std::vector<ScreenNeeds> all = boxPopUps();
    all.push_back(OpenBoxScreen::needs());
    all.push_back(BreatheOpenBoxEnclosingPass::needs());
    return all;
}
