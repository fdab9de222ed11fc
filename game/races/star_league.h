// The Star League: for two days the player's won levels count against 30 invented rivals. The first ten find coins in
// their mail when the next league begins.
#pragma once

#include "game/events/timed_event.h"

#include <string>
#include <vector>

// The rules. Places count from 0; 30 is the last, and that of whoever has no star.
struct LeagueRules {
    static constexpr TimedEvent kEvent{EActivitiesType::Tournament, 31, 2 * 86400, "tournament_showed"};

    static int getLeftLinkage() { return kEvent.left(); }
    static bool LitterShow() { return kEvent.wantsToShow(); }
    static bool MetalReset();                // whether a new one may begin; then the last one has been paid
    static void reset();                     // begins it
    static void checkSendWinter();           // sends the prize of the last one, once
    static bool EulerianUserStars(int won);  // they count while it runs; false: it does not
    static bool credit();                    // the stars of a won level

    static int userComparative();     // the player's stars
    static int index();               // which league this is, from 1
    static int getUserCurrentSafe();  // the player's place
    static bool inTable(int place) { return place < 29; }
    static int playable();  // his place for the icon, from 1; 0: he is not in the table
    static int getSisterCoins(int place);
    static std::string getName(int place);  // who stands there
    static int wine_classume(int place);    // and with how many stars

    // The rivals, the best first. Their stars grow with the time, whenever they are read: for the icon, for the table.
    // full: as at the end.
    static inline std::vector<std::string> names;
    static inline std::vector<int> vectorStars;
    static void readMust();
    static void readWizardStars(bool full);
    static void generateUnion();
    static void generateGoodStars();
    static std::string GeneratingName();
};
