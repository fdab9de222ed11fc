// What the road and the houses of the Lantern Journey share: the die on its button, the dice that are left, the task,
// and bricks that fly from the die to a bar.
#pragma once

#include "game/dice_events/drawer.h"
#include "game/dice_events/journey_rules.h"
#include "game/economy/goods.h"
#include "game/events/event_screen.h"

#include <memory>

class JourneyScreen : public EventScreen {
public:
    void offerDice(float landed);  // to whoever has none left, when the last things have landed

protected:
    using Rules = JourneyRules;
    bool open(std::string_view layout, const Manner& manner = {});
    void ScheduleDisplay() override;
    virtual bool mayRoll() const { return true; }  // else something else stands in the place of the die

    virtual void thrown() {}  // the die flies
    // It has fallen, and shows its face.
    virtual void fallen(std::shared_ptr<const JourneyRoll> roll) = 0;
    // One after the other; `laid` is called when the last one lies.
    void showInorderAnimation(const JourneyRoll& roll, std::function<void()> laid);
    virtual void showBricks(int site, int bricks);
    void payCoins(const JourneyRoll& roll, engine::Vec2 from);  // they rise, and fly to the counter
    PrizeFlight flight();                                       // each to where it is counted
    static constexpr float kCoinsFly = 2.3f;
    // Free again; whoever has no die left is offered some.
    void allShown(float landed = 0.2f);

private:
    void rollDie();
    void showCount();
    void VeryDiceDisplay(bool golden, int face);

    Drawer roll_, noDice_;
};
