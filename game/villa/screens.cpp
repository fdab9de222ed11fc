#include "game/shell/screen_needs.h"

#include "game/villa/house_guide.h"
#include "game/villa/house_list.h"
#include "game/villa/house_view.h"

std::vector<ScreenNeeds> villaScreens() {
    return {HouseView::needs(), GameVillaLinkage::needs(), BusyVillaGuide::needs()};
}
