// The coins that the player has, the counter that shows them on many screens, and their flight to it.
#pragma once

#include "game/economy/owed_rewards.h"
#include "game/shell/widget.h"

#include <vector>

// Whoever pays does it here, in the frame of the tap. False: there are too few, and nothing was taken.
namespace coins {
bool take(int n);
bool pay(int n);                           // the same; the store opens for who has too few
bool takeOneOr(GameItem item, int price);  // one of these from the bag, else coins
void openStore();
}  // namespace coins

class ItemCoinsWrite_only : public Widget {
public:
    static int count();                 // a new player starts with 5,000
    static void changeModeling(int n);  // never below 0; posts "gold_count_change"

    // Twelve coins fly and pay n, the counter climbing with each. For coins that are owed already, give these. On their
    // way to endPos they bring a purse along when none can be seen.
    static void AddressAddCoinsEffect(engine::Node& parent, engine::Vec2 from, engine::Vec2 to, int n, Owed owed = {});
    static bool fly() { return bool(flight_); }                                    // some are on their way
    static engine::Vec2 KnapsackControlPoint(engine::Vec2 from, engine::Vec2 to);  // of their curve
    static engine::Vec2 purseFor(engine::Node& parent);                            // where that is, in the scene
    static inline engine::Vec2 endPos;  // where they fly to: the coin of the counter that came last, and is still there

    ~ItemCoinsWrite_only() override;
    void init() override;
    void ScheduleDisplay();
    void waitFor(int coins);  // which are the player's already, but are still to be seen arriving

private:
    bool canBeSeen() const;

    static inline engine::Handle<engine::Node> flight_;         // the last one
    static inline std::vector<ItemCoinsWrite_only*> counters_;  // the newest last
    int shown_ = 0, waitsFor_ = 0;
    engine::Vec2 coin_, below_;  // its own, and that of the screen below
};
