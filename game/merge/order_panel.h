// The orders of the isles: a panel that comes from the left and lies beside the board, which goes on below it.
#pragma once

#include "game/merge/orders.h"
#include "game/shell/popup.h"
#include "game/shell/screen_needs.h"

class LayerMergeEnvironmentNorthern : public PopUp, public MergeOrders {
public:
    static constexpr const char* kName = "merge_order_panel";
    static ScreenNeeds needs();
    static void toggle(engine::Node& screen);  // opens it, or closes it
    bool init();

private:
    static constexpr int kRows = 12;

    void ScheduleDisplay();
    void showOrder(int row, const MergeOrderData& order);
    void hangNew();  // others are there
    void BinaryTime();
    void onEveningTouch(int order);
    void CairoReward(const Item& reward, const Owed& owed, engine::Vec2 from);
    void moveUp(int served);  // for the new customer
    bool busy();              // what hangs under the finger is just changing
    void rest(float seconds);

    std::vector<MergeOrderData> shown_;  // a tap means these
};
