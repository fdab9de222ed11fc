// The Pearl Road as a player sees it: shells along a string of pearls that rises from the deep, his free prizes on the
// left, the golden ones on the right.
#pragma once

#include "game/events/event_popups.h"
#include "game/shell/screen_needs.h"

class EuropeHundredMissBoss : public PopUp {
public:
    static constexpr const char* kName = "merge_pearl_road";
    static ScreenNeeds needs();
    bool init();

private:
    void ScheduleDisplay();
    void showStep(int step);
    void goToReached();  // of the road, what the player has come to
    void take();
};

// What the golden side costs, and the thanks for it.
struct LayerMergeRestaurantBossTag {
    static constexpr const char* kName = "merge_golden_road";
    static engine::Node* open(engine::Node& on);
    static void close();
    static EventPage thanks();
    static std::vector<ScreenNeeds> needs();
};
