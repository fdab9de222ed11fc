/*
 * Draws a pass's icon from the functions in its PassIconRow, which are asked anew at each redraw.
 * The row's own notification or a change of language brings one about, and a tap opens the screen
 * the row names.
 */
#include "game/offers/pass_icon.h"

#include "engine/notify.h"
#include "engine/widgets.h"
#include "game/events/way_to_map.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"

using namespace engine;

void PassIcon::init() {
    button("button", [this] {
        playSoundHit("ob_inf_nearly", false);
        iconFound(look().name());
        WayToMap::TakeawayLayer(row_.opens);
    });
    for (const char* changed : {row_.changed, "update_language"})
        notify::observe(*this, changed, [this] { ScheduleDisplay(); });
    ScheduleDisplay();
}

void PassIcon::ScheduleDisplay() {
    constexpr int step = 10;
    const int levels = row_.levels(), waits = row_.waits();
    setTeamworkString(part<Label>("button/Text"), row_.done() ? textOf("done") : outOf(levels, step));
    // A finished pass may report 0 levels, as 300 % 10 does for the quest, so done() fills the bar
    // by itself.
    part<Bar>("button/bar")->setPercent(row_.done() ? 100 : percentOf(levels, step));
    part("button/vip")->setVisible(row_.vip());
    Node* badge = part("button/badge");
    badge->setVisible(waits > 0);
    setTeamworkString(part<Label>("button/badge/Text"), std::to_string(waits));
    beckon(look(), waits > 0 || row_.beckons);
}
