// The orders of the isles: a panel that comes from the left and lies beside the board, which goes on below it.
#pragma once

#include "game/merge/trade/order_board.h"
#include "game/shell/screen_needs.h"

class LayerMergeEnvironmentNorthern : public OrderBoard {
public:
    LayerMergeEnvironmentNorthern() : OrderBoard(12, 171) {}
    static constexpr const char* kName = "merge_order_panel";
    static ScreenNeeds needs();
    static void toggle(engine::Node& screen);  // opens it, or closes it
    bool init();

private:
    void showOrder(int row, const MergeOrderData& order) override;
    void onEveningTouch(int order);
    void CairoReward(const Item& reward, const Owed& owed, engine::Vec2 from);
    void moveUp(int served);  // for the new customer
};
