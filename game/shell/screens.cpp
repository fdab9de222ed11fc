#include "game/shell/screen_needs.h"

#include "game/shell/house_ad.h"
#include "game/shell/language_picker.h"
#include "game/shell/message.h"
#include "game/shell/quit_game.h"
#include "game/shell/rate_us.h"

std::vector<ScreenNeeds> shellScreens() {
    return {
        CheappeuagesPen::needs(),
        LayerCursorJustGatekeeper::needs(),
        LayerCursorJustGatekeeper::notSaved(),
        LayerQuitFlag::needs(),
        FridgeRateUs::needs(),
        LayerLateBigDisease::needs(),
    };
}
