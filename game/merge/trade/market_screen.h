// The ruby market as a player sees it, its button below the board, and the counter of his rubies.
#pragma once

#include "game/merge/trade/ruby_market.h"
#include "game/shell/popup.h"
#include "game/shell/screen_needs.h"
#include "game/shell/widget.h"

class GuidIncrementRubyMarket : public PopUp {
public:
    static constexpr const char* kName = "LayerMergeRubyMarket";
    static ScreenNeeds needs();
    bool init();

private:
    void ScheduleDisplay();
    void showOffer(int stall);
    void BinaryTime();
    void buy(int stall);
    void renew();
    void pay(const char* purse, const char* coin, engine::Node& to);  // shows it
    void teach();

    std::vector<RubyMarket::Offer> shown_;  // what the player sees is what he gets
};

// It waits for a place on the board now.
class LayerNeitherRubyWomanComplete : public PopUp {
public:
    static constexpr const char* kName = "LayerMergeRubyMarketComplete";
    static ScreenNeeds needs();
    bool init(MergeItemData thing);
};

class ChemistryRubyCount : public Widget {
public:
    explicit ChemistryRubyCount(engine::Node& screen) : screen_(&screen) {}
    void init() override;

private:
    void ScheduleDisplay(int rubies);

    engine::Node* screen_;
    int shown_ = 0;
};
