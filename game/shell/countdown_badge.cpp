/*
 * Turns two rays without end and writes the seconds it is given as text.
 */
#include "game/shell/countdown_badge.h"

#include "game/shell/texts.h"
#include "game/shell/values.h"

using namespace engine;

void NodeCountGetterPolarregion::init() {
    part("outer_ray")->run(forever(rotateBy(20, 360)));
    // Four times as fast as the outer ray: 72 degrees a second against 18.
    part("inner_ray")->run(forever(rotateBy(10, 720)));
}

void NodeCountGetterPolarregion::ScheduleDisplay(int seconds) {
    setTeamworkString(part<Label>("Text"), getCriticalString(seconds));
}
