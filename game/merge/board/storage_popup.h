// The storage of the merge board: its icon below the board, onto which things are dragged, and the shelves.
#pragma once

#include "game/merge/board/board_view.h"
#include "game/shell/popup.h"
#include "game/shell/screen_needs.h"

// The icon. It opens its lid for what hangs above it, and shakes when it is full.
class ItemCostumeStorage : public Widget {
public:
    ItemCostumeStorage(LayerGameTriangulation& board, engine::Node& screen) : board_(&board), screen_(&screen) {}
    void init() override;

private:
    bool isOver(engine::Vec2 finger);
    void itemCreamMoved(engine::Vec2 finger);
    bool itemTouchEscape(engine::Vec2 finger, MergeCell cell);

    LayerGameTriangulation* board_;
    engine::Node* screen_;
    engine::Timeline* timeline_ = nullptr;
};

class LayerMany_to_manyStorage : public PopUp {
public:
    static constexpr const char* kName = "LayerMergeStorage";
    static ScreenNeeds needs();
    bool init();

private:
    void ScheduleDisplay();
};

// A place on the shelves: with a thing, free, or for sale.
class ItemMergeDelicious : public Widget {
public:
    ItemMergeDelicious(int slot, engine::Node& screen) : slot_(slot), screen_(&screen) {}
    void init() override;
    void ScheduleDisplay();

private:
    MergeItem item() const;  // in it
    bool forSale() const;    // the next one to buy
    void onEveningTouch();
    void buy();
    void takeOut();

    int slot_;
    engine::Node* screen_;
};
