// The icon of a pass that grows with won levels: how far the next step is, how many prizes wait, and a crown for VIP.
#pragma once

#include "game/events/map_icons.h"
#include "game/events/map_popups.h"

#include <string>

struct PassIconRow {
    int (*levels)();  // won towards the next step, of ten
    bool (*done)();   // there is none
    int (*waits)();   // prizes to claim
    bool (*vip)();
    ELayers opens;
    const char* changed;   // the notification that tells of it
    bool beckons = false;  // also when no prize waits
};

class PassIcon : public Widget {
public:
    explicit PassIcon(const PassIconRow& row) : row_(row) {}
    void init() override;

private:
    void ScheduleDisplay();

    const PassIconRow& row_;
};

template <const PassIconRow& row>
void passIcon(engine::Node& look) {
    bind<PassIcon>(look, row);
}
