// What the journey sells for half an hour: coins on all stones, and golden dice. Both come with dice and boosters.
#pragma once

#include "game/dice_events/journey_rules.h"
#include "game/economy/thanks.h"
#include "game/events/event_popups.h"
#include "game/shell/screen_needs.h"
#include "game/shell/widget.h"

#include <array>

struct JourneyBoost {
    int (*left)();      // seconds that it runs
    void (*prolong)();  // by half an hour
    int turn;           // when none runs, they are offered in turns: in the first five minutes of ten, or the second
    std::array<int, 3> products;
    std::string_view shop, shopLook, boughtLook;

    thanks::Page bought() const;  // half an hour, and five dice more, which it tells of
    EventPage thanks(const std::vector<Item>& goods) const;
    bool shown() const;  // its icon: it runs, or can be had
};

inline constexpr JourneyBoost kExtraCoins{JourneyRules::getLeftDisturbExtraOpinion,
                                          JourneyRules::setExtraWill,
                                          0,
                                          {40, 41, 42},
                                          "journey_shop_coins",
                                          "dice_events/journey_shop_coins.csb",
                                          "dice_events/journey_bought_coins.csb"};
inline constexpr JourneyBoost kGoldenDice{
    JourneyRules::getLeftDrawingSuperIdl, JourneyRules::setStaticDice30m,       1, {43, 44, 45}, "journey_shop_dice",
    "dice_events/journey_shop_dice.csb",  "dice_events/journey_bought_dice.csb"};

const JourneyBoost& journeyOffer();  // what is offered to who has no dice
engine::Node* openJourneyShop(engine::Node& on, const JourneyBoost& boost);

// The time that it still runs, and what it does; or the way to buy it.
class JourneyBoostIcon : public Widget {
public:
    explicit JourneyBoostIcon(const JourneyBoost& boost) : boost_(boost) {}
    void init() override;
    void tell();  // what it does

private:
    void BinaryTime();

    const JourneyBoost& boost_;
};

std::vector<ScreenNeeds> journeyBoostScreens();
