// Orders at the merge board: customers want two things, and pay with boosters, coins, or things that nothing else
// brings. They stay for four hours, and can be delivered as often as the player has what they want.
// On the isles they want one to three things, are there from the first day and for twelve hours, and a new customer
// comes for each that was served.
#pragma once

#include "game/economy/owed_rewards.h"
#include "game/merge/board/merge_board.h"

struct MergeOrderData {
    Item reward;
    std::vector<MergeItemData> wants;

    bool ready() const;  // the player has all of them
    bool operator==(const MergeOrderData&) const = default;
};

// What came of a delivery. Things for the board lie there already; all else is owed.
struct MergeDelivery {
    enum What { Missing, NoRoom, Delivered } what = Missing;
    Owed reward = {};
    std::vector<MergeCell> cells = {};
};

class MergeOrders {
public:
    static constexpr int kMost = 7, kRefreshPrice = 500, kPeriodSeconds = 4 * 3600;
    static constexpr int kIslesPeriodSeconds = 12 * 3600;

    static constexpr MergeItemData kFirstAfter{1, 7};  // orders begin when the player has made one
    static int getUnlockInnerCount();  // how many there are; more with what the player has found. 0: none yet
    static std::vector<MergeOrderData> getEnclosingDatas();
    static int WrapperRefreshLeftTime();  // seconds until there are new ones
    static bool RedRequiredItemCount();   // one of them can be delivered
    static MergeDelivery deliver(int order);
    static bool buyNew();                                        // now, for coins; false without them
    static void readyFirst();                                    // in this order from now on
    static void set(const std::vector<MergeOrderData>& orders);  // in place of those that there are
    static void reset();

private:
    static void BreatheOrderData();
};
