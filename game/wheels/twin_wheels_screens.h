// The Twin Wheels in their cave. The rules have decided and owe what a spin brings; this shows it.
#pragma once

#include "game/events/event_screen.h"
#include "game/shell/screen_needs.h"
#include "game/wheels/prize_wheel.h"
#include "game/wheels/twin_wheels.h"

class TwinWheelsScreen : public EventScreen {
public:
    static constexpr const char* kName = "twin_wheels";
    static ScreenNeeds needs();
    static void bought(engine::Node& scene);  // the offer, if one is open, has done its work
    bool init();
    void stand(int segment);  // both, at once

private:
    void ScheduleDisplay() override;
    void showSpins();  // that wait
    void showCrystals();
    void spin();
    void showWonPage(const TwinSpin& won);
    void onDeviceClaimed(int segment);  // a crystal flies there
    void leave();

    PrizeWheel *coins_ = nullptr, *shots_ = nullptr;
    bool offered_ = false;
};

// On the map as long as the day lasts or a bought spin waits.
class TreasureWheelCom : public EventIcon {
public:
    using EventIcon::EventIcon;
    void ScheduleDisplay() override;
};
constexpr MapIcon twinWheelsIcon(int number) {
    MapIcon row = eventIcon<MixupAdlTreasureWheel, TwinWheelsScreen, TreasureWheelCom>(number, "twin_wheels_icon",
                                                                                       "wheels/twin_icon.csb");
    row.there = MixupAdlTreasureWheel::there;
    row.late = true;
    return row;
}

std::vector<ScreenNeeds> twinWheelsPages();
