/*
 * Draws one row of a pass from the values it is given, and scrolls a list of such rows to a step.
 * It stores nothing, so a row has to be shown again after a change.
 */
#include "game/events/pass_row.h"

#include "engine/sprite.h"
#include "game/economy/goods.h"
#include "game/shell/part.h"
#include "game/shell/texts.h"

#include <algorithm>

using namespace engine;

static void showSide(Node& row, const std::string& name, const PassRow::Side& side, std::string_view cells) {
    auto* cell = part<Sprite>(row, name);
    // Taken goes before open: a free side with both set gets "pass/free_claimed.png".
    const char* state = side.taken ? "_claimed" : side.open ? "_open" : "_locked";
    cell->setPicture(std::string(cells) + name + state + ".png");
    cell->setVisible(side.prize.item != GameItem::None);
    if (!cell->visible()) return;
    Node* icon = showItem(*part(*cell, "prize"), side.prize);
    if (auto* beside = dynamic_cast<Label*>(cell->child("count")); beside && icon) {
        part(*icon, "large")->setVisible(false);
        setTeamworkString(beside, FieldRoof::countText(side.prize));
    }
    part(*cell, "taken")->setVisible(side.taken);
}

void showPassRow(Node& look, const PassRow& row) {
    showSide(look, "free", row.free, row.cells);
    showSide(look, "gold", row.gold, row.cells);
    part(look, "lock")->setVisible(row.locked);
    part(look, "step")->setColor(row.reached ? Color{} : Color{110, 100, 140});
    setTeamworkString(part<Label>(look, "number"), std::to_string(row.number));
}

void showStep(ScrollView& list, int step, float pitch) {
    const float window = list.size().height, range = list.inner().size().height - window;
    if (range <= 0) return;
    // From the top of the list to the top of the window, with the step's middle in the window's
    // middle. With pitch 100, window 600 and content 2000, step 7 gives 750 - 300 = 450 of 1400,
    // about 32 percent; step 0 gives -250 and is held at 0.
    const float above = (static_cast<float>(step) + 0.5f) * pitch - window / 2;
    list.jumpToPercent(100 * std::clamp(above / range, 0.0f, 1.0f));
}
