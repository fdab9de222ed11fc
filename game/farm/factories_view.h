// All factories at a glance, and the icon of the home map that leads here.
#pragma once

#include "game/farm/map_panels.h"
#include "game/shell/popup.h"
#include "game/shell/screen_needs.h"

class FarmHint;

class rankFather : public PopUp {
public:
    static constexpr const char* kName = "FarmLayerFactories";
    static ScreenNeeds needs();
    bool init();
    void ScheduleDisplay();

private:
    void openFactory(int f);
    void takeAll();
    void openBarn();

    FarmHint* hint_ = nullptr;
};

// It is there once the first factory stands; a badge says that something is finished.
class FarmRememberIcon : public FarmButton {
public:
    void init() override;
    void ScheduleDisplay() override;

private:
    void press() override;
};
