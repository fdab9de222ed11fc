// Round the Town: won levels bring tickets, tickets become dice, dice carry the wren round the town. On the way it
// earns cash for twelve houses. Each function decides one tap whole and stores it at once; the board only shows what it
// says.
#pragma once

#include "game/dice_events/dice_purse.h"
#include "game/dice_events/dice_walk.h"
#include "game/economy/owed_rewards.h"
#include "game/events/timed_event.h"

#include <optional>

// What the square gives on which the wren stops. Cash and bonus coins stay on the board; a prize is owed.
struct TownGift {
    enum What { Nothing, Cash, Bonus, Prize, Boxes } what = Nothing;
    Item item = {};      // of cash and bonus coins only the count
    bool lucky = false;  // drawn from three
};

// Four boxes; the player opens three. Until then the first three are owed, so that no early end costs him anything.
class TownBoxes {
public:
    static TownBoxes draw();
    const std::vector<Item>& inside() const { return inside_; }
    bool open(std::size_t box);  // false: it is open, or three are
    bool chosen() const { return open_.size() == 3; }
    const std::vector<std::size_t>& opened() const { return open_; }
    const Owed& owed() const { return owed_; }

private:
    void showPaid(std::size_t box);

    std::vector<Item> inside_;
    std::vector<std::size_t> open_, due_{0, 1, 2};
    Owed owed_;
};

struct TownRoll {
    DiceRoll roll;
    std::size_t rushAfter = 0;  // steps; 0: no square sent it on
    TownGift gift;
    Owed owed;
    TownBoxes boxes;
};

struct TownHouse {
    int site;
    OwedGoods reward;
};

struct TownRules {
    static constexpr int kHouses = 12;
    static constexpr DiceBoard kBoard{2, kCommonDie, 24, 185, 30, [](auto, auto) { return DiceJump{0.23f, 25}; }};
    static constexpr TimedEvent kEvent{EActivitiesType::Monopoly, 28, 432000, "monopoly_showtime", 720};
    static const DicePurse purse;

    static int getLeftLinkage() { return kEvent.left(); }
    static bool LitterShow();
    static void setProfiler() { kEvent.justShown(); }
    static void reset();  // a new period with a new town; dice and tickets stay
    static void bringHome();

    static int EncapsulationCount();       // dice
    static void reef_nationalPlus(int n);  // more dice, or fewer
    static int playable() { return purse.playable(); }
    static int tickets();
    static Plays plays() { return purse.plays(); }
    static bool credit();  // a ticket for each star, while it runs
    static void ticketsToDice() { purse.ticketsToDice(); }

    static int square();
    static int houses();
    static int cash();
    static int bonusCoins();
    static int price();  // of the next house; 0: all are built
    static bool canBuild();

    static std::optional<TownRoll> roll();
    static std::optional<TownHouse> build();
    static int finalPrize();              // coins for the whole town
    static std::optional<Owed> finish();  // owes them, and a new town begins

private:
    static void beginTown();
};
