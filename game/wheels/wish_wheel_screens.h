// The Wishing Wheel in its fountain, and the pack that grows below it. The rules have decided and stored each spin;
// this shows it.
#pragma once

#include "game/events/event_popups.h"
#include "game/events/event_screen.h"
#include "game/shell/screen_needs.h"
#include "game/wheels/prize_wheel.h"
#include "game/wheels/wish_wheel.h"

class WishWheelScreen : public EventScreen {
public:
    static constexpr const char* kName = "wishing_wheel";
    static ScreenNeeds needs();
    bool init();

private:
    void ScheduleDisplay() override;
    void spin();
    void showSelectStarsWill(const Wish& wish);  // the wheel has stopped
    void flyWish(int percent);
    void showPack(int percent);
    void packGrows(int percent);

    PrizeWheel* wheel_ = nullptr;
};

EventPage wishPackBought(const std::vector<Item>& goods);
inline constexpr FixedPage openWishAnew{"LayerWishWheelKeepSpining", "wheels/wish_anew.csb"};  // follows it
std::vector<ScreenNeeds> wishWheelPages();
