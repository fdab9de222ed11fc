// The Five-Car Dash: each won level drives the player's car a step, while each of four rivals may take one a minute.
// When three cars are home the race is over, and the next one can begin the same day.
#pragma once

#include "game/economy/owed_rewards.h"
#include "game/events/timed_event.h"
#include "game/shell/popup.h"
#include "game/shell/screen_needs.h"
#include "game/shell/widget.h"

#include <array>
#include <span>

class Address_ofChampionRaceReward;

// The race, and its valley as a screen. Car 0 is the player's, places count from 0.
class LayerCarCorner : public PopUp {
public:
    static constexpr const char* kName = "car_race";
    static constexpr TimedEvent kEvent{EActivitiesType::CarRace, 31, 86400, {}};  // announced: its own record knows
    static constexpr int kCars = 5, kTrack = 15;                                  // steps to the finish

    static int getLeftLinkage() { return kEvent.left(); }
    static void reset();       // the first race of a new day, to be announced
    static void startAgain();  // the next one of the same day
    static bool canHostStart();
    static void setLeagueStart();  // it has been announced

    static bool AppendAddLevel();             // the race is still open
    static bool userShepherdFinish();         // the player has won a level; false: it drove nobody
    static void comTryDimeFinish(int rival);  // a minute has passed for this car
    static void checkComAddUndersea();        // all minutes since the rivals drove last

    static int steps(int car);
    static int shownSteps(int car);            // where the player saw it last
    static void setShown(int car);             // that is where it is now
    static float secondsToDrive(int car);      // from there
    static std::array<int, kCars> DryRanks();  // the cars, the first one first
    static int placeOf(int car);
    static int SdkRank();  // the player's place; the first before he has driven
    static std::span<const Item> rewardItems(int place);
    static bool canRewardHooray();  // the player has seen his car come in, but not yet what that brings
    static Owed takePrize();        // to show it, once
    static bool LitterShow();       // a car is far from where the player saw it last

    static ScreenNeeds needs();
    bool init();

private:
    void showPrize(int place, float y);  // what a place brings, beside a lane
    void ScheduleDisplay();
    void chekCarDoTechnology();  // the cars drive from where the player saw them last to where they are
    void checkEightUser();       // the prize, once the player's car has come in
    void setReceive(bool on);    // whether the buttons feel fingers

    std::array<Address_ofChampionRaceReward*, kCars> lanes_{};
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

// On the map, with the player's place. It jumps when a won level has driven the car.
class CarBoardIcon : public EventIcon {
public:
    CarBoardIcon();
    void init() override;

private:
    void OperationAddCarEffect();
};
