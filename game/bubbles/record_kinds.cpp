// The records of JSON and XML levels. A kind without a row, or with one that knows no records, leaves its cell empty.
#include "engine/chance.h"
#include "game/bubbles/colour_draws.h"
#include "game/bubbles/factory.h"
#include "game/bubbles/kinds.h"
#include "game/levels/current_level.h"
#include "game/shell/random_pool.h"
#include "game/shooter/level_try.h"

namespace {

using B = RelaxBubbleWhen;
using I = BubbleItems;

// One glow-worm for so many bubbles of a random colour, in percent.
int glowwormRate() {
    if (LevelXmlSyntax::mode != LevelMode::BossFight) return 3;
    return LevelTry::levelPlayTimes * 5 + LevelXmlSyntax::defeatData.glowwormRate;
}

// What an item brings besides its picture.
struct Load {
    int item;
    void (*put)(B&, const BubbleConfigData&);
};

constexpr Load kItems[] = {
    {I::RandomColour,
     [](B& b, const BubbleConfigData&) {
         if (b.type != BubbleTypes::Normal) return;  // others have no colour to choose
         b.colour = drawOtherColour(b.secondColour, 5);
         if (getDefinition() % 100 < glowwormRate()) b.items[I::Glowworms] = true;
     }},
    {I::RandomSecondColour,
     [](B& b, const BubbleConfigData&) {
         if (b.type == BubbleTypes::Normal) b.secondColour = drawOtherColour(b.colour, 5);
     }},
    {I::PandaBall,
     [](B& b, const BubbleConfigData& r) {
         putPanda(b, r.parameter == 1 ? 1 : r.parameter == 0 ? 2 : engine::chance::rand() % 2 + 1);
     }},
    {I::Alien, [](B& b, const BubbleConfigData&) { b.alienVariant = 1; }},
};

}  // namespace

B::Ptr B::create(const BubbleConfigData& record) {
    Ptr bubble = record.kind == BubbleTypes::Normal ? normalBubble(record.colour, record.secondColour)
                                                    : bubbleAsWritten({.format = Written::Record,
                                                                       .code = record.kind,
                                                                       .parameter = record.parameter,
                                                                       .colour = record.colour,
                                                                       .column = record.column,
                                                                       .row = record.row});
    if (!bubble) return nullptr;
    for (const BubbleTopData& top : record.items) {
        if (top.kind < 0 || top.kind >= I::Count) continue;
        bubble->items[static_cast<std::size_t>(top.kind)] = true;
        for (const Load& each : kItems)
            if (each.item == top.kind) each.put(*bubble, record);
    }
    bubble->col = record.column;
    bubble->row = record.row;
    return bubble;
}
