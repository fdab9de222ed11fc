// A chest hops in, bursts open and shows what is in it. It is the player's already; the button lets it fly to where it
// is counted.
#pragma once

#include "game/economy/owed_rewards.h"
#include "game/shell/popup.h"
#include "game/shell/screen_needs.h"

#include <functional>
#include <vector>

class LayerCarCoffee : public PopUp {
public:
    // `taken` is called once all of it has flown.
    static void open(engine::Node& parent, const OwedGoods& won, std::function<void()> taken);
    static ScreenNeeds needs();
    bool init(OwedGoods won, std::function<void()> taken);

private:
    void showRewards();
    void collect();

    OwedGoods won_;
    std::vector<engine::Node*> icons_;
    std::function<void()> taken_;
};
