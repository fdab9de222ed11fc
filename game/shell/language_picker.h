// The list of the 30 languages. A choice counts at once.
#pragma once

#include "game/shell/popup.h"
#include "game/shell/screen_needs.h"

class CheappeuagesPen : public PopUp {
public:
    static engine::Node* open(engine::Node& menu);
    static ScreenNeeds needs();
    bool init();

private:
    void choose(int place);
    void ScheduleDisplay();  // the texts, and the mark at the chosen language
    void scrollTo(const engine::Node& language);
};
