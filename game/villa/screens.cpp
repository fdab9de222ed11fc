/*
 * Gathers the villa's screens in one list: first those of buildingScreens(), then the house view,
 * the linkage and the guide.
 */
#include "game/shell/screen_needs.h"

#include "game/villa/building_view.h"
#include "game/villa/house_guide.h"
#include "game/villa/house_list.h"
#include "game/villa/house_view.h"

std::vector<ScreenNeeds> villaScreens() {
    std::vector<ScreenNeeds> all = buildingScreens();
    for (auto needs : {HouseView::needs, GameVillaLinkage::needs, BusyVillaGuide::needs}) all.push_back(needs());
    return all;
}
