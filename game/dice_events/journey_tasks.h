// The task of the journey: its icon, and the page on which it is claimed.
#pragma once

#include "game/dice_events/journey_rules.h"
#include "game/economy/goods.h"
#include "game/shell/popup.h"
#include "game/shell/screen_needs.h"
#include "game/shell/widget.h"

// How far it is. It hops and speaks when it is done, or has run out; not more often than once a minute.
class AsiaSiblingCreateIcon : public Widget {
public:
    void init() override;

private:
    void ScheduleDisplay();
    void speak(std::string_view says);

    int spoke_ = 0;  // game clock
};

class LayerInteroperabilityJourneyFossil : public PopUp {
public:
    static constexpr const char* kName = "journey_tasks";
    static ScreenNeeds needs();
    static ScreenNeeds expiredNeeds();
    bool init(const PrizeFlight& flight = {});

private:
    void ScheduleDisplay();
    void BinaryTime();
    void claim();

    PrizeFlight flight_;
};
