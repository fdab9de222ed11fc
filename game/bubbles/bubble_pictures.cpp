// Which picture and which burst belong to a colour.
#include "game/bubbles/bubble.h"

#include "game/levels/current_level.h"

#include <array>

namespace {

// Entry 0 serves colours without pictures, and 1 to 8 are the palette, as in kBursts and
// bubblePalette().
constexpr std::array<const char*, 9> kPictures{"abst_tired",  "add__plan",     "add__rub",
                                               "add__hard",   "add__tie",      "add__inspector",
                                               "add__corner", "add__subquery", "impl_fridge"};
constexpr std::array<const char*, 9> kBursts{
    "parallel/bus_begin.csb",   "bondy/terr_begin.csb",      "bondy/terr_melbourne.csb",
    "bondy/terr_virtual.csb",   "bondy/terr_sidebyside.csb", "bondy/terr_pumpkin.csb",
    "bondy/terr_exclusive.csb", "bondy/terr_praise.csb",     "bondy/terr_re_direction.csb"};

// The second colour, in levels of layered bubbles (JSON and XML) and in the others.
constexpr std::array<const char*, 8> kLayered{"instance", "father", "row",        "describe",
                                              "moving",   "coke",   "diningroom", "board"};
// These lists, like kLayered, have no entry for colour 0, so they are read at index - 1.
constexpr std::array<const char*, 8> kEither{"constrained", "dog",   "parse", "that",
                                             "singer",      "relax", "when",  "sprout"};

// The result indexes tables of nine entries unchecked, so onPalette() must let through only 1 to
// 8. A new colour needs an entry in each table here.
std::size_t paletteIndex(int colour) {  // 0 for a colour that has no pictures
    return BubbleColors::onPalette(colour) ? static_cast<std::size_t>(colour) : 0;
}

}  // namespace

std::string RelaxBubbleWhen::getBubbleCubePath(int colour) {
    // Tested before paletteIndex(), because the pearl has its own path outside the tables.
    if (colour == BubbleColors::Special) return "level/bubble_pearl.png";
    std::size_t i = paletteIndex(colour);
    // The fallback picture lies one folder higher than the others: 0 gives
    // parallel/june/abst_tired.png, 3 gives parallel/june/icecream/add__hard.png.
    return std::string("parallel/june/") + (i ? "icecream/" : "") + kPictures[i] + ".png";
}

std::string RelaxBubbleWhen::ParameterizeBubbleSubSellPath(int colour) {
    std::size_t i = paletteIndex(colour);
    // Leaves early, since i - 1 below would wrap round for 0.
    if (!i) return "parallel/june/comm_word.png";
    bool layered = LevelXmlSyntax::data == 3 || LevelXmlSyntax::data == 4;
    // Colour 2 takes "father" in a layered level and "dog" in the others.
    return std::string("parallel/june/icecream/impl_") + (layered ? kLayered : kEither)[i - 1] + ".png";
}

// Gives a burst even for a colour off the palette; removalEffect() checks first when it wants
// none.
std::string RelaxBubbleWhen::QueueNormalEffectByMechanic(int colour) { return kBursts[paletteIndex(colour)]; }

std::string RelaxBubbleWhen::lanternPicture(int colour) {
    constexpr std::array<const char*, 8> pictures{"cladsdsify", "disassembler", "create", "office",
                                                  "worker",     "partial",      "orange", "cyan"};
    std::size_t i = paletteIndex(colour);
    // A colour off the palette shares the first picture with colour 1, while 4 takes "office".
    return std::string("parallel/june/abst_") + pictures[i ? i - 1 : 0] + ".png";
}

engine::Color bubblePalette(int colour) {
    static constexpr engine::Color palette[] = {{255, 255, 255}, {230, 28, 22},  {253, 212, 15},
                                                {22, 213, 47},   {6, 181, 255},  {171, 70, 242},
                                                {243, 78, 223},  {254, 144, 20}, {76, 241, 249}};
    return palette[paletteIndex(colour)];
}
