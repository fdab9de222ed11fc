// Everything that levels may hold: colours, kinds of bubbles, and what lies on them. One row each: its name in our own
// sources, its drawing on the level sheet, and how the formats write it that the game reads.
#pragma once

#include "tools/level_board.h"

#include <cstdint>
#include <span>
#include <string>

namespace levels {

enum class Format { KeywordLine, Json, Xml, TagLine };

// 0: the format lacks it.
struct ColourRow {
    const char* name;
    char letter;  // in drawn levels
    int keyword, keywordGem, keywordGlowworms, keywordChameleon;
    int json;
    char xml;
    int tag;
};
extern const std::array<ColourRow, 9> colours;

// In the texts $ stands for the colour, & for the second one, as the format writes it; in a drawing for their names.
// Without a text the format lacks the kind.
struct KindRow {
    const char* name;
    const char* drawing;
    int hues = 0;  // how many colours it has
    int keyword = 0;
    int (*keywordOf)(Cell&) = nullptr;  // for kinds with many codes; takes off what the code already says
    const char* json = nullptr;         // the components of a cell
    const char* xml = nullptr;
    const char* tag = nullptr;       // the type
    const char* xmlLayer = nullptr;  // where XML tells the kind there
    const char* xmlLetter = nullptr;
    int keywordHue = 0;   // its colour stands behind the code, counted from here
    bool avoids = false;  // stands where nothing of its colour is near
    bool few = false;     // a pair is enough for a whole board, and none beside a boss
    bool stays = false;   // as it is beside a bubble cup, which makes plain bubbles of the others
    // For what acts on others: how many it finds from there. The rest only waits for a shot.
    int (*finds)(const Board&, Spot) = nullptr;
    std::uint32_t brings = 0;  // what lies on bubbles around it where it would find nothing
};
extern const std::span<const KindRow> kinds;

struct ItemRow {
    const char* name;
    const char* drawing;
    const char* json = nullptr;  // a component
    const char* xmlLayer = nullptr;
    const char* xmlLetter = nullptr;
    int tagFirst = 0, tagSecond = 0;  // overlays
};
extern const std::span<const ItemRow> items;

// What lies on bubbles in tag-line levels only; one on each.
struct TieRow {
    const char* name;
    const char* drawing;
    int tagFirst = 0, tagSecond = 0;
    bool floats = false;  // needs nothing to hang on
};
extern const std::span<const TieRow> ties;

// A text with the colours in their places.
std::string filled(const char* text, const std::string& colour, const std::string& second);

// What a level may want.
struct GoalRow {
    Goal goal;
    const char* name;
    int json;           // -1: the format lacks it
    const char* xml;    // null: the same
    bool keyword, tag;  // whether these know it, and what belongs to it; they write the number of `Goal`
};
extern const std::span<const GoalRow> goals;
const GoalRow& goalRow(Goal goal);
bool knows(Format format, const GoalRow& goal);

// A cell as the format writes it; empty when it has no words for it. XML writes items as layers over the board.
std::string written(Format format, const Cell& cell);

// "red, ice", "bomb", "dual, red, blue". Kind Empty: nothing is called so.
Cell cellNamed(const std::string& words);
// For names in our own code: the build stops when there is no such row any more.
Cell knownCell(const std::string& words);

}  // namespace levels
