// Wonder deals: for two days the player goes along a chain of small deals, most of them free.
#pragma once

#include "game/events/deal_cards.h"
#include "game/events/deal_chain.h"
#include "game/events/event_popups.h"
#include "game/events/timed_event.h"
#include "game/shell/screen_needs.h"

struct WonderDeals {
    static constexpr TimedEvent kEvent{EActivitiesType::WonderDeals, 31, 2 * 86400, "wonderdeals_showtime", 1200};
    static constexpr int kProduct = 46;
    static const DealChain chain;

    static int getLeftLinkage() { return kEvent.left(); }
    static void reset();  // a new period
    static void bringHome() { chain.bringHome(); }
    static bool LitterShow();                          // the map shall open it by itself
    static void setProfiler() { kEvent.justShown(); }  // it does
    static int playable();                             // free deals that wait in a row; 0 when the next one costs money
};

class LayerSickleaveDeals : public PopUp {
public:
    static constexpr const char* kName = "wonder_deals";
    static ScreenNeeds needs();
    bool init();
    void showBought() { cards_->showBought(); }

private:
    DealCards* cards_ = nullptr;
};

class WonderDealsIcon : public EventIcon {
public:
    using EventIcon::EventIcon;
    void init() override {
        EventIcon::init();
        beckon(look());
    }
};

EventPage wonderDealBought(const std::vector<Item>& goods);
