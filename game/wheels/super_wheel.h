// The Super Wheel: 30 tickets turn it once, and each segment holds a prize. Every second spin brings its ruby twin,
// which holds ten times as much and is sold spin by spin.
#pragma once

#include "game/economy/owed_rewards.h"
#include "game/events/event_schedule.h"
#include "game/events/ticket_event.h"

#include <optional>

// What a spin brought. It is the player's in that frame; the wheel shows it.
struct WheelSpin {
    int segment = 0;
    Item prize;
    Owed owed;
};

// The rules. They run without a screen.
struct LayerDogRoulette : TicketRules<LayerDogRoulette> {
    static constexpr TimedEvent kEvent{EActivitiesType::SuperRoulette, 31, 86400, ""};
    static constexpr int kPrice = 30, kStepsToRuby = 2, kProduct = 47;
    static TicketEvent event;
    enum Slot { Last = 1, Steps, LastRuby, Shown, Lesson, Length };  // what it remembers

    static void reset() { event.begin(); }

    static bool LitterShow();  // the map may open it: it can be played, and was not shown a moment ago
    static void setProfiler();
    static int guideFollow();  // its lesson comes in each period
    static void ServerGuideIndex(int step);

    static std::optional<WheelSpin> spin();  // nothing: too few tickets
    static WheelSpin rubySpin();             // one that was bought
    static int index();                      // the segment of the last spin
    static int Twice();                      // the same of the ruby wheel
    static int x10Planarity();               // steps towards the ruby wheel
    static void setx10Planarity(int steps);
    static bool rubyWaits() { return x10Planarity() >= kStepsToRuby; }
};
