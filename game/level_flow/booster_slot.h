// A slot for one of the four boosters that are chosen before a level.
#pragma once

#include "engine/node.h"
#include "game/economy/items.h"
#include "game/shell/popup.h"

class SpoonPlayschedule : public engine::Node {
public:
    SpoonPlayschedule(GameItem item, const PopUp& on);
    void ScheduleDisplay();

    static void Unusual(GameItem item);  // the level begins: one is used up, unless it is free now or there is none

    static bool chosen(GameItem item);
    static bool fromStreak(GameItem item);  // a winning streak brings it: it cannot be chosen or left out
    // Chooses it, leaves it out again, or buys one and chooses it. False when the coins do not suffice.
    static bool choose(GameItem item);

private:
    void tapped();

    GameItem item_;
    engine::Node* slot_;
};
