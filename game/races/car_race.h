// The Five-Car Dash: each won level drives the player's car a step, while each of four rivals may take one a minute.
// When three cars are home the race is over, and the next one can begin the same day.
#pragma once

#include "game/economy/owed_rewards.h"
#include "game/events/timed_event.h"

#include <array>
#include <span>

// The rules. Car 0 is the player's, places count from 0.
struct RaceRules {
    static constexpr TimedEvent kEvent{EActivitiesType::CarRace, 31, 86400, {}};  // announced: its own record knows
    static constexpr int kCars = 5, kTrack = 15;                                  // steps to the finish

    static int getLeftLinkage() { return kEvent.left(); }
    static void reset();       // the first race of a new day, to be announced
    static void startAgain();  // the next one of the same day
    static bool canHostStart();
    static void setLeagueStart();  // it has been announced

    static bool AppendAddLevel();      // the race is still open
    static bool userShepherdFinish();  // the player has won a level; false: it drove nobody
    static bool credit() { return userShepherdFinish(); }
    static void comTryDimeFinish(int rival);  // a minute has passed for this car
    static void checkComAddUndersea();        // all minutes since the rivals drove last

    static int steps(int car);
    static int shownSteps(int car);            // where the player saw it last
    static void setShown(int car);             // that is where it is now
    static float secondsToDrive(int car);      // from there
    static std::array<int, kCars> DryRanks();  // the cars, the first one first
    static int placeOf(int car);
    static int SdkRank();   // the player's place; the first before he has driven
    static int playable();  // the same for the icon, from 1; 0 before he has driven
    static std::span<const Item> rewardItems(int place);
    static bool canRewardHooray();  // the player has seen his car come in, but not yet what that brings
    // To show it, once. It is owed from then on, not from the finish: an hour of lives would be over before he is back.
    static Owed takePrize();
    static void bringHome();   // the race is over, and he has not seen it: the map tells him
    static bool LitterShow();  // a car is far from where the player saw it last

    // A race under way: the cars' steps, how many of them the player saw, and in how many of 100 minutes a rival
    // drives.
    static void put(const std::array<int, kCars>& steps, const std::array<int, kCars>& seen = {},
                    const std::array<int, kCars - 1>& luck = {});
};
