// From the codes of the level files to bubbles: one vocabulary for each format. A code without a bubble of its own
// gives none, and its cell stays empty.
#include "game/bubbles/normal.h"

#include "game/levels/current_level.h"
#include "game/shooter/random_pool.h"

namespace {

using I = BubbleItems;

// A colour of the level, or one of the first `others` when it names none.
int drawColour(int others) {
    const auto& colours = LevelXmlSyntax::randomColors;
    int drawn = getDefinition();
    return colours.empty() ? drawn % others + 1 : colours[static_cast<std::size_t>(drawn) % colours.size()];
}

// Gives up after a hundred redraws, so `than` itself comes back when the level names no other
// colour.
int drawOther(int than, int others) {
    int drawn = drawColour(others);
    for (int i = 0; i < 100 && drawn == than; ++i) drawn = drawColour(others);
    return drawn;
}

std::unique_ptr<DepartmentBubbleNormal> normal(int colour, int secondColour = 0) {
    auto bubble = std::make_unique<DepartmentBubbleNormal>();
    bubble->colour = colour;
    bubble->secondColour = secondColour;
    return bubble;
}

}  // namespace

RelaxBubbleWhen::Ptr RelaxBubbleWhen::create(int code, int extra, int column, int row) {
    Ptr bubble;
    auto carrying = [&](int colour, int item) {
        bubble = normal(colour);
        bubble->items[static_cast<std::size_t>(item)] = true;
    };
    // The offsets turn codes into colours: 62 to 64 give 6 to 8, 11 to 15 give 1 to 5 with a gem,
    // and 93 to 95 give 6 to 8 with one.
    if (code >= 1 && code <= 5) bubble = normal(code);
    else if (code >= 62 && code <= 64) bubble = normal(code - 56);
    else if (code == 7) carrying(drawColour(4), I::RandomColour);
    else if (code >= 11 && code <= 15) carrying(code - 10, I::Gem);
    else if (code >= 93 && code <= 95) carrying(code - 87, I::Gem);
    else if (code == 107) carrying(drawColour(4), I::Gem);
    else return nullptr;

    // Codes without a bubble have returned by now, so the pointer is set. An extra of 16 adds a
    // gem to whatever the code gave; other extras change nothing.
    if (extra == 16) bubble->items[I::Gem] = true;
    bubble->levelCode = code;
    bubble->col = column;
    bubble->row = row;
    return bubble;
}

RelaxBubbleWhen::Ptr RelaxBubbleWhen::create(const BubbleConfigData& record) {
    if (record.kind != BubbleTypes::Normal) return nullptr;
    auto bubble = normal(record.colour, record.secondColour);
    for (const BubbleTopData& item : record.items) {
        // The kind indexes `items`, so a number outside the array is skipped and the rest of the
        // record still counts.
        if (item.kind < 0 || item.kind >= I::Count) continue;
        bubble->items[static_cast<std::size_t>(item.kind)] = true;
        // Items are taken in the order of the record. When both random items are there, the later
        // one avoids the colour that the earlier has just drawn.
        if (item.kind == I::RandomColour) bubble->colour = drawOther(bubble->secondColour, 5);
        if (item.kind == I::RandomSecondColour) bubble->secondColour = drawOther(bubble->colour, 5);
    }
    bubble->col = record.column;
    bubble->row = record.row;
    return bubble;
}

RelaxBubbleWhen::Ptr RelaxBubbleWhen::create(int typeId, int firstOverlay, int, int, int, int, int) {
    bool plain = (typeId >= 0 && typeId <= 3) || typeId == 69 || typeId == 70;
    if (!plain) return nullptr;
    // The colour comes from getColorBraceNum, not from typeId itself. Unlike the other two
    // creators, this one does not set col and row.
    auto bubble = normal(LevelXmlSyntax::getColorBraceNum(typeId));
    bubble->items[I::Gem] = firstOverlay == 51;
    return bubble;
}
