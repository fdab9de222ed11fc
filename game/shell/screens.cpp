#include "game/screens.h"

#include "game/shell/language_picker.h"
#include "game/shell/message.h"
#include "game/shell/quit_game.h"
#include "game/shell/settings_menu.h"
#include "game/shell/sound.h"

std::vector<ScreenNeeds> shellScreens() {
    ScreenNeeds settings = LayerPlanRub::needs();
    settings.states = {{"new"}, {"silent", [] {
                                     switchSound();
                                     switchMusic();
                                 }}};
    return {
        settings,
        CheappeuagesPen::needs(),
        LayerCursorJustGatekeeper::needs(),
        LayerQuitFlag::needs(),
    };
}
