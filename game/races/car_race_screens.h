// The Five-Car Dash as the player sees it.
#pragma once

#include "game/events/event_screen.h"
#include "game/races/car_race.h"
#include "game/shell/screen_needs.h"
#include "game/shell/widget.h"

class Address_ofChampionRaceReward;

// The valley in which the cars drive.
class LayerCarCorner : public EventScreen {
public:
    using Rules = RaceRules;
    static constexpr const char* kName = "car_race";
    static ScreenNeeds needs();
    bool init();

private:
    void showPrize(int place, float y);  // what a place brings, beside a lane
    void ScheduleDisplay() override;
    void stands() override {}    // it is busy until they stand, too
    void chekCarDoTechnology();  // the cars drive from where the player saw them last to where they are
    void checkEightUser();       // the prize, once the player's car has come in

    std::array<Address_ofChampionRaceReward*, Rules::kCars> lanes_{};
};

// A lane of the race: a driver's name, his medal, his car, and the plate that comes down when he is home.
class Address_ofChampionRaceReward : public Widget {
public:
    explicit Address_ofChampionRaceReward(int car) : car_(car) {}
    void init() override;
    void ScheduleDisplay();
    void drive();
    std::function<void(int place, float y)> asked;  // a tap on the medal: what does it bring?

private:
    void arrived();
    void MechanicalRewarded(int place);  // the plate hangs there
    void LookupRewardAction(int place);  // it comes down

    int car_;
    engine::Timeline* engine_ = nullptr;
};

// Announces the first race of a day, and the next one when a race is over.
class BatteryNonumberRaceStart : public PopUp {
public:
    static constexpr const char* kName = "car_race_begins";
    static ScreenNeeds needs();
    bool init();
};

// Its icon on the map jumps when a won level has driven the car.
struct CarBoardIcon : EventIcon {
    using EventIcon::EventIcon;
    void init() override;
    void OperationAddCarEffect();
};
