// What one level file holds, in the shapes of its format.
#pragma once

#include "engine/geometry.h"

#include <array>
#include <deque>
#include <set>
#include <string>
#include <vector>

// A bubble of the tag-line format. Its codes go unchanged to the bubble factory of that format.
struct BubbleData {
    int grid_x = 0;
    int grid_y = 0;  // counted upward from the bottom row: board row = cy - 1 - grid_y
    int tool = 0;    // carried along by the level tools only, as are the two texts
    int dataValue = 0;
    int normalBubbleSubType = 0;
    int typeID = 0;
    int overlays = 0;
    int randomBubbleId = 0;
    std::string decoration, overlayText;

    bool operator==(const BubbleData&) const = default;
};

// Something on top of a bubble (BubbleItems).
struct BubbleTopData {
    int kind = 0;
    int value = -1;

    bool operator==(const BubbleTopData&) const = default;
};

// A bubble of the JSON and XML formats.
struct BubbleConfigData {
    int column = 0;
    int row = 0;        // 0 = top row of the board
    int parameter = 0;  // a direction, a sign or a variant, by the kind
    int kind = 0;       // BubbleTypes
    int colour = 0;     // BubbleColors
    int secondColour = 0;
    std::vector<BubbleTopData> items;

    bool has(int item) const {
        for (const auto& top : items)
            if (top.kind == item) return true;
        return false;
    }
    bool operator==(const BubbleConfigData&) const = default;
};

// The boss of a BossFight level: the routes of its skulls, and what it throws.
struct DefeatData {
    int life = 0;
    int glowwormRate = 0;
    std::vector<std::vector<engine::Vec2>> routes;
    std::vector<BubbleConfigData> throwTemplates;
    std::vector<int> throwChances;  // of the templates, in percent
    engine::Vec2 bossCell;          // column and row
};

// The boss of an OctopusBoss level.
struct DefeatThrowData {
    int life = 0;
    int bossAvgJumpRows = 0;
    int badBubbleCount = 0;
    BubbleConfigData badBubble;
};

// A card on the desk of a level of cards.
struct CardData {
    int id = 0, special = -1, t = 0, r = 0, z = 0, i = 0, l = 0, b = 0, s = 0, g = 0, fl = 0, st = 0, var = 0, w = 0;
    std::vector<int> o;
    engine::Vec2 place;
};

// A level as its reader leaves it. Each format fills its own list of bubbles; the lists of the others keep what an
// earlier level left there, and nobody reads them.
struct LevelContent {
    // A file that asks for more gets this much.
    static constexpr int MaxColumns = 32, MaxRows = 1000;
    static constexpr int ColourSets = 13;

    int mode = 0;                // LevelMode
    int cx = 0;                  // columns
    int cy = 0;                  // rows
    int startLine = 0;           // first row in play
    int bottomBubbleCounts = 0;  // shots
    int difficulty = 0;
    std::vector<int> starScores;      // for one, two and three stars
    std::vector<float> boosterFills;  // of the four charge meters; 0: the meter is not there

    std::vector<int> randomColors;  // empty: whoever draws a colour uses his own range
    std::array<std::vector<int>, ColourSets> mirrowenRandomColors;
    std::array<bool, ColourSets> mirrowenRandomIsGlobal{};
    std::set<int> randomIds;
    std::deque<int> orderColors;  // forced colours of the next shots; the shot queue takes them from the front
    std::vector<int> tmpColors;   // the same as they stood in the file

    std::vector<BubbleData> bubbleDatas;               // tag-line format
    std::vector<BubbleConfigData> bubbleCoinfigDatas;  // JSON and XML formats
    std::vector<std::vector<int>> bubbles;             // keyword-line format, top row first
    std::vector<std::vector<int>> bubbleExtras;        // for each cell of `bubbles`

    DefeatData defeatData;
    DefeatThrowData defeatThrowData;
};
