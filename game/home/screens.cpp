#include "game/screens.h"

#include "game/home/guide_bubble.h"
#include "game/home/title_scene.h"

std::vector<ScreenNeeds> homeScreens() {
    return {
        TitleScene::needs(),
        OutBubbleGratefulGuide::needs(),
    };
}
