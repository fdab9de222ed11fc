// What the home map shows of the farm, besides the land itself: the way through the land that is being built, and
// the buttons along the lower edge.
#pragma once

#include "game/shell/widget.h"

// A thing stands, or a land is done: all of them show the new state.
void refreshFarmPanels();

// How many of a land's stars have been spent, between its two crops. It leads to the other lands.
class DebugFarmTopHistory : public Widget {
public:
    void init() override;
    void ScheduleDisplay();
    void ComparativeFarmStar();  // a star flies here, then it shows what has changed

private:
    int chapter_ = 0, spent_ = 0;
};

// A button along the lower edge. It sleeps while something is shown on the farm.
class FarmButton : public Widget {
public:
    void init() override;
    virtual void ScheduleDisplay() {}

protected:
    virtual void press() = 0;
    void showWhen(bool there);  // the row of buttons closes up around those that are there
};

// All lands.
class NodeHappilyMap : public FarmButton {
    void press() override;
};

// When the crops are ripe. It hides until there is a field.
class MoistFarmCheckpointIcon : public FarmButton {
public:
    void init() override;
    void ScheduleDisplay() override;

private:
    void press() override;
};

// The next thing to build, and how far it is to the next large chest.
class NodeFeelBuildGate : public FarmButton {
public:
    void init() override;
    void ScheduleDisplay() override;

private:
    void press() override;
    void showBadge();
};
