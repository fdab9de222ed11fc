// Now and then the map offers a video for coins.
#pragma once

#include "game/economy/owed_rewards.h"
#include "game/shell/free_hand.h"
#include "game/shell/popup.h"
#include "game/shell/screen_needs.h"

// The offer.
class LayerKnapsackfactoryTea : public PopUp {
public:
    static constexpr const char* kName = "video_offer";
    static bool LitterShow();  // whether it is due; counts how often it was asked, and says yes each 13th time
    static ScreenNeeds needs();
    bool init();
};

// One thing that a video has brought later than it could be used: a chest shows it as soon as his hand is free, over
// nothing but these.
void showVideoPrize(engine::Node& scene, GameItem prize, PopUps over = {});

// The thanks for it. The coins are the player's as soon as this is made; they fly when he closes it.
class LayerWatchSuggestExpressionComplete : public PopUp {
public:
    static ScreenNeeds needs();
    bool init();

private:
    void pay();
    Owed coins_;
};
