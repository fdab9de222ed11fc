// Lucky Drop: a ball falls through a tower of pins and pays what its slot holds. Five won levels give a drop, so do
// four likes for the guest, and a video; who can't wait pays for one. Free drops outlive the event's period.
#pragma once

#include "game/economy/owed_rewards.h"
#include "game/events/event_panels.h"
#include "game/events/timed_event.h"
#include "game/wheels/ball_fall.h"

#include <optional>

// What a tap on the button decides. It is the player's already; the screen shows it.
struct Dropped {
    Fall fall;
    Item prize;
    Owed owed;
};

struct DropRules {
    static constexpr TimedEvent kEvent{EActivitiesType::Jackpot, 50, 2 * 86400, "last_jack_showtime", 780};
    static constexpr int kPrice = 3500, kTicketsForDrop = 5, kLikesForDrop = 4;

    static int getLeftLinkage() { return kEvent.left(); }
    static void reset() {}      // nothing ends with a period
    static bool LitterShow();   // the map opens it by itself
    static void setProfiler();  // it has been opened

    static int freeDrops();
    static void MovingDrop(int n);  // more free drops, or fewer
    static int playable() { return freeDrops(); }
    static int ticket();
    static bool credit();  // a ticket for the won level; the fifth becomes a free drop
    static void mend();    // tickets that an older game left unturned
    static Plays plays() { return {freeDrops(), ticket(), kTicketsForDrop}; }

    // With a free drop, else for coins. Nothing: too few of both.
    static std::optional<Dropped> drop(double moment);
    static std::vector<Item> prizes(int slot);  // one of them

    static bool mayLike();  // three hours after the last time
    static bool like();     // whether it was the fourth, which brings a free drop
    static int likes();
    static float likedPercent(int likes);
    static int guest();  // drawn once, and stays
};
