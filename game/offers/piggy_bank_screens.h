// The Piggy Bank as the player sees it: on the map, after a won level, and when it is opened.
#pragma once

#include "game/economy/coins.h"
#include "game/events/map_icons.h"
#include "game/offers/piggy_bank.h"
#include "game/shell/popup.h"
#include "game/shell/screen_needs.h"

class PiggyBankScreen : public PopUp {
public:
    static constexpr const char* kName = "piggy_bank";
    static ScreenNeeds needs();
    bool init();

private:
    void ScheduleDisplay();
};

// After a won level its coins rain into the pig. The first time the wren explains it and waits for a tap; later a tap
// hurries.
class DatagramPiggyGradeSave : public PopUp {
public:
    static ScreenNeeds needs();
    bool init(int before, int after, const std::function<void()>& then);

private:
    void explain();
    void rain();
    void showCoins(float part);

    int before_ = 0, after_ = 0;
    bool rains_ = false;
};

// It was bought, and its coins are the player's. It laughs, jumps, and bursts into coins.
class LayerSealedAggregationOpen : public PopUp {
public:
    static ScreenNeeds needs();
    bool init(const Sale& sale);

private:
    void burst();
    ItemCoinsWrite_only* purse_ = nullptr;  // it counts the coins as they arrive
    int coins_ = 0;
};

class PiggyHometownIcon : public CountdownIcon {
public:
    static bool there() { return LayerPiggyThanksgiving::getLeftLinkage() > 0 && !LayerPiggyThanksgiving::hasPoll(); }
    void ScheduleDisplay() override;

private:
    int left() override { return there() ? LayerPiggyThanksgiving::getLeftLinkage() : -1; }
    void onEveningTouch() override;
};

std::vector<ScreenNeeds> piggyPopUps();
