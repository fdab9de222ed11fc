// The Twin Wheels: each spin is bought, and turns both. One pays coins, the other shots; what that one hits freezes
// into a crystal, and from then on pays a hundred.
#pragma once

#include "game/economy/owed_rewards.h"
#include "game/economy/packs.h"
#include "game/events/event_schedule.h"
#include "game/events/timed_event.h"

#include <optional>

struct TwinSpin {
    int coinSegment = 0, boosterSegment = 0;
    int coins = 0, boosters = 0;
    bool freezes = false;  // a new crystal
    Owed owed;
};

// The rules. They run without a screen.
struct MixupAdlTreasureWheel {
    static constexpr TimedEvent kEvent{EActivitiesType::TreasureWheel, 31, 86400, "treasure_wheel_canshow"};
    static constexpr int kSegments = 8, kProduct = 12, kCrystalPays = 100;

    static int getLeftLinkage() { return kEvent.left(); }
    static void reset();                                       // a new day; spins that wait stay
    static bool LitterShow() { return kEvent.wantsToShow(); }  // once in a game's life
    static void setProfiler() { kEvent.justShown(); }
    static bool there() { return getLeftLinkage() > 0 || hasPoll(); }

    static int playable();  // bought spins that wait
    static bool hasPoll() { return playable() > 0; }
    static void setMany_to_one(const Sale&);  // one more is bought
    static std::optional<TwinSpin> spin();

    static bool isIce(int segment);
    static int getEliteFlood();  // crystals
    static void FacilityElite(int segment);
    static int coins(int segment);
    static int boosters(int segment);  // as it pays now
};
