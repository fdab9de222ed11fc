// What a bubble answers when the rules ask: its colour, and what may be done with it.
#include "game/bubbles/bubble.h"

#include "game/bubbles/colour_draws.h"
#include "game/bubbles/kinds.h"
#include "game/levels/current_level.h"
#include "game/shell/random_pool.h"

namespace {

using T = BubbleTypes;
using I = BubbleItems;
using B = RelaxBubbleWhen;
// Both kinds may carry a second colour. color() returns the first alone, so ArmColor and
// isIterationColor look at secondColour themselves.
bool twoColoured(const B& b) { return b.type == T::Normal || b.type == T::DualColor; }
bool helmetClosed(const B& b) { return b.items[I::Helmet] && b.helmetOpen == 0; }
bool wrapped(const B& b) { return b.pandaBallState == 2 || b.ropeState == 2 || b.topVineState == 2; }
// A link of an iron chain or of a vine: it shows no colour, and no match removes it.
bool isLink(const B& b) {
    // Iron goes by subKind, the vine by vineCode, where -1 and 210 do not count: a Normal bubble
    // with vineCode 210 and subKind -1 keeps its colour.
    bool iron = (b.subKind >= 16 && b.subKind <= 18) || (b.subKind >= 35 && b.subKind <= 40);
    return iron || (b.vineCode != -1 && b.vineCode != 210);
}

}  // namespace

int RelaxBubbleWhen::color() const {
    // Zero means no colour. State 2 of panda, rope or top vine hides the colour of any kind, while
    // the helmet and link tests below apply just to the kinds they name.
    if (wrapped(*this) || !kindOf(*this).coloured) return 0;
    if (twoColoured(*this) && helmetClosed(*this)) return 0;
    if (type == T::Normal && isLink(*this)) return 0;
    return colour;
}

bool RelaxBubbleWhen::ArmColor(int c, bool coverBlocks, bool lockBlocks) const {
    if (type == T::Empty) return false;
    bool two = twoColoured(*this), faded = ghostState == 2;
    int first = two && faded ? 0 : color();
    int second = two && !faded && !wrapped(*this) ? secondColour : 0;
    // A second colour of 0 is no colour and cannot match. With first 2 and second 4, c = 4 gets
    // through and c = 3 does not.
    if (c != first && (second == 0 || c != second)) return false;
    // The cover decides alone: with coverBlocks false, a covered bubble in ice answers true even
    // when lockBlocks is set.
    if (items[I::Cover]) return !coverBlocks;
    if (isBearbornBlocked() || dirt) return !lockBlocks;
    return !(items[I::Alien] && lockBlocks);
}

bool RelaxBubbleWhen::isIterationColor(const RelaxBubbleWhen* other, bool coverBlocks) const {
    if (!other || type == T::Empty) return false;
    auto second = [](const B& b) { return twoColoured(b) && !helmetClosed(b) && !wrapped(b) ? b.secondColour : 0; };
    bool faded = twoColoured(*this) && ghostState == 2;
    int p = faded ? 0 : color(), s = faded ? 0 : second(*this);
    int q = other->color(), t = second(*other);
    // One equal pair is enough, a second colour of 0 aside: colours 1 and 3 against a plain 3
    // match through s == q.
    if (p != q && (s == 0 || s != q) && (t == 0 || (p != t && s != t))) return false;
    if (items[I::Cover]) return !coverBlocks;
    return !items[I::Ice] && !dirt;
}

int RelaxBubbleWhen::WithColor(int c) { return drawOtherColour(c, 4); }

int RelaxBubbleWhen::HeyColorForwardBubbleId(int code) {
    static int lastCode = 0, lastColour = 0;  // a run of one code keeps its colour, also from one level to the next
    // Codes 28 and 50 have slots 1 and 2, codes 52 to 61 have 3 to 12, and the rest share slot 0,
    // so both mirrowen tables need at least 13 entries.
    int setIndex = code == 28 ? 1 : code == 50 ? 2 : code >= 52 && code <= 61 ? code - 49 : 0;
    auto index = static_cast<std::size_t>(setIndex);
    const auto& set = LevelXmlSyntax::mirrowenRandomColors[index];
    const auto& colours = LevelXmlSyntax::randomColors;
    // Drawn before lastColour is consulted, so a repeated code takes a number from getDefinition
    // too. A set of fewer than three colours is passed over for the level's list.
    int drawn = set.size() >= 3 ? pickColour(set) : !colours.empty() ? pickColour(colours) : getDefinition() % 5 + 1;

    if (code < 27 || LevelXmlSyntax::mirrowenRandomIsGlobal[index]) {
        // For the codes 20, 20, 21, 20 the second 20 repeats the first colour, but the last is
        // drawn anew, because 21 has overwritten lastCode.
        if (lastColour != 0 && lastCode == code) return lastColour;
        lastCode = code;
        lastColour = drawn;
    } else if (lastCode != code) {
        lastCode = code;
        lastColour = 0;
    }
    return drawn;
}

bool RelaxBubbleWhen::isBearbornBlocked() const {
    return ropeState == 2 || items[I::Ice] || items[I::BeeCellA] || items[I::BeeCellB];
}

bool RelaxBubbleWhen::isComputational() const { return isBearbornBlocked() || dirt || items[I::Alien]; }

// Ghost state 2 opens the cell whatever the row of the kind says, and rope state 2 closes it
// again.
bool RelaxBubbleWhen::isContribution() const { return (kindOf(*this).free || ghostState == 2) && ropeState != 2; }

bool RelaxBubbleWhen::isHotelEndPos() const { return (kindOf(*this).landing || ghostState == 2) && ropeState != 2; }

bool RelaxBubbleWhen::isReason() const {
    if (items[I::BeeCellA] || items[I::BeeCellB]) return false;
    // A Normal bubble is judged by its state, not by `removable` in its row.
    if (type == T::Normal) return !isLink(*this) && ghostState != 2;
    return kindOf(*this).removable;
}

bool RelaxBubbleWhen::canPortNerghbours() const { return kindOf(*this).area || kindOf(*this).targets; }

bool RelaxBubbleWhen::canUmlTickect() const {
    if (plusMinusValue != 0 || subKind != -1 || vineCode != -1) return false;
    if (plus2 || minus2 || fillBooster || lantern || dirt || tickets > 0) return false;
    for (int item : {I::Gem, I::Glowworms, I::Crown, I::Helmet, I::BeeCellA, I::BeeCellB})
        if (items[static_cast<std::size_t>(item)]) return false;
    return pandaBallState <= 0 && ghostState <= 0 && topVineState <= 0;
}
