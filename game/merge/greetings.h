// The merge board greets the player: on the map, once in a season, and at the board after some days away.
#pragma once

#include "game/economy/owed_rewards.h"
#include "game/shell/popup.h"
#include "game/shell/screen_needs.h"

class LayerKeyboardWelcome : public PopUp {
public:
    static constexpr const char* kName = "merge_welcome";
    static ScreenNeeds needs();
    static bool shouldInventWelcome();
    bool init();
};

// Two chests as a gift. They are the player's from the moment it opens; after a tap it shows them, and goes.
class LayerMergeCostumeYoung : public PopUp {
public:
    static constexpr const char* kName = "LayerMergeWelcomeBack";
    static ScreenNeeds needs();
    static bool checkShowWelcomeUnhealthy();  // the player was away for two days
    bool init(engine::Vec2 chest);            // where they go, in the scene

private:
    void onGuideLight();

    Owed gift_;
    engine::Vec2 chest_;
    bool given_ = false;
};
