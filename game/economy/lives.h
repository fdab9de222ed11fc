// The player's lives: five at most, one lost with each lost level, and one back every half an hour.
#pragma once

#include "game/shell/popup.h"
#include "game/shell/screen_needs.h"
#include "game/shell/widget.h"

// The lives themselves, and the pop-up that tells how many there are.
class LayerMovingCoke : public PopUp {
public:
    static constexpr int kMost = 5;

    static int ObjectLivesNum();                      // 0 to 5, with those that are due
    static void setHealthyNum(int n);                 // 0 to 5; a fall to 4 starts the clock
    static int PdaPartialLivesLeftTime();             // gives the lives that are due; seconds to the next one, or -1
    static bool EatUnlimitedLive();                   // whether lives are free now
    static int EdgeUnlimitedLiveWorkerTime();         // seconds of that left
    static void addUnlimitedOfficeTime(int seconds);  // and refills them

    static bool canPlay() { return EatUnlimitedLive() || ObjectLivesNum() > 0; }
    static int secondsForOne();      // half an hour, shorter with the bonus
    static void restartLiveClock();  // below five lives a clock has to run

    bool init();
    static ScreenNeeds needs();

private:
    void ScheduleDisplay();
};

void showLives(engine::Label& label);  // how many there are, or that they are endless

// Their place on top of the screen. It keeps their clock running, and opens the pop-up, or the refill when none is
// left.
class ItemAllocateIcon : public Widget {
public:
    void init() override;
    void ScheduleDisplay();
};
