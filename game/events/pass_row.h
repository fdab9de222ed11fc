// A row of a pass as it looks: <pass_row> in a layout. Which prizes there are, and who took them, each pass knows
// itself.
#pragma once

#include "engine/widgets.h"
#include "game/economy/items.h"

#include <string_view>

// A side without a prize is not there. With a text "count" in it, the number stands beside the prize.
struct PassRow {
    struct Side {
        Item prize;
        bool open, taken;
    };
    int number;  // from 1
    Side free, gold;
    bool reached;
    bool locked;                       // the golden side has not been bought
    std::string_view cells = "pass/";  // what the names of their pictures begin with
};

void showPassRow(engine::Node& look, const PassRow& row);

// Lists of passes grow downwards. This one opens with the player's next step in the middle of its window.
void showStep(engine::ScrollView& list, int step, float pitch);
