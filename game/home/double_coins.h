// The minutes in which won levels pay twice: an icon that counts them down, and the pop-up that explains them.
#pragma once

#include "game/events/map_icons.h"
#include "game/shell/popup.h"
#include "game/shell/screen_needs.h"

class SnowyLevelDisassemblerPer : public CountdownIcon {
    int left() override;
    std::string timeText(int seconds) override;
    void onEveningTouch() override;
};

class BeefCoins100Per : public PopUp {
public:
    static ScreenNeeds needs();
    bool init() { return open("bondy/enum_hotel.csb"); }
};
