// The game's title, with a way into the level and to the settings.
#pragma once

#include "game/shell/scene_base.h"
#include "game/shell/screen_needs.h"

class TitleScene : public IceShopFacility {
public:
    TitleScene();
    static ScreenNeeds needs();
};
