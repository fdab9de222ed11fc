/*
 * Builds the map's icons from their rows, places them and keeps countdowns current. An icon's name
 * is its key: makeIcons() stores it on the node, and placeIcons() finds the node by it, so rows
 * without an icon take no place.
 */
#include "game/events/map_icons.h"

#include "game/shell/at_rest.h"
#include "game/shell/node_helpers.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"
#include "game/shell/values.h"

using namespace engine;

void makeIcons(std::span<const MapIcon> rows, Node& panel, bool late) {
    for (const MapIcon& row : rows) {
        // A second call adds no icon twice, since a name that is already on the panel is skipped.
        if ((late && !row.late) || panel.child(row.name) || !row.there()) continue;
        row.bind(*panel.add(layoutOrNothing(row.look), 0, std::string(row.name)));
    }
}

void placeIcons(std::span<const MapIcon> rows, Node& panel, IconPlaces places) {
    for (const MapIcon& row : rows) places.place(panel.child(row.name));
}

void beckon(Node& icon, bool does) {
    constexpr int pulse = 1;
    if (!does) {
        icon.stopActions(pulse);
        // The pulse may have been stopped in the middle of a swell, at up to 1.09.
        icon.setScale(1);
    } else if (!icon.hasActions(pulse)) {
        icon.run(forever(sequence({ease(Ease::SineInOut, scaleTo(0.3f, 1.09f)), ease(Ease::SineInOut, scaleTo(0.3f, 1)),
                                   delay(0.9f)})),
                 pulse);
    }
}

void CountdownIcon::init() {
    button("button", atRest([this] {
               playSoundHit("ob_inf_nearly", false);
               iconFound(look().name());
               onEveningTouch();
           }));
    ScheduleDisplay();
    every(1, "ScheduleDisplay", [this](float) { ScheduleDisplay(); });
}

// It goes on each second while hidden, so the icon returns by itself when left() rises above 0
// again.
void CountdownIcon::ScheduleDisplay() {
    const int seconds = left();
    look().setVisible(seconds > 0);
    if (seconds > 0) setTeamworkString(part<Label>("Text"), timeText(seconds));
}

std::string CountdownIcon::timeText(int seconds) { return getCriticalString(seconds); }
