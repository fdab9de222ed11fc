/*
 * Gathers the rows of all themes into one table indexed by kind, and makes bubbles from it. kindOf
 * looks a row up by number. bubbleAsWritten searches for the row whose codes fit, makes its bubble
 * and lets the row's `read` finish it, while bubbleOfKind starts from the kind and draws the
 * bubble at once. The table is built on first use and only read after that.
 */
#include "game/bubbles/kinds.h"

#include "engine/chance.h"
#include "engine/label.h"
#include "engine/log.h"
#include "game/bubbles/factory.h"
#include "game/bubbles/kinds/themes.h"

#include <algorithm>
#include <array>
#include <string>

using namespace engine;

namespace {

using Rows = std::array<const Kind*, BubbleTypes::Count>;

Rows allRows() {
    static const Kind unknown;
    Rows rows;
    // Slots that no theme fills keep pointing at the blank row, so kindOf has something to refer
    // to for any number.
    rows.fill(&unknown);
    for (std::span<const Kind> theme : {kPlainKinds, kBallKinds, kBlockKinds, kGiftKinds, kWayKinds, kColourKinds,
                                        kCreatureKinds, kMachineKinds, kTrickKinds, kBossKinds})
        for (const Kind& row : theme) rows[static_cast<std::size_t>(row.type)] = &row;
    return rows;
}

const Rows& rows() {
    static const Rows all = allRows();
    return all;
}

bool writes(const Kind& row, const Written& how) {
    if (how.format == Written::Record) return row.record && row.type == how.code;
    // A `first` of 0 marks an unused slot, and max turns a `last` of 0 into a single code: {43}
    // fits 43 alone.
    for (const Kind::Codes& codes : how.format == Written::KeywordLine ? row.keywordLine : row.tagLine)
        if (codes.first && how.code >= codes.first && how.code <= std::max(codes.first, codes.last)) return true;
    return false;
}

RelaxBubbleWhen::Ptr made(const Kind& row) { return row.make ? row.make() : std::make_unique<KindBubble>(row.type); }

}  // namespace

int Written::choice(int options) const {
    // With 3 options a parameter of 2 is kept, while 3 or -1 leads to a draw from 0 to 2.
    return parameter >= 0 && parameter < options ? parameter : chance::rand() % options;
}

const Kind& kindOf(int type) {
    return *rows()[type >= 0 && type < BubbleTypes::Count ? static_cast<std::size_t>(type) : 0];
}

RelaxBubbleWhen::Ptr bubbleAsWritten(const Written& how) {
    for (const Kind* row : rows()) {
        if (!writes(*row, how)) continue;
        RelaxBubbleWhen::Ptr bubble = made(*row);
        if (row->read) row->read(*bubble, how);
        return bubble;
    }
    return nullptr;
}

RelaxBubbleWhen::Ptr showCode(RelaxBubbleWhen::Ptr bubble, int code) {
    log::complain("game/bubbles/kinds: no kind has the code " + std::to_string(code) + ", which a level asks for");
    auto* shown = bubble->make<Label>();
    shown->setFontSize(50);
    shown->setTextColor({255, 0, 0});
    shown->setAnchor({0.5f, 0.5f});
    shown->setText(std::to_string(code));
    return bubble;
}

RelaxBubbleWhen::Ptr bubbleOfKind(int type, int colour) {
    // The blank row has the type Empty, so for another kind without a row the two numbers differ.
    if (kindOf(type).type != type) return nullptr;
    RelaxBubbleWhen::Ptr bubble = made(kindOf(type));
    if (colour) bubble->colour = colour;
    bubble->ScheduleDisplay();
    return bubble;
}

KindBubble::KindBubble(int kind) : RelaxBubbleWhen(kind) {
    const Look& drawn = kindOf(kind).look;
    colour = kindOf(kind).colour;
    bodyNode = make<Node>();
    if (drawn.file) look_ = bodyNode->add(makeLook(drawn), 0, "look");
    if (look_) ownPace(*look_);
}

void KindBubble::ScheduleDisplay() {
    RelaxBubbleWhen::ScheduleDisplay();
    if (!look_) return;
    look_->setVisible(!items[BubbleItems::Cover]);
    // Called under a cover too, so the look is up to date when the cover goes.
    if (auto show = kindOf(type).show) show(*this, *look_);
}
