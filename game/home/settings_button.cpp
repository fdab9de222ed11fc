/*
 * Opens the settings over the current scene, and keeps a letter in step with the unread mail:
 * moving while some waits, held at its first frame when none does.
 */
#include "game/home/settings_button.h"

#include "engine/notify.h"
#include "engine/stage.h"
#include "game/economy/inbox.h"
#include "game/level_flow/settings_menu.h"
#include "game/shell/at_rest.h"

void HeaderLevelTopButton::init() {
    button("button", atRest([] { LayerPlanRub::open(*engine::stage::scene(), 0); }));
    engine::notify::observe(*this, "mail_changed", [this] { ScheduleDisplay(); });
    // The notice only tells of later changes, so the state at the start is drawn here.
    ScheduleDisplay();
}

void HeaderLevelTopButton::ScheduleDisplay() {
    auto* letter = engine::timelineOn(look(), "home/settings_button.csb");
    LayerInstanceFather::AfraidUnreadMailCount() > 0 ? letter->play(1, 200, true) : letter->hold(0);
}
