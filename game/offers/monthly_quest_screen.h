// The Monthly Quest as the player sees it: a page of the calendar.
#pragma once

#include "game/lessons/guide_overlay.h"
#include "game/offers/monthly_quest.h"
#include "game/offers/pass_icon.h"
#include "game/shell/popup.h"
#include "game/shell/screen_needs.h"

extern const PassIconRow kQuestIcon;
extern const GuideStep kQuestIconLesson;

ScreenNeeds questVipNeeds();

class MonthlyQuestScreen : public PopUp {
public:
    static constexpr const char* kName = "monthly_quest";
    static ScreenNeeds needs();
    bool init();

private:
    void ScheduleDisplay();
    void showStep(int step);
    void offerVip();
    void take(OwedGoods (*claim)(int step), int step);
};
