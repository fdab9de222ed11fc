// The Super Wheel in its tent, and its ruby twin. The rules have decided and owe what a spin brings; these show it.
#pragma once

#include "game/economy/thanks.h"
#include "game/events/event_screen.h"
#include "game/lessons/guide_overlay.h"
#include "game/shell/screen_needs.h"
#include "game/wheels/prize_wheel.h"
#include "game/wheels/super_wheel.h"

#include <deque>

class SuperWheelScreen : public EventScreen {
public:
    static constexpr const char* kName = "super_wheel";
    static ScreenNeeds needs();
    bool init();

private:
    void ScheduleDisplay() override;
    void teach() override;
    void stands() override;
    void spin();
    void stopped(const WheelSpin& won, int steps);
    float flySpark();  // from the pointer to the ruby, in so many seconds
    void showSteps(int steps, bool atOnce);
    void openRuby();

    PrizeWheel* wheel_ = nullptr;
};

// Each purchase is a spin of it; several are shown one after the other.
class LayerSuperGarden : public PopUp {
public:
    static constexpr const char* kName = "ruby_wheel";
    static ScreenNeeds needs();
    // Draws the prize, and opens the wheel if need be.
    static void bought(engine::Node& scene, const thanks::Order& order);
    bool init();
    void spin(WheelSpin won);

private:
    void next();

    PrizeWheel* wheel_ = nullptr;
    std::deque<WheelSpin> spins_;  // the first is being shown
    bool turns_ = false;
};

std::vector<ScreenNeeds> superWheelPages();
