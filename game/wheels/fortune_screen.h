// What the wheels of fortune and the train share on their screens.
#pragma once

#include "game/economy/owed_rewards.h"
#include "game/events/event_screen.h"

#include <functional>
#include <span>
#include <string_view>

// Shows what has been won, until it has flown to the purses; then calls.
void showWon(engine::Node& over, std::span<const Item> won, const Owed& owed, std::function<void()> then);

class FortuneScreen : public EventScreen {
protected:
    // A spark, to where something grows. How long it takes.
    float flySpark(engine::Node& from, engine::Node& to);
};
