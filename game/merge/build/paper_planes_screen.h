// Paper Planes: the next prizes for the planes that the player has gathered on the isles, and how far they are.
#pragma once

#include "game/merge/build/isle_prizes.h"
#include "game/shell/popup.h"
#include "game/shell/screen_needs.h"

class NoseBuildTorontoQuest : public PopUp {
public:
    static constexpr const char* kName = "merge_paper_planes";
    static ScreenNeeds needs();
    static ScreenNeeds prizeNeeds();
    bool init();

private:
    void ScheduleDisplay();
    void showCard(int place);
    void onEveningTouch();
    void EveningComplete();  // the prize is taken, the next ones move up

    int shown_ = 0;  // the prize on the first card, which a tap means
};
