// The Lantern Journey on the map. Its lantern sways when a roll was ready as the map came.
#pragma once

#include "game/dice_events/journey.h"
#include "game/events/timed_event.h"

class JourneyIcon : public EventIcon {
public:
    using EventIcon::EventIcon;
    void init() override {
        EventIcon::init();
        if (JourneyRules::playable() > 0)
            engine::timelineOn(look(), "dice_events/journey_icon.csb")->play(0, 180, true);
    }
};
