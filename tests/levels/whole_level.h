// What the board may rely on in every level that a reader left, whatever its file held.
#pragma once

#include "game/levels/bubble_codes.h"
#include "game/levels/current_level.h"
#include "game/levels/level_files.h"

#include <algorithm>
#include <string>

// The first thing that is not as it should be; empty when the level is whole.
inline std::string faultOfLevel(LevelSource source) {
    const auto& level = LevelXmlSyntax::content;
    if (level.mode < 0 || level.mode >= LevelMode::Count) return "mode";
    if (level.bottomBubbleCounts < 0) return "shots";
    // Readers have to leave four fills even when the level has none; unused ones are 0.
    if (level.boosterFills.size() != 4) return "meters";
    // Both ends belong to the range, so an empty colour passes.
    auto bad = [](int colour) { return colour < BubbleColors::None || colour > BubbleColors::Rainbow; };
    if (std::ranges::any_of(level.randomColors, bad) || std::ranges::any_of(level.orderColors, bad)) return "colours";
    // Stands before the cell checks, since they compare with this size and later turn it into an
    // unsigned number, where a negative one would become huge.
    if (level.cx < 0 || level.cx > LevelContent::MaxColumns || level.cy < 0 || level.cy > LevelContent::MaxRows)
        return "size";

    auto outside = [&](int column, int row) { return column < 0 || column >= level.cx || row < 0 || row >= level.cy; };
    switch (source) {
        // The sources fill different lists: tag lines use bubbleDatas, Json and Xml use
        // bubbleCoinfigDatas, and the keyword sources that fall through use rows of cells.
        case LevelSource::TagLineFirst:
        case LevelSource::TagLineSecond:
            for (const auto& bubble : level.bubbleDatas)
                if (outside(bubble.grid_x, bubble.grid_y)) return "a bubble outside";
            return "";
        case LevelSource::Json:
        case LevelSource::Xml:
            for (const auto& bubble : level.bubbleCoinfigDatas) {
                if (outside(bubble.column, bubble.row)) return "a bubble outside";
                if (bubble.kind < 0 || bubble.kind >= BubbleTypes::Count) return "a kind that there is not";
                if (bad(bubble.colour) || bad(bubble.secondColour)) return "a bubble's colour";
            }
            return "";
        default:
            break;
    }
    // The first keyword source takes its width from its first row, so no number of rows is
    // demanded of it.
    bool sizeFromRows = source == LevelSource::KeywordFirst;
    std::size_t rows = sizeFromRows ? 0 : level.cy;
    std::size_t columns = sizeFromRows && !level.bubbles.empty() ? level.bubbles[0].size() : level.cx;
    // A board without any rows passes, even if cy is above zero.
    if (level.bubbles.size() != level.bubbleExtras.size() || (!level.bubbles.empty() && level.bubbles.size() < rows))
        return "rows that are not there";
    // A row may be wider than the board but not narrower, and its extras must match it cell for
    // cell.
    for (std::size_t i = 0; i < level.bubbles.size(); ++i)
        if (level.bubbles[i].size() < columns || level.bubbles[i].size() != level.bubbleExtras[i].size())
            return "cells that are not there";
    return "";
}
