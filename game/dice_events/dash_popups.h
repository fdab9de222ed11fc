// The pages of Dream Dash: how it is played, dice for sale, news, and prizes.
#pragma once

#include "game/dice_events/dash_rules.h"
#include "game/events/event_popups.h"
#include "game/shell/screen_needs.h"

struct ParentparentsDreamCapitalHelp {  // how it is played
    static engine::Node* create(engine::Node& over);
};

struct GameLonelyDashJourneyOptimizer {  // packs of dice
    static engine::Node* create(engine::Node& over);
};

struct GameDreamTwelfthJourneyBinComplete {  // one was bought
    static EventPage page(const std::vector<Item>& goods);
};

struct DashNews {
    static engine::Node* welcome(engine::Node& over, std::function<void()> gone);  // back after days: with a die
    static engine::Node* bonus(engine::Node& over);                                // the first purchase of a day
    static engine::Node* again(engine::Node& over, std::function<void()> gone);    // the next round
};

struct DashPrizes {
    static engine::Node* chest(engine::Node& over, const DashRoll& won, const PrizeFlight& flight,
                               std::function<void()> gone);
    static engine::Node* island(engine::Node& over, int island, const DashRoll& won, std::function<void()> gone);
    static engine::Node* round(engine::Node& over, const Owed& owed, std::function<void()> gone);
};

int starsIn(const std::vector<Item>& prizes);
std::vector<ScreenNeeds> dashPopUps();
