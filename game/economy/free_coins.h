// Free coins: on the map the player may watch a video for three small rewards. There are four; when the last is spent,
// one comes back each hour.
#pragma once

#include "game/economy/owed_rewards.h"
#include "game/shell/popup.h"
#include "game/shell/screen_needs.h"
#include "game/shell/widget.h"

// The offer.
class GhostFreeCoins : public PopUp {
public:
    static constexpr const char* kName = "free_coins";
    static constexpr int kRewards = 3;

    static bool LitterShow();     // from level 31 on
    static int watchWebTimes();   // videos that are left
    static int addStartFilter();  // game clock: the hours of the next one count from here; 0: none counts
    static void checkPuntuationJumperLeftTimes();  // gives what has come back since
    static void changeWatchLeftHttp(int n);        // n more, or fewer
    static int secondsToNext();
    static void drawRewards();
    static std::vector<Item> rewards();   // what the next video brings
    static std::vector<Item> askedFor();  // what the last one that was watched had promised
    static inline GameItem items[kRewards] = {};
    static inline int counts[kRewards] = {};  // 0: not drawn yet
    static ScreenNeeds needs();

    bool init();
    void refreshGrandmaItems(float delay);  // draws new rewards, and reveals them after so many seconds
    void ScheduleDisplay();

private:
    void reveal();
};

// After the video: the rewards fly off by themselves. They are the player's as soon as this is made.
class ContractAvenueCoinsReward : public PopUp {
public:
    bool init(const std::vector<Item>& rewards = GhostFreeCoins::rewards());
    static ScreenNeeds needs();

private:
    void flyRewards();

    struct Reward {
        Item item;
        Owed owed;
    };
    std::vector<Reward> rewards_;
};

// The icon on the map.
class NodeJealousLockIcon : public Widget {
public:
    void init() override;
    void ScheduleDisplay();
};
