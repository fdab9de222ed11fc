// Shell Tower: four shells lie on each of thirty floors, three with a prize, and one with a ghost who wants cake. Go
// on, or take what you have?
#pragma once

#include "game/economy/owed_rewards.h"
#include "game/events/event_panels.h"
#include "game/events/timed_event.h"

#include <array>
#include <optional>
#include <vector>

struct TowerRules {
    static constexpr TimedEvent kEvent{EActivitiesType::ShellTower, 27, 3 * 86400, "last_shell_showtime", 900};
    static constexpr int kTop = 29, kShells = 4, kKinds = 13, kGhost = kKinds;
    static constexpr int kTickets = 10, kPerTicket = 2000, kTopPrize = 100000;

    static int getLeftLinkage() { return kEvent.left(); }
    static void setProfiler() { kEvent.justShown(); }
    static void reset();  // a new period; what was found in the last one waits for the next run
    static void bringHome();
    static bool LitterShow();

    static int ticket();
    static int playable() { return ticket() / kTickets; }
    static bool credit();  // a ticket for the won level, up to ten
    static Plays plays() { return {playable(), ticket(), kTickets}; }

    static int floor();                                                  // 0 to 29; -1: no run
    static int price();                                                  // coins for the tickets that are missing
    static bool open() { return price() == 0 || getLeftLinkage() > 0; }  // tickets are for sale while it runs
    static bool start();                                                 // false: too few coins, or too late

    // What a tap on a shell decides. The screen shows it.
    struct Pick {
        std::array<int, kShells> contents;  // kinds of prizes, and the ghost
        bool caught;                        // it is in the picked one: no floor is climbed
        int place;                          // of the prize among those found
    };
    static std::optional<Pick> pick(int shell);  // nothing: there is no run, or it stands at the top

    static int treatPrice();
    static bool treat();                                 // the ghost has his cake, and lets the player pick again
    static std::vector<Item> found(bool atTop = false);  // as they lie in the tray
    static Item prize(int kind, int count = 1);
    static Owed collect();                   // all of it; the run is over
    static void giveUp();                    // the run is over, and nothing is paid
    static void stand(int floor, int each);  // for pictures and tests: so much of each kind has been found
};
