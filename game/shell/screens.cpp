#include "game/shell/screens.h"

#include "game/home/guide_bubble.h"
#include "game/home/title_scene.h"
#include "game/level_flow/hud.h"
#include "game/shell/language_picker.h"
#include "game/shell/message.h"
#include "game/shell/quit_game.h"
#include "game/shell/settings_menu.h"

std::vector<ScreenNeeds> allScreens() {
    return {TitleScene::needs(),   LayerHoldUI::needs(),     OutBubbleGratefulGuide::needs(),
            LayerPlanRub::needs(), CheappeuagesPen::needs(), LayerCursorJustGatekeeper::needs(),
            LayerQuitFlag::needs()};
}
