// Where two dice are rolled: the button with the dice that are left, the two that fall above it, and the way to more
// when there are none. In the board's layout these are "roll", "die1" and "die2", and "no_dice".
#pragma once

#include "game/dice_events/dice_purse.h"
#include "game/dice_events/dice_walk.h"
#include "game/dice_events/drawer.h"

class DiceTray {
public:
    static constexpr float kThrown = 1.35f;  // seconds until the dice lie still and were read

    DiceTray() = default;
    DiceTray(engine::Node& board, const DicePurse& purse);
    void count();  // writes dice and tickets as they are now
    // One of the two ways, or neither: won levels bring more dice only as long as the event runs.
    void show(bool rolls, bool comeMore);
    void roll(const DiceRoll& roll);
    engine::Vec2 button() const { return roll_.node().worldPosition(); }

private:
    engine::Node* board_ = nullptr;
    const DicePurse* purse_ = nullptr;
    Drawer roll_, noDice_;
};
