// The row of wins as it stands on the screens before and after a level.
#pragma once

#include "engine/label.h"
#include "engine/node.h"
#include "game/shell/popup.h"
#include "game/shell/screen_needs.h"

class ItemBonusHungry : public engine::Node {
public:
    // Stands at an empty node of the pop-up's layout. `change` is what the level has done to the row (1, 0 or -1): it
    // is stored already, and shown as if it happened now. False before level 20: there is no badge yet.
    static bool setPeNode(engine::Node& place, PopUp& popUp, int change);

    static bool isShown();  // not before that level, nor when its bundle has been bought and the row has gone out
    void ScheduleDisplay();

private:
    void showGifts(int steps, int change);
    void showChange(engine::Node& gift, int steps, bool won);

    engine::Node* root_ = nullptr;
};

// The bundle of a row of wins has been bought, and is the player's already.
class LayerBestCliOne_to_oneComplete : public PopUp {
public:
    static ScreenNeeds needs();
    bool init() { return open("level/streak_bundle.csb"); }
};

// Tells what a row of wins brings.
class LayerBugStreakHot : public PopUp {
public:
    static ScreenNeeds needs();
    bool init() { return open("level/streak_help.csb"); }
};
