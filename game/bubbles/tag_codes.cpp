// The codes of tag-line levels: plain bubbles here, the other kinds in their rows. One that stands nowhere is a
// cyan bubble that shows it.
#include "engine/chance.h"
#include "game/bubbles/factory.h"
#include "game/bubbles/kinds.h"
#include "game/levels/current_level.h"
#include "game/shell/random_pool.h"

#include <algorithm>
#include <utility>

namespace {

using B = RelaxBubbleWhen;
using I = BubbleItems;

struct Cell {
    int code;
    int first;   // what lies on it; with some codes it makes another kind of bubble
    int colour;  // a second colour, or the colour where the code names a chain
    int second;  // what lies on it, too
    int randomId;
};

// The codes of the rows for chain() in kCodes. The second overlay is tested against them too,
// since a chain can be written there instead.
bool isIronChain(int code) {
    return (code >= 16 && code <= 21) || (code >= 35 && code <= 40) || (code >= 44 && code <= 49);
}

// The same codes as the rows for random() in kCodes. They can also stand as a second colour, which
// is why colourOf() asks here.
bool isRandomColour(int code) { return code == 27 || code == 28 || code == 50 || (code >= 52 && code <= 61); }

int colourOf(int code) {
    return isRandomColour(code) ? B::HeyColorForwardBubbleId(code) : LevelXmlSyntax::getColorBraceNum(code);
}

// What a coloured bubble is instead, by the code that lies on it.
int otherKind(const Cell& cell) {
    using T = BubbleTypes;
    // The callers use the result as a condition, so Empty has to count as false.
    return cell.first == 158 ? T::Balloon : cell.first == 157 ? T::Shifter : cell.first == 132 ? T::Mimic : T::Empty;
}

B::Ptr chainedBubble(int colour, int chain) {
    B::Ptr bubble = normalBubble(colour);
    bubble->subKind = chain;
    return bubble;
}

B::Ptr plain(const Cell& cell) {
    int colour = colourOf(cell.code);
    if (int kind = otherKind(cell)) return bubbleOfKind(kind, colour);
    int second = colourOf(cell.colour);
    // A random second colour is drawn again while it equals the first, at most 100 times, so that
    // a draw stuck on one colour can't hang the level. A fixed code is not drawn again.
    for (int i = 0; i < 100 && second == colour && isRandomColour(cell.colour); ++i) second = colourOf(cell.colour);
    if (second == colour) second = 0;
    return normalBubble(colour, second);
}

B::Ptr chain(const Cell& cell) { return chainedBubble(colourOf(cell.colour), cell.code); }

B::Ptr random(const Cell& cell) {
    int colour = B::HeyColorForwardBubbleId(cell.code), id = cell.randomId;
    // With an id and more than three random ids in the level, the id decides: 8 asks for colour
    // code 2, as 8 % 6 is 2. A result of 0 counts as no colour, and the colour is then drawn by
    // the id.
    if (id >= 0 && LevelXmlSyntax::randomIds.size() > 3) {
        colour = LevelXmlSyntax::getColorBraceNum(id % 6);
        if (colour == 0) colour = B::HeyColorForwardBubbleId(id);
    }
    if (int kind = otherKind(cell)) return bubbleOfKind(kind, colour);
    B::Ptr bubble = normalBubble(colour);
    bubble->items[I::RandomColour] = true;
    if (getDefinition() % 100 <= 2) bubble->items[I::Glowworms] = true;
    return bubble;
}

struct Code {
    int first, last;
    B::Ptr (*make)(const Cell&);
};

constexpr Code kCodes[] = {
    {0, 3, plain},   {69, 70, plain},  {16, 21, chain},  {35, 40, chain},
    {44, 49, chain}, {27, 28, random}, {50, 50, random}, {52, 61, random},
};

// What lies on a bubble, by the code.
struct Extra {
    int first, last;
    void (*put)(B&, int index);  // counted from the first code
};

// Rows for several codes use the index: 86 gives putPanda() 2 and 87 gives it 1, 130 makes
// ghostState 1 and 131 makes it 2.
constexpr Extra kFirst[] = {
    {14, 14, [](B& b, int) { b.minus2 = true; }},
    {15, 15, [](B& b, int) { b.plus2 = true; }},
    {51, 51, [](B& b, int) { b.items[I::Gem] = true; }},
    {62, 62, [](B& b, int) { b.fillBooster = b.color() != BubbleColors::Yellow; }},
    {86, 87, [](B& b, int i) { putPanda(b, 2 - i); }},
    {88, 88, [](B& b, int) { b.topVineState = 2; }},
    {123, 123, [](B& b, int) { b.dirt = true; }},
    {130, 131, [](B& b, int i) { b.ghostState = i + 1; }},
    {133, 133, [](B& b, int) { b.lantern = true; }},
    {200, 200, [](B& b, int) { b.items[I::Glowworms] = true; }},
    {209, 209,
     [](B& b, int) {
         int shots = engine::chance::rand() % 3 + 1;
         b.plusMinusValue = engine::chance::rand() % 100 <= 49 ? -shots : shots;
     }},
};

constexpr Extra kSecond[] = {
    {86, 87, [](B& b, int i) { putPanda(b, 2 - i); }},
    {159, 160, [](B& b, int i) { b.ropeState = i + 1; }},
    {161, 166,
     [](B& b, int i) {
         // Listed by code, from 161: 165 has index 4 and so direction 1.
         constexpr int directions[] = {3, 0, 2, 4, 1, 5};
         b.pointerDir = directions[i];
     }},
    {167, 172,
     [](B& b, int i) {
         // 167 to 169 take step -1 and 170 to 172 step 1, over the same angles: 171 has index 4,
         // so step 1 and, as 4 % 3 is 1, angle 120.
         constexpr int angles[] = {0, 120, 60};
         b.shieldStep = i < 3 ? -1 : 1;
         b.shieldAngle = angles[i % 3];
     }},
    {210, 222, [](B& b, int i) { b.vineCode = 210 + i; }},
    {223, 223, [](B& b, int) { b.items[I::Fly] = true; }},
    {224, 224, [](B& b, int) { b.chained = true; }},
};

template <std::size_t N>
void put(const Extra (&table)[N], B& bubble, int code) {
    for (const Extra& each : table)
        if (code >= each.first && code <= each.last) each.put(bubble, code - each.first);
}

}  // namespace

B::Ptr B::create(int typeId, int firstOverlay, int secondColour, int secondOverlay, int randomId, int column, int row) {
    Cell cell{typeId, firstOverlay, secondColour, secondOverlay, randomId};
    // 14 and 15 have rows just in kFirst, so they move there and replace what first held. The 0
    // left behind matches no row and no chain.
    if (cell.second == 14 || cell.second == 15) cell.first = std::exchange(cell.second, 0);

    Ptr bubble;
    // A chain in the second overlay decides before the code's own row: code 2 with 16 makes a
    // bubble in the colour of 2 with subKind 16.
    if (isIronChain(cell.second)) {
        bubble = chainedBubble(colourOf(cell.code), cell.second);
    } else {
        auto known = std::find_if(std::begin(kCodes), std::end(kCodes),
                                  [&](const Code& c) { return cell.code >= c.first && cell.code <= c.last; });
        bubble = known != std::end(kCodes) ? known->make(cell)
                                           : bubbleAsWritten({.format = Written::TagLine,
                                                              .code = cell.code,
                                                              .colour = colourOf(cell.colour),
                                                              .column = column,
                                                              .row = row});
    }
    HeyColorForwardBubbleId(typeId);  // a run of one random code ends at any other code
    if (!bubble) bubble = showCode(normalBubble(BubbleColors::Cyan), typeId);
    // Overlays go on last, whatever made the bubble, so one that merely shows its code gets them
    // too.
    put(kFirst, *bubble, cell.first);
    put(kSecond, *bubble, cell.second);
    return bubble;
}
