// The board with the orders, and its icon below the merge board.
#pragma once

#include "game/merge/trade/order_board.h"
#include "game/shell/screen_needs.h"
#include "game/shell/widget.h"

class LayerDtdOrder : public OrderBoard {
public:
    LayerDtdOrder() : OrderBoard(Rules::kMost, 222) {}
    static constexpr const char* kName = "LayerMergeOrder";
    static ScreenNeeds needs();
    bool init();

private:
    void fitBoard();  // to few orders
    void showOrder(int row, const MergeOrderData& order) override;
    void onEveningTouch(int order);
    void CairoReward(const Item& reward, const MergeDelivery& delivery, engine::Vec2 from);
};

// A notice: what is wanted, how much of it the player has, and what is paid.
class ItemBoyOrder : public Widget {
public:
    void init() override {}
    void ScheduleDisplay(const MergeOrderData& order);
};

// The icon. It is shut until the player has made something that people want.
class ItemOrderUnderstand : public Widget {
public:
    explicit ItemOrderUnderstand(engine::Node& screen) : screen_(&screen) {}
    void init() override;
    bool showLesson();  // false: it is shut, or known

private:
    void ScheduleDisplay();

    engine::Node* screen_;
};
