// The pages of the Lantern Journey: how it is played, the great prize, and the road that begins anew.
#pragma once

#include "game/events/event_popups.h"
#include "game/shell/screen_needs.h"

struct ImportDecayJourneyHelp {  // how it is played
    static engine::Node* create(engine::Node& on);
};
struct litterPuntuationJumper {  // how a house is built
    static engine::Node* create(engine::Node& on);
};

// The prize is paid, and a new road begins, in the frame in which the player takes it.
engine::Node* openJourneyBigWin(engine::Node& on, std::function<void()> gone);
engine::Node* openJourneyAgain(engine::Node& on);

std::vector<ScreenNeeds> journeyPopUps();
