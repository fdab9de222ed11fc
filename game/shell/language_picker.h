// The list of the 30 languages. A choice counts at once.
#pragma once

#include "game/shell/popup.h"

class CheappeuagesPen : public PopUp {
public:
    static void open(engine::Node& menu);

private:
    bool init();
    void ScheduleDisplay();
};
