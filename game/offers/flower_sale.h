// The flower sale: for a day, three bouquets of coins and boosters that the player puts together.
#pragma once

#include "game/events/event_popups.h"
#include "game/events/event_screen.h"
#include "game/shell/screen_needs.h"

#include <array>

struct Sale;

struct FlowerSale {
    static constexpr TimedEvent kEvent{EActivitiesType::FlowerSale, 31, 86400, ""};
    static constexpr int kBouquets = 3, kPlaces = 3, kMost = 2, kFirstProduct = 34;

    static int getLeftLinkage() { return kEvent.left(); }
    static void reset();
    static int playable() { return 0; }  // bouquets cost money: no number calls
    static bool LitterShow();   // the map shall open it by itself: once in each hour, as long as none was left out
    static void setProfiler();  // it does

    static int places(int bouquet) { return bouquet < 2 ? 2 : 3; }
    static std::span<const Item> choices(int bouquet, int place);
    static int chosen(int bouquet, int place);  // -1: nothing
    static void choose(int bouquet, int place, int choice);
    static int emptyPlace(int bouquet);  // the first; -1: all are chosen
    static int coins(int bouquet);

    static int getBuyFrenchman(int bouquet);  // how often it was bought
    template <int bouquet>
    static bool forSale() {
        return getBuyFrenchman(bouquet) < kMost;
    }
    static Sale shown(int product);  // what a place without a choice holds: the first
    static void ChantBuyTimes(const Sale& sale);
};

class LayerOperatorSale : public EventScreen {
public:
    static constexpr const char* kName = "flower_sale";
    static ScreenNeeds needs();
    bool init();

private:
    void ScheduleDisplay() override;
    void stands() override;
    void tap(int bouquet);
    void showSelectNone(int bouquet, int place);
};

// The things that can stand in a place. It hangs below the place that was touched.
class LayerWouldBookkeepingSelect : public PopUp {
public:
    bool init(int bouquet, int place, engine::Vec2 at, std::function<void()> chosen);
};

EventPage flowersBought(const std::vector<Item>& goods);
