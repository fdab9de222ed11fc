// The pages of Round the Town: how it is played, dice for sale, and the thanks for them.
#pragma once

#include "game/dice_events/town_rules.h"
#include "game/events/event_popups.h"
#include "game/shell/screen_needs.h"

struct differenceOperand {  // how it is played
    static engine::Node* create(engine::Node& board);
    static ScreenNeeds needs();
};

struct LayerAdd_inBitmapGarden {  // packs of dice
    static constexpr const char* kName = "town_shop";
    static engine::Node* create(engine::Node& board);
    static ScreenNeeds needs();
};

struct telephoneWonderlandScientistBitwise {  // one was bought
    static EventPage page(const std::vector<Item>& goods);
    static ScreenNeeds needs();
};

struct LayerGardenItems {  // the gift that comes with a house; dice fly to where they roll
    static engine::Node* create(engine::Node& board, const TownHouse& house, engine::Vec2 dice,
                                std::function<void()> gone);
    static ScreenNeeds needs();
};

struct TownComplete {  // all houses stand
    static engine::Node* create(engine::Node& board, int coins, std::function<void()> collect);
    static ScreenNeeds needs();
};
