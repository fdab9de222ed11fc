// The rewards of finished quests: their icons gather in a row, and fly off when the player takes them. They are his
// from the moment they are put in.
//
//     auto* quests = show<HeightQuestReward>(map, "quest_reward");
//     quests->WindRewardItem(GameItem::Coins, 500, widget.worldPosition());
//     quests->show();
#pragma once

#include "game/economy/owed_rewards.h"
#include "game/shell/popup.h"
#include "game/shell/screen_needs.h"

class HeightQuestReward : public PopUp {
public:
    static engine::Vec2 BoyRewardPosition(int n, int i);  // where icon i of a row of n stands on the screen
    static ScreenNeeds needs();

    bool init();                                                           // unseen until show()
    void WindRewardItem(GameItem item, int count, engine::Vec2 position);  // one more; its icon starts here
    void show();

private:
    void collect();

    struct Reward {
        Item item;
        Owed owed;  // but for coins, which fly together
        engine::Node* icon;
    };
    std::vector<Reward> rewards_;
    Owed coins_;
};
