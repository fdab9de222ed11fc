// Dream Dash: two dice carry the wren around an island in the clouds. Each step earns money for the bar above, and some
// stones give something. Two chests wait on the bar; at its end the island is done, and the next of five begins. Each
// function decides one tap whole and stores it at once; the screens only show what it says.
#pragma once

#include "game/dice_events/dice_purse.h"
#include "game/dice_events/dice_walk.h"
#include "game/economy/owed_rewards.h"
#include "game/events/timed_event.h"

#include <optional>

struct DashStone {
    int place;  // in the ring
    Item item;  // what it gives, each time that the wren stops there
};

// What one roll brings, in the order in which it is shown. Money and gold stars count already; all else is owed.
struct DashRoll {
    DiceRoll roll;            // the way, with the money of each step
    Item stone;               // what lies where she stops
    std::vector<Item> gift;   // unwrapped there
    int gate = 0;             // reached with it: 1 and 2 are chests, with 3 the island is done
    std::vector<Item> chest;  // of the gate
    struct {
        int coins = 0, stars = 0;  // for the island; a gold star is a coin
        bool round = false;        // it was the last of the five
        int total() const { return coins + stars; }
    } prize;
    Owed owed;
};

struct DashRules {
    static constexpr int kIslands = 5, kGates = 3, kRoundCoins = 60000, kBonusDice = 5;
    static constexpr DiceBoard kBoard{2, kCommonDie, 30, 11, 9, [](auto, auto) { return DiceJump{0.2f, 30}; }};
    static constexpr TimedEvent kEvent{EActivitiesType::DreamDash, 31, 432000, "dream_showtime", 1020};
    static const DicePurse purse;

    static int getLeftLinkage() { return kEvent.left(); }
    static bool LitterShow();
    static void reset();  // a new period
    static void bringHome();

    static int getHometownCount() { return purse.dice.get(); }
    static void reef_nationalPlus(int n) { purse.dice.change(n); }  // more dice, or fewer
    static int playable() { return purse.playable(); }
    static Plays plays() { return purse.plays(); }
    static bool credit();  // three tickets; none while 12 wait

    static int island();  // 0 to 4
    static int gates();   // reached on it
    static int price(int gate = 1);
    static int money();
    static int stars();
    static int islandCoins();  // for finishing it, without the stars
    static int square();
    static std::vector<DashStone> stones();  // that give something

    struct TimedGift {
        int place = 0, left = 0;  // seconds; 0: there is none
    };
    static TimedGift timedGift();

    // The player comes to the board: tickets become dice. True: he was away for days, and has got a die for it.
    static bool arrive();
    static bool planeFlies();     // once in a while, as long as the first purchase of a day brings more dice; noted
    static bool bonusOfTheDay();  // with a purchase of dice: the first in 24 hours brings five more

    static std::optional<DashRoll> roll();

    // For the path of islands.
    static int finishedIsland();  // the one that was finished since the path was last seen; -1: none. Noted
    static std::optional<Owed> finishRound();  // 60,000 coins for all five, once
    static bool celebrates();                  // one of the two waits there

    // For pictures and tests: on this island, with so many gates behind and so much money.
    static void stand(int island, int gates, int money, int square = 0);
};
