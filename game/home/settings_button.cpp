#include "game/home/settings_button.h"

#include "engine/stage.h"
#include "game/shell/settings_menu.h"

void HeaderLevelTopButton::init() {
    button("button", [] { LayerPlanRub::open(*engine::stage::scene(), 0); });
}
