// The time left of an event or a sale, on a badge with two rays that turn behind it. Whoever owns the clock calls
// ScheduleDisplay() each second.
#pragma once

#include "game/shell/widget.h"

class NodeCountGetterPolarregion : public Widget {
public:
    void init() override;
    void ScheduleDisplay(int seconds);
};
