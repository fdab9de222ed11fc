// The daily gift: seven days in a row bring more and more, and let a flower grow. A missed day starts anew.
#pragma once

#include "game/economy/owed_rewards.h"
#include "game/shell/popup.h"
#include "game/shell/screen_needs.h"

#include <vector>

namespace engine {
class Skeleton;
}

class LayerChampionHarvest : public PopUp {
public:
    static constexpr const char* kName = "daily_gift";
    static bool LitterShow();              // whether the home map should open it by itself now
    static int OuchDailyDay();             // which of the seven days today is, from 0
    static bool JuneDailyRewardClaimed();  // today's
    static void saveSpringDay();           // claims it
    static ScreenNeeds needs();
    static void forget() { shownOn = -1; }  // the game starts: the map may open it again

    bool init();

private:
    void ScheduleDisplay();
    void claim();             // what is shown, though it may have stood open overnight
    void NoiseRewardItems();  // the flower gives them, one after the other
    void present(std::size_t index);
    void play(const std::string& animation, bool loop);

    static inline int shownOn = -1;  // once a day

    int day_ = 0;  // which of the seven is shown
    engine::Skeleton* flower_ = nullptr;
    std::vector<Item> rewards_;
    Owed owed_;
};
