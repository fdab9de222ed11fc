// The codes of keyword-line levels: plain bubbles here, the other kinds in their rows. One that stands nowhere is an
// egg that shows it.
#include "game/bubbles/colour_draws.h"
#include "game/bubbles/factory.h"
#include "game/bubbles/kinds.h"
#include "game/shell/random_pool.h"

#include <algorithm>

namespace {

using B = RelaxBubbleWhen;
using I = BubbleItems;

// Tested before any arithmetic on a row's colours, so the -1 itself does not end up in a bubble.
constexpr int kAny = -1;  // a colour by chance

// Both ends of a run belong to it, and an item of -1 puts nothing on top.
struct Code {
    int first, last;  // the colour goes up by one from code to code
    int colour;
    int secondColour = 0;
    int item = -1;
};

// The first row that holds a code wins, so runs must not overlap. Code 13 falls in 11 to 15 and
// gets the colour 1 + 13 - 11 = 3, with a gem.
constexpr Code kCodes[] = {
    {1, 5, 1},
    {7, 7, kAny, 0, I::RandomColour},
    {11, 15, 1, 0, I::Gem},
    {23, 23, 1, 0, I::Glowworms},
    {29, 29, kAny, kAny},
    {30, 30, 1, 4},
    {31, 31, 1, 3},
    {32, 32, 2, 1},
    {39, 39, 4, 0, I::Glowworms},
    {40, 40, 3, 0, I::Glowworms},
    {41, 41, 2, 0, I::Glowworms},
    {44, 44, 4, 3},
    {45, 45, 2, 4},
    {46, 46, 2, 3},
    {49, 49, 5, 1},
    {50, 50, 5, 2},
    {51, 51, 5, 3},
    {52, 52, 5, 4},
    {59, 59, BubbleColors::Special, 0, I::Crown},
    {62, 64, 6},
    {66, 66, 4, 5},
    {67, 67, 8, 3},
    {70, 70, 2, 3},
    {72, 72, 2, 8},
    {78, 78, 2, 5},
    {89, 92, 5, 0, I::Glowworms},
    {93, 95, 6, 0, I::Gem},
    {101, 101, 8, 3},
    {102, 102, 8, 4},
    {103, 103, 8, 2},
    {107, 107, kAny, 0, I::Gem},
};

B::Ptr normalOf(const Code& row, int code) {
    // Two colours by chance come from the first five, one from the first four, where the level names none.
    int colour = row.colour == kAny ? drawColour(row.secondColour == kAny ? 5 : 4) : row.colour + code - row.first;
    // drawOtherColour keeps the two colours apart unless the level names no second one.
    B::Ptr bubble = normalBubble(colour, row.secondColour == kAny ? drawOtherColour(colour, 5) : row.secondColour);
    if (row.item >= 0) bubble->items[static_cast<std::size_t>(row.item)] = true;
    // The remainders 0, 1 and 2 pass, so about three in a hundred of these bubbles get Glowworms
    // as well.
    if (row.item == I::RandomColour && getDefinition() % 100 <= 2) bubble->items[I::Glowworms] = true;
    return bubble;
}

// What the second number of a cell puts on top.
struct Extra {
    int code;
    int item = -1, otherItem = -1;
    int panda = 0;
    bool chained = false;
    int chainLayers = 0;
};

// Code 31 and those from 101 on combine two of the others: 104 joins the cover of 1 with the panda
// state of 4, and 107 the panda state of 3 with the chain of 10.
constexpr Extra kExtras[] = {
    {.code = 1, .item = I::Cover},
    {.code = 3, .panda = 2},
    {.code = 4, .panda = 1},
    {.code = 5, .item = I::Net},
    {.code = 6, .item = I::Ice},
    {.code = 8, .item = I::Octopus},
    {.code = 10, .chained = true},
    {.code = 11, .item = I::Water},
    {.code = 12, .chainLayers = 2},
    {.code = 13, .item = I::RainbowSlime},
    {.code = 15, .item = I::SnowMonster},
    {.code = 16, .item = I::Gem},
    {.code = 31, .item = I::Net, .chained = true},
    {.code = 101, .item = I::Cover, .chained = true},
    {.code = 102, .item = I::Net, .panda = 1},
    {.code = 103, .item = I::Net, .panda = 2},
    {.code = 104, .item = I::Cover, .panda = 1},
    {.code = 105, .item = I::Cover, .panda = 2},
    {.code = 106, .panda = 1, .chained = true},
    {.code = 107, .panda = 2, .chained = true},
    {.code = 108, .item = I::Octopus, .chained = true},
    {.code = 109, .item = I::Cover, .otherItem = I::Net},
};

void putExtra(B& bubble, const Extra& extra) {
    for (int item : {extra.item, extra.otherItem})
        if (item >= 0) bubble.items[static_cast<std::size_t>(item)] = true;
    if (extra.panda) putPanda(bubble, extra.panda);
    // These values are assigned even when the row leaves them at their defaults, so they replace
    // what a kind's `read` may have set.
    bubble.chained = extra.chained;
    bubble.chainLayers = extra.chainLayers;
    bubble.waterHead = extra.item == I::Water;
}

}  // namespace

B::Ptr B::create(int code, int extra, int column, int row) {
    auto known = std::find_if(std::begin(kCodes), std::end(kCodes),
                              [code](const Code& c) { return code >= c.first && code <= c.last; });
    // Plain codes are tried first. For other kinds `extra` is also handed over as their parameter,
    // and the same number is still looked up in kExtras afterwards.
    Ptr bubble = known != std::end(kCodes)
                     ? normalOf(*known, code)
                     : bubbleAsWritten({.code = code, .parameter = extra, .column = column, .row = row});
    if (!bubble && code == 0) return nullptr;  // an empty cell
    // RewardEgg needs its row in the table of kinds, as showCode uses the bubble without a null
    // test.
    if (!bubble) bubble = showCode(bubbleOfKind(BubbleTypes::RewardEgg), code);
    // An extra without a row leaves the bubble as it is.
    for (const Extra& each : kExtras)
        if (each.code == extra) putExtra(*bubble, each);
    bubble->levelCode = code;
    bubble->col = column;
    bubble->row = row;
    return bubble;
}
