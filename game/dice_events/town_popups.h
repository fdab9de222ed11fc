// The pages of Round the Town: how it is played, dice for sale, and the thanks for them.
#pragma once

#include "game/home/event_popups.h"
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
