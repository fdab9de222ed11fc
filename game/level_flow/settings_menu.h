// The settings: sound, music, language.
#pragma once

#include "game/shell/popup.h"
#include "game/shell/screen_needs.h"

class LayerPlanRub : public PopUp {
public:
    static inline int type = 0;  // 0 opened on the home map, 1 in a level
    static engine::Node* open(engine::Node& parent, int from);
    static ScreenNeeds needs();

    bool init();
    void ScheduleDisplay();  // the texts and switches as they are now
};
