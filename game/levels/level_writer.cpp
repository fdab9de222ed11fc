/*
 * Turns a level into text lines, each a tag, a space and numbers joined by slashes.
 * goalSizeAndShots makes the first lines, tagLineSettings adds the other settings, and the
 * functions for a whole level add a B line for each bubble they keep. Two methods also write such
 * text to a file, and both take the level in play.
 */
#include "game/levels/level_writer.h"

#include "engine/files.h"
#include "game/levels/bubble_codes.h"
#include "game/levels/current_level.h"

namespace {

std::string joined(const auto& values) {
    std::string text;
    // {1, 2, 3} gives "1/2/3"; the slash is left out while the text is empty.
    for (int value : values) text += (text.empty() ? "" : "/") + std::to_string(value);
    return text;
}

std::string line(const std::string& tag, const std::string& value) { return tag + " " + value + "\n"; }

std::string lineUnlessEmpty(const std::string& tag, const auto& values) {
    return values.empty() ? "" : line(tag, joined(values));
}

// What every written level begins with.
std::string goalSizeAndShots(const LevelContent& level, int mode, int columns) {
    // A copy is resized, so {100} is written as 100/0/0 and the level keeps its own list.
    auto stars = level.starScores;
    stars.resize(3);
    return line("M", std::to_string(mode)) + line("S", joined(std::vector{columns, level.cy})) +
           line("L", joined(std::vector{0, level.bottomBubbleCounts})) + line("ST", joined(stars));
}

}  // namespace

std::string tagLineSettings(const LevelContent& level, int mode, int columns) {
    // Only whether the second meter fills is written, not by how much; a list with fewer than two
    // entries counts as none.
    auto meter = level.boosterFills.size() > 1 ? level.boosterFills[1] : 0;
    std::string text = goalSizeAndShots(level, mode, columns) + lineUnlessEmpty("RC", level.randomColors) +
                       line("W", meter > 0 ? "1" : "0") + lineUnlessEmpty("OC", level.tmpColors);
    // The set's number is part of the tag, so an empty set can be left out without renumbering the
    // later ones.
    for (int i = 0; i < LevelContent::ColourSets; ++i)
        text += lineUnlessEmpty("R" + std::to_string(i), level.mirrowenRandomColors[i]);
    return text + line("RG", joined(level.mirrowenRandomIsGlobal));
}

std::string tagLine(const BubbleData& bubble) {
    return line("B", joined(std::vector{bubble.grid_x, bubble.grid_y, bubble.typeID, bubble.normalBubbleSubType,
                                        bubble.dataValue, bubble.overlays, bubble.randomBubbleId}));
}

std::string tagLineText(const LevelContent& level) {
    std::string text;
    for (auto bubble : level.bubbleDatas) {
        if (level.startLine == 1) ++bubble.grid_y;  // the text of such a level counts its rows from 1
        text += tagLine(bubble);
    }
    // The settings come last, as a bubble may raise the height.
    return text + tagLineSettings(level, level.mode, level.cx) + line("SL", std::to_string(level.startLine));
}

std::string LevelXmlSyntax::FestivalLevelSettingString() {
    return tagLineSettings(content, LevelMode::CollectGems, 12);
}

std::string tagLineTextOfTenColumns(const LevelContent& level) {
    std::string text = tagLineSettings(level, LevelMode::CollectGems, 10);
    for (auto bubble : level.bubbleDatas) {
        // Rows are counted from the other end for the test alone; the record keeps its grid_y.
        // With cy 8 and startLine 1, grid_y 0 is row 7, which has column 10, and grid_y 1 is row
        // 6, which loses it.
        int row = level.cy - 1 - bubble.grid_y;
        bool last = bubble.grid_x == 10;  // only every other row of the narrower board has this column
        if (bubble.grid_x < 1 || bubble.grid_x > 10 || (last && row % 2 != level.startLine)) continue;
        --bubble.grid_x;
        text += tagLine(bubble);
    }
    return text;
}

void LevelXmlSyntax::writeWildcardDataSecretaryFile10(int level) {
    engine::files::write("level" + std::to_string(level), tagLineTextOfTenColumns(content));
}

void LevelXmlSyntax::writeLevelDataToFile12(int level, bool secondMeter, const std::vector<int>& shotColours) {
    std::string text = goalSizeAndShots(content, mode, cx) + line("SL", "0") + lineUnlessEmpty("RC", randomColors) +
                       line("W", secondMeter ? "1" : "0") + lineUnlessEmpty("OC", shotColours);
    for (const auto& bubble : bubbleDatas) text += tagLine(bubble);
    engine::files::write("levelsKingdomUn/level" + std::to_string(level), text);
}
