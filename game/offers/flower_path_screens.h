// The Flower Path as the player sees it.
#pragma once

#include "game/offers/flower_path.h"
#include "game/offers/pass_icon.h"
#include "game/shell/popup.h"
#include "game/shell/screen_needs.h"

extern const PassIconRow kFlowerIcon;

class FlowerPathScreen : public PopUp {
public:
    static constexpr const char* kName = "flower_path";
    static ScreenNeeds needs();
    bool init();

private:
    void ScheduleDisplay();
    void showStep(int step);
    void claim();
};

// A season is over: the way leads to the pass, where its last prizes can be taken.
engine::Node* openPathOver(engine::Node& map);
std::vector<ScreenNeeds> flowerPopUps();
