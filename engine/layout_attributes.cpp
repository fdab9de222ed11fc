/*
 * Ties attribute names of a layout file to the form of their value, to the elements that may have
 * them and to the function that writes the parsed value to a node. The parser looks a name up with
 * attributeNamed() and keeps the pointer in the Setting, so a setting carries its own apply
 * function and needs no second search. The table is constant and lives as long as the program, so
 * those pointers stay good.
 */
#include "engine/layout_attributes.h"

#include "engine/label.h"
#include "engine/layout.h"
#include "engine/skeleton.h"
#include "engine/widgets.h"

namespace engine {
namespace {

// A set of elements is one number with a bit for each Kind, and a test is a single AND. This holds
// for Kind values from 0 to 31; a larger one has no bit to go to.
constexpr std::uint32_t bit(Kind kind) { return 1u << static_cast<int>(kind); }
constexpr std::uint32_t kText = bit(Kind::Text);
constexpr std::uint32_t kPictures = bit(Kind::Image) | bit(Kind::Button) | bit(Kind::Bar);
constexpr std::uint32_t kAll = ~0u;

Color colorOf(const Setting& s) {
    return {channel(s.number[0]), channel(s.number[1]), channel(s.number[2]), channel(s.number[3])};
}
template <class T>
T& as(Node& node) {  // attributeNamed() has checked that the element makes such a node
    return static_cast<T&>(node);
}

// The first entry that fits both name and element wins, so entries that share a name need masks
// without a common bit: size is one number for texts and a pair for all others. Each function may
// read only the number slots that parseValue() fills for the AttributeKind of its entry.
const Attribute kAttributes[] = {
    {"tag", AttributeKind::Whole, kAll, [](Node& n, const Setting& s) { n.setTag(static_cast<int>(s.number[0])); }},
    {"pos", AttributeKind::Pair, kAll, [](Node& n, const Setting& s) { n.setPosition(s.number[0], s.number[1]); }},
    {"anchor", AttributeKind::Pair, kAll,
     [](Node& n, const Setting& s) {
         n.setAnchor({s.number[0], s.number[1]});
     }},
    {"scale", AttributeKind::OneOrPair, kAll, [](Node& n, const Setting& s) { n.setScale(s.number[0], s.number[1]); }},
    {"rot", AttributeKind::Number, kAll, [](Node& n, const Setting& s) { n.setRotation(s.number[0]); }},
    {"z", AttributeKind::Whole, kAll, [](Node& n, const Setting& s) { n.setZ(static_cast<int>(s.number[0])); }},
    {"alpha", AttributeKind::Whole, kAll,
     [](Node& n, const Setting& s) { n.setOpacity(static_cast<int>(s.number[0])); }},
    {"hidden", AttributeKind::YesNo, kAll, [](Node& n, const Setting& s) { n.setVisible(s.number[0] == 0); }},
    {"edge", AttributeKind::Edge, kAll,
     [](Node& n, const Setting& s) { n.setY(n.position().y + s.number[0] * extraRoom()); }, true},
    {"tall", AttributeKind::YesNo, kAll,
     [](Node& n, const Setting& s) {
         // Hides the node when the attribute and the screen disagree: yes without extra room, or
         // no with it. It never shows a node, so one that is hidden already stays so.
         if ((s.number[0] != 0) != (extraRoom() > 0)) n.setVisible(false);
     },
     true},
    {"value", AttributeKind::Text, kAll, [](Node& n, const Setting& s) { n.setValue(s.text); }},

    {"text", AttributeKind::Text, kText, [](Node& n, const Setting& s) { as<Label>(n).setText(s.text); }},
    {"says", AttributeKind::Text, kText,
     [](Node& n, const Setting& s) {
         // Calling an empty std::function throws, so until the hook is set the label keeps the
         // text it has.
         if (sayOnLabel && !s.text.empty()) sayOnLabel(as<Label>(n), s.text);
     },
     true},
    {"size", AttributeKind::Number, kText, [](Node& n, const Setting& s) { as<Label>(n).setFontSize(s.number[0]); }},
    {"font", AttributeKind::Text, kText, [](Node& n, const Setting& s) { as<Label>(n).setFont(s.text); }},
    {"color", AttributeKind::Color, kText, [](Node& n, const Setting& s) { as<Label>(n).setTextColor(colorOf(s)); }},
    {"outline", AttributeKind::Outline, kText,
     [](Node& n, const Setting& s) {
         // The fourth slot is the width here, not an alpha: "#5a2a0a 3" arrives as 90, 42, 10, 3.
         as<Label>(n).setOutline({channel(s.number[0]), channel(s.number[1]), channel(s.number[2])}, s.number[3]);
     }},
    {"align", AttributeKind::Align, kText,
     [](Node& n, const Setting& s) { as<Label>(n).setAlign(static_cast<Align>(static_cast<int>(s.number[0]))); }},
    {"box", AttributeKind::Pair, kText,
     [](Node& n, const Setting& s) {
         // The label takes its box as text, and fractions are cut off: 300.7 and 80 give "300*80".
         as<Label>(n).setFitBox(std::to_string(static_cast<int>(s.number[0])) + "*" +
                                std::to_string(static_cast<int>(s.number[1])));
     }},

    {"size", AttributeKind::Pair, ~kText,
     [](Node& n, const Setting& s) {
         n.setSize({s.number[0], s.number[1]});
     }},
    {"color", AttributeKind::Color, ~kText,
     [](Node& n, const Setting& s) {
         n.setColor(colorOf(s));
         // Only an alpha other than 255 touches the opacity, so a plain opaque colour does not
         // undo what the alpha attribute has set.
         if (s.number[3] != 255) n.setOpacity(static_cast<int>(s.number[3]));
     }},

    {"flip", AttributeKind::Text, kPictures,
     [](Node& n, const Setting& s) {
         // Only the presence of the letters counts: "xy" and "yx" both flip both ways, and a text
         // with neither clears both flips.
         as<Sprite>(n).setFlip(s.text.find('x') != s.text.npos, s.text.find('y') != s.text.npos);
     }},
    {"glow", AttributeKind::YesNo, kPictures,
     [](Node& n, const Setting& s) { as<Sprite>(n).setBlend(s.number[0] != 0 ? Blend::Additive : Blend::Normal); }},
    {"percent", AttributeKind::Number, bit(Kind::Bar),
     [](Node& n, const Setting& s) { as<Bar>(n).setPercent(s.number[0]); }},
    {"swallows", AttributeKind::YesNo, bit(Kind::Button) | bit(Kind::Panel),
     [](Node& n, const Setting& s) { n.setSwallowsTouches(s.number[0] != 0); }},
    {"inner", AttributeKind::Pair, bit(Kind::Scroll),
     [](Node& n, const Setting& s) {
         as<ScrollView>(n).setInnerSize({s.number[0], s.number[1]});
     }},
    {"horizontal", AttributeKind::YesNo, bit(Kind::Scroll),
     [](Node& n, const Setting& s) { as<ScrollView>(n).setHorizontal(s.number[0] != 0); }},
    {"skin", AttributeKind::Text, bit(Kind::Skeleton),
     [](Node& n, const Setting& s) {
         // Unlike as(), this checks the type of the node: one that is no Skeleton is left alone.
         if (auto* skeleton = dynamic_cast<Skeleton*>(&n)) skeleton->setSkin(s.text);
     }},
    {"play", AttributeKind::Text, bit(Kind::Skeleton),
     [](Node& n, const Setting& s) {
         if (auto* skeleton = dynamic_cast<Skeleton*>(&n)) skeleton->setAnimation(s.text, true);
     }},
    // The build step runs it, when it knows the file.
    {"play", AttributeKind::Frames, bit(Kind::Layout), [](Node&, const Setting&) {}},
};

}  // namespace

const Attribute* attributeNamed(std::string_view name, Kind element) {
    // Name and element must both fit, so a known name on the wrong element gives null, just as an
    // unknown one does.
    for (const Attribute& known : kAttributes)
        if ((known.elements & bit(element)) && name == known.name) return &known;
    return nullptr;
}

// Keeps the order of the table and puts spaces only between names, so the result can end a
// sentence. A name with two entries comes once, as their masks do not overlap.
std::string attributesOf(Kind element) {
    std::string out;
    for (const Attribute& known : kAttributes)
        if (known.elements & bit(element)) out += (out.empty() ? "" : " ") + std::string(known.name);
    return out;
}

}  // namespace engine
