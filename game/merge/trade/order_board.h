// What the two boards with orders share: one notice below the other, until others come. A tap means the order that the
// player sees.
#pragma once

#include "game/merge/trade/orders.h"
#include "game/shell/busy.h"
#include "game/shell/popup.h"

class OrderBoard : public PopUp {
protected:
    using Rules = MergeOrders;
    OrderBoard(int rows, float rowHeight) : rows_(rows), rowHeight_(rowHeight) {}
    bool open(std::string_view layout, std::function<void()> tooFewCoins);
    virtual void showOrder(int row, const MergeOrderData& order) = 0;

    void ScheduleDisplay();
    void hangNew();            // others are there
    bool hangsOthers();        // if there are others than those that are shown
    void rest(float seconds);  // what hangs under the finger is just changing
    bool rests() const { return static_cast<bool>(busy_); }
    static std::string nameOf(int row);

    const int rows_;
    const float rowHeight_;
    std::vector<MergeOrderData> shown_;

private:
    Busy busy_{*this};
};
