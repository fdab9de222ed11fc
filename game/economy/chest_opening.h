// A full chest of the home map. The first tap bursts it open, the second collects what rose from it: coins, a booster,
// and more coins. All of it is the player's from the moment the chest is here.
#pragma once

#include "game/economy/owed_rewards.h"
#include "game/shell/popup.h"
#include "game/shell/screen_needs.h"

#include <array>

namespace engine {
class Skeleton;
}

class LayerHangOpen : public PopUp {
public:
    bool init(int kind);  // 0: of won levels, blue. Else of stars, purple
    static ScreenNeeds needs();

private:
    void setType(int kind);
    void drawRewards();
    void burst();
    void collect();
    void offer(std::string_view says);  // the button, with this text
    void play(std::string_view animation, bool loop = false, float speed = 1);

    std::array<Item, 3> rewards_{};
    Owed owed_;
    engine::Skeleton* chest_ = nullptr;
    bool opened_ = false;
};
