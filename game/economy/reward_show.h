// Any number of rewards at once: they stand in rows, then fly off one after the other. They are the player's from the
// moment they are put in.
#pragma once

#include "game/economy/owed_rewards.h"
#include "game/shell/popup.h"
#include "game/shell/screen_needs.h"

#include <functional>
#include <span>

// Shows what has been won until it has flown to the purses; then calls, also when there is nothing to show.
void showRewards(engine::Node& over, const OwedGoods& won, std::function<void()> then = {});

class TerrificRewardMultiFrom : public PopUp {
public:
    bool init();
    void addMark(GameItem item, int n);                  // the same one twice is one icon with the sum
    void add(std::span<const Item> rewards, Owed owed);  // the same for what is owed already
    void show();                                         // once, when all are in
    static ScreenNeeds needs();

    std::function<engine::Vec2(GameItem)> to;  // where each is counted, in the scene; empty: at the coin counter
    std::function<void()> taken;               // called when all have arrived: the screen below may refresh itself

private:
    void put(Item reward);
    void LookupRewardAction();  // their icons fly off, one after the other
    void arrived();

    std::vector<Item> rewards_;
    std::vector<Owed> owed_;
    std::vector<engine::Node*> icons_;
};
