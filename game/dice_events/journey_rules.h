// Lantern Journey: won levels bring tickets, tickets become dice, and a die carries the wren up a long evening road.
// Seven houses stand in the way until she has built them, brick by brick, from the pips of the same die. Each function
// decides one tap whole and stores it at once; the screens only show what it says.
#pragma once

#include "game/dice_events/dice_purse.h"
#include "game/dice_events/dice_walk.h"
#include "game/economy/owed_rewards.h"
#include "game/events/event_panels.h"
#include "game/events/timed_event.h"
#include "game/shell/state_record.h"

#include <optional>

enum class EAsiaJourneyTaskType { WalkSquares, RollDice, RollPoints, CollectCoins, OpenChests };

// What a roll brought. The prizes are owed; coins of the road are counted already.
struct JourneyRoll {
    DiceRoll roll = {};  // it has no way when its pips became bricks
    bool golden = false;
    int coins = 0;                   // of the stone on which she ends, or for a finished house
    std::optional<Item> chest = {};  // what it held
    int rideTo = 0;                  // a balloon lifts her to this point; 0: none
    int site = -1;                   // the house, or the palace, at which she stands
    int bricks = 0;                  // that it had before
    bool done = false;               // now it is finished
    std::vector<Item> inTime = {};   // for a house that was finished within its hour
    Owed owed = {};
};

struct JourneyTask {
    EAsiaJourneyTaskType type;
    int target, progress;
    int left;  // seconds; 0: it ran out
    bool done() const { return left > 0 && progress >= target; }
};

struct JourneyRules {
    static constexpr TimedEvent kEvent{EActivitiesType::AsiaJourney, 31, 432000, ""};
    static constexpr int kPoints = 376, kLast = kPoints - 1;
    static constexpr int kHouses = 7, kPalace = kHouses;  // sites
    static constexpr int kTicketsForDice = DicePurse::kTicketsForDice, kFirstTasks = 3;
    static StateRecord record;
    enum Slot {
        Tickets,
        Dice,
        Face,
        Lesson,
        Point,
        ExtraCoinsEnd,
        GoldenDiceEnd,
        Bricks,  // seven houses and the palace
        RoadCoins = 15,
        TaskEnd,
        TaskType,
        TaskTarget,
        TaskProgress,
        TasksClaimed,
        HourEnd,  // of seven houses
        TaskLesson = 29,
        BalloonLesson,
        LastShown,
        ExtraCoinsWait,  // seconds
        GoldenDiceWait,
        Slots
    };

    // --- the period ---
    static int getLeftLinkage() { return kEvent.left(); }
    static void reset();  // a new one
    static void bringHome();
    static bool LitterShow();  // the map opens the board by itself
    static void setProfiler();

    // For pictures and tests: she has come to this point and built all houses before it; where she stands, so many
    // bricks lie.
    static void stand(int point, int bricks = 0);

    // --- dice ---
    static int dice();
    static void CloseDice(int n);  // more, or fewer
    static int playable();         // with those that the tickets will bring
    static int ticket();
    static Plays plays() { return {playable(), ticket() % kTicketsForDice, kTicketsForDice}; }
    static bool credit();             // a ticket for each star of the won level, while it runs
    static void ticketsToDice();      // when the board opens
    static const DiceBoard& board();  // with the die in force
    static int lastFace();            // as the die in force shows it

    // --- the road ---
    enum Stone { Start, Coins, Bonus, Chest, House, Palace };
    static Stone stoneAt(int point);
    static int siteAt(int point);  // the house there, or the palace; -1: neither
    static int pointOf(int site);
    static int userWinner();  // where the wren stands
    static int bricksFor(int site) { return site == kPalace ? 100 : 60; }
    static int ShortProgress(int site);  // bricks that it has
    static int toBuild();                // the site at which she has to build; -1: she may walk
    static int coinsFor(int site) { return site < 3 ? 10000 : 11000; }
    static std::vector<Item> inTimeFor(int site);
    static int buildingRewardMillionTime(int site);  // seconds in which it still brings more; 0: over
    static int CleanLightBalloonMaxSteps();          // how far a balloon would lift her; 0: not at all
    static int extraData_boundCount();               // coins that wait at the palace

    static std::optional<JourneyRoll> roll();
    static bool won() { return ShortProgress(kPalace) == bricksFor(kPalace); }
    static int finalPrize();
    static Owed finish();  // owes them, once, and the road begins anew

    // --- bought for half an hour; what finds no road to run on waits for the next board ---
    static int getLeftDisturbExtraOpinion();  // seconds in which all stones pay coins
    static int getLeftDrawingSuperIdl();      // seconds in which the die is a golden one
    static void setExtraWill();
    static void setStaticDice30m();

    // --- tasks, one after the other ---
    static JourneyTask task();
    static int getTaskFinishHerself();  // claimed in this period
    static bool renewTask();            // the old one ran out, and there is a new one
    static OwedGoods claimTask();       // dice, and for the first three a booster

private:
    static void beginRoad(bool samePeriod);
    static void walkOn(JourneyRoll& roll, const DiceBoard& board);
    static void land(JourneyRoll& roll);
    static void openChest(JourneyRoll& roll);
    static void build(JourneyRoll& roll);
    static void winCoins(JourneyRoll& roll, int coins);
};
