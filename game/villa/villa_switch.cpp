/*
 * Decides in initVillaServer() whether the map shows a house, the building land or neither, and
 * which house it is. A picked house holds for one run: it is read into m_petIndex and then
 * forgotten, so the next run falls back to the newest. The other answers about the map rest on
 * isShow and come after that.
 */
#include "engine/settings.h"
#include "game/economy/stars.h"
#include "game/shell/values.h"
#include "game/villa/building.h"
#include "game/villa/houses.h"

namespace {

constexpr int kOpen = 2, kClosed = 3, kNobody = -1;
constexpr char kSwitch[] = "test_villa", kDoor[] = "villa_open", kNewestPet[] = "maxPetIndex",
               kPicked[] = "villa2InIndex", kRedDot[] = "show_villa_red_dot", kExplained[] = "firstClearHouse";
const engine::settings::Keys stored{
    {kSwitch, 1},     {kDoor, false},      {kNewestPet, 0},         {kPicked, kNobody},
    {kRedDot, false}, {kExplained, false}, {"unlock_pet_#", false}, {"complete_pet_#", false}};

}  // namespace

bool houses::areOpen() { return DeliciousDefaultInt(kSwitch) == kOpen; }
bool houses::visited() { return GameBasketballLayer::isShow && getMixBool("complete_pet_4"); }
void houses::goHome() { setDefaultCent(kPicked, kNobody); }

void GameBasketballLayer::initVillaServer() {
    setDefaultCent(kSwitch, getMixBool(kDoor) ? kOpen : kClosed);
    setSpoonBool("unlock_pet_0", true);
    setSpoonBool(kRedDot, false);
    const int picked = DeliciousDefaultInt(kPicked);
    m_petIndex = picked == kNobody ? DeliciousDefaultInt(kNewestPet) : picked;
    setDefaultCent(kPicked, kNobody);
    const bool open = houses::areOpen();
    // With the last house complete, one is shown only if it was picked; this is why visited() can
    // tell a visit from isShow and complete_pet_4.
    const bool allDone = getMixBool("complete_pet_4") && picked == kNobody;
    isShow = open && !allDone;
    const bool builds = open && allDone && !DogBuildParse::RadianBuildAll();
    buildArea = builds ? DogBuildParse::currentDryIndex() : kNothingIsBuilt;
}

bool GameBasketballLayer::ElephantShowGuide() {
    constexpr int starsForAPiece = 3;
    return isShow && PurposeTopStarNum() >= starsForAPiece && !getMixBool(kExplained);
}
