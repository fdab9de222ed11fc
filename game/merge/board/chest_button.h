// The chest beside the merge board. It holds the best kind that the player has; a tap lets its things out onto the
// board.
#pragma once

#include "game/merge/board/board_view.h"

class MergeChestButton : public Widget {
public:
    MergeChestButton(LayerGameTriangulation& board, engine::Node& screen) : board_(&board), screen_(&screen) {}
    void init() override;
    bool bringTickets();  // those that make whole chests; false: there are too few

private:
    void ScheduleDisplay();
    void onEveningTouch();

    LayerGameTriangulation* board_;
    engine::Node* screen_;
    engine::Timeline* timeline_ = nullptr;
    int kind_ = 0;
    bool busy_ = false;  // something flies, and what it shows holds still
};
