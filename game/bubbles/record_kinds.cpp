// The records of JSON and XML levels. A kind that is not here leaves its cell empty.
#include "engine/chance.h"
#include "game/bubbles/colour_draws.h"
#include "game/bubbles/factory.h"
#include "game/levels/current_level.h"
#include "game/shooter/random_pool.h"
#include "game/shooter/shooter.h"

namespace {

using B = RelaxBubbleWhen;
using I = BubbleItems;

struct Kind {
    int kind;
    B::Ptr (*make)(const BubbleConfigData&);
};

constexpr Kind kKinds[] = {
    {BubbleTypes::Normal, [](const BubbleConfigData& r) { return normalBubble(r.colour, r.secondColour); }},
};

// One glow-worm for so many bubbles of a random colour, in percent.
int glowwormRate() {
    if (LevelXmlSyntax::mode != LevelMode::BossFight) return 3;
    return LayerWordShooter::levelPlayTimes * 5 + LevelXmlSyntax::defeatData.glowwormRate;
}

// What an item brings besides its picture.
struct Item {
    int item;
    void (*put)(B&, const BubbleConfigData&);
};

constexpr Item kItems[] = {
    {I::RandomColour,
     [](B& b, const BubbleConfigData&) {
         b.colour = drawOtherColour(b.secondColour, 5);
         if (getDefinition() % 100 < glowwormRate()) b.items[I::Glowworms] = true;
     }},
    {I::RandomSecondColour, [](B& b, const BubbleConfigData&) { b.secondColour = drawOtherColour(b.colour, 5); }},
    {I::PandaBall,
     [](B& b, const BubbleConfigData& r) {
         putPanda(b, r.parameter == 1 ? 1 : r.parameter == 0 ? 2 : engine::chance::rand() % 2 + 1);
     }},
    {I::Alien, [](B& b, const BubbleConfigData&) { b.alienVariant = 1; }},
};

}  // namespace

B::Ptr B::create(const BubbleConfigData& record) {
    Ptr bubble;
    for (const Kind& each : kKinds)
        if (each.kind == record.kind) bubble = each.make(record);
    if (!bubble) return nullptr;
    for (const BubbleTopData& top : record.items) {
        if (top.kind < 0 || top.kind >= I::Count) continue;
        bubble->items[static_cast<std::size_t>(top.kind)] = true;
        for (const Item& each : kItems)
            if (each.item == top.kind) each.put(*bubble, record);
    }
    bubble->col = record.column;
    bubble->row = record.row;
    return bubble;
}
