// On the home map: the way to build house 6 or 7.
#pragma once

#include "game/shell/widget.h"

class NodeBuildToronto : public Widget {
public:
    static bool teach(engine::Node& icon);  // once, when two things can be paid
    void init() override;
    void ScheduleDisplay();
};
