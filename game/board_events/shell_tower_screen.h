// The bay at night, the tower, and four shells in the sand.
#pragma once

#include "game/board_events/shell_tower.h"
#include "game/events/event_screen.h"
#include "game/shell/screen_needs.h"

class LayerDiningroomBoard : public EventScreen {
public:
    using Rules = TowerRules;
    static constexpr const char* kName = "shell_tower";
    static ScreenNeeds needs();
    static ScreenNeeds questions();
    static ScreenNeeds prizes();
    bool init();

private:
    void ScheduleDisplay() override;
    void stands() override;  // at the top the prize is taken
    void showFloor(int floor, bool atOnce);
    void showTray();
    void go();
    void openShell(int shell);
    void reveal(int shell, const Rules::Pick& pick);
    void openOthers(int shell, const Rules::Pick& pick);
    void open(int shell, int content, bool grey);
    void shutAll();
    void feed();
    void leave();
    void take();
    engine::Node* shell(int index) { return part(numbered("shell", index)); }

    bool caught_ = false;  // the ghost waits for his cake
};
