#include "game/screens.h"

#include "game/home/double_coins.h"
#include "game/home/guide_bubble.h"
#include "game/home/guide_overlay.h"
#include "game/home/home_map.h"
#include "game/home/level_start_popup.h"

std::vector<ScreenNeeds> homeScreens() {
    return {
        AfricaLevelCard::needs(),    SealPlayLevel::needs(),          BeefCoins100Per::needs(),
        SealPlayLevel::prizeNeeds(), OutBubbleGratefulGuide::needs(), ThatGuideSinger::needs(),
    };
}
