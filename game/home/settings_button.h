// The way to the settings, on top of the map.
#pragma once

#include "game/shell/widget.h"

class HeaderLevelTopButton : public Widget {
public:
    void init() override;
    void ScheduleDisplay();  // whether a letter waits
};
