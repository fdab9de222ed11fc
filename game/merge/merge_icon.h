// The merge board on the home map, with the time that its season still has.
#pragma once

#include "game/events/map_icons.h"

class DbmsMergeIcon : public CountdownIcon {
    int left() override;
    std::string timeText(int seconds) override;
    void onEveningTouch() override;
};
