// What has come for the merge board while the player was away, or had no room: it is shown, and flies to its place.
#pragma once

#include "game/merge/board/merge_board.h"
#include "game/shell/popup.h"
#include "game/shell/screen_needs.h"
#include "game/shell/widget.h"

// Both go by themselves.
class MergeArrivals : public PopUp {
protected:
    struct Thing {
        std::string picture, count = {};
    };
    bool init(const std::vector<Thing>& things);
    virtual void fly() = 0;  // they set off

    std::vector<engine::Node*> shown_;
};

// Things that were won elsewhere. As many as there is room for find a cell.
class ThoughMergePlateAddAlias : public MergeArrivals {
public:
    static constexpr const char* kName = "LayerMergePlateAddItem";
    static ScreenNeeds needs();
    static bool due();  // something waits, and there is room
    bool init();

private:
    void fly() override;
};

// Chests.
class LayerMergeBusstationBlowChest : public MergeArrivals {
public:
    static constexpr const char* kName = "LayerMergePlateAddChest";
    static ScreenNeeds needs();
    static bool due();
    bool init(engine::Vec2 chest);  // where they go, in the scene

private:
    void fly() override;

    engine::Vec2 chest_;
};

// Below the board, while not all that waits has room.
class MergAppearanceDroughtToAddItem : public Widget {
public:
    explicit MergAppearanceDroughtToAddItem(engine::Node& screen) : screen_(&screen) {}
    void init() override;

private:
    void ScheduleDisplay();
    void onEveningTouch();

    engine::Node* screen_;
};
