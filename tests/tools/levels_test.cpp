// Every level that the build made, as the game reads it.
#include "engine/files.h"
#include "engine/log.h"
#include "game/levels/bubble_codes.h"
#include "game/levels/current_level.h"
#include "game/levels/level_files.h"

#include <gtest/gtest.h>

#include <map>
#include <set>

namespace {

constexpr int LastBuilt = 3519;
constexpr int Unknown = -1, AnyColour = 20, WithGem = 100;

// Row and column to what stands there: a colour or AnyColour, plus WithGem.
using Board = std::map<std::pair<int, int>, int>;

int meaning(int code) {  // of the keyword format
    static const std::map<int, int> codes = {
        {7, AnyColour}, {107, AnyColour + WithGem}, {62, 6}, {63, 7}, {64, 8}, {93, 106}, {94, 107}, {95, 108}};
    if (code >= 1 && code <= 5) return code;
    if (code >= 11 && code <= 15) return code - 10 + WithGem;
    const auto found = codes.find(code);
    return found == codes.end() ? Unknown : found->second;
}

int meaning(const BubbleData& bubble) {
    const int colour = bubble.typeID == 27 ? AnyColour : LevelXmlSyntax::getColorBraceNum(bubble.typeID);
    return colour + (bubble.normalBubbleSubType == 51 ? WithGem : 0);
}

int meaning(const BubbleConfigData& bubble) {
    if (bubble.kind != BubbleTypes::Normal) return Unknown;
    return (bubble.has(12) ? AnyColour : bubble.colour) + (bubble.has(1) ? WithGem : 0);
}

Board readBoard(LevelSource source, int number) {
    LevelXmlSyntax::content = {};
    LevelXmlSyntax::data = static_cast<int>(source);
    EXPECT_TRUE(LevelXmlSyntax::readLevel(number));
    const LevelContent& level = LevelXmlSyntax::content;
    Board board;
    for (std::size_t row = 0; row < level.bubbles.size(); ++row)
        for (std::size_t column = 0; column < level.bubbles[row].size(); ++column)
            if (level.bubbles[row][column]) board[{row, column}] = meaning(level.bubbles[row][column]);
    for (const BubbleData& bubble : level.bubbleDatas)
        board[{level.cy - 1 - bubble.grid_y, bubble.grid_x}] = meaning(bubble);
    for (const BubbleConfigData& bubble : level.bubbleCoinfigDatas)
        if (bubble.kind) board[{bubble.row, bubble.column}] = meaning(bubble);
    return board;
}

bool allHang(const Board& board) {
    std::set<std::pair<int, int>> held;
    std::vector<std::pair<int, int>> open;
    auto hold = [&](int row, int column) {
        if (board.count({row, column}) && held.insert({row, column}).second) open.push_back({row, column});
    };
    for (int column = 0; column < 11; ++column) hold(0, column);
    while (!open.empty()) {
        const auto [row, column] = open.back();
        open.pop_back();
        const int left = column - 1 + row % 2;
        for (int side : {column - 1, column + 1}) hold(row, side);
        for (int near : {row - 1, row + 1})
            for (int side : {left, left + 1}) hold(near, side);
    }
    return held.size() == board.size();
}

class BuiltLevels : public testing::Test {
protected:
    void SetUp() override {
        engine::files::setRoot(CONTENT_FOLDER);
        engine::log::forgetComplaints();
    }
    void TearDown() override { EXPECT_TRUE(engine::log::complaints().empty()) << engine::log::complaints().front(); }
};

TEST_F(BuiltLevels, AllCanBePlayed) {
    std::set<Board> boards;
    for (int number = 1; number <= LastBuilt && !HasFailure(); ++number) {
        SCOPED_TRACE("level " + std::to_string(number));
        const Board board = readBoard(levelSource(number, -1), number);
        const LevelContent& level = LevelXmlSyntax::content;
        std::set<int> colours;
        int gems = 0;
        for (const auto& [cell, bubble] : board) {
            const auto [row, column] = cell;
            EXPECT_TRUE(row >= 0 && row < level.cy && column >= 0 && column < level.cx - row % 2);
            EXPECT_NE(bubble, Unknown);
            gems += bubble >= WithGem;
            if (bubble % WithGem != AnyColour) colours.insert(bubble % WithGem);
        }
        EXPECT_EQ(level.cx, 11);
        EXPECT_TRUE(allHang(board));
        EXPECT_GE(colours.size(), 3u);
        EXPECT_GE(level.randomColors.size(), 3u);
        EXPECT_GE(level.bottomBubbleCounts, 10);
        EXPECT_EQ(level.starScores.size(), 3u);
        EXPECT_EQ(level.mode, gems ? LevelMode::CollectGems : LevelMode::ClearBubbles);
        EXPECT_TRUE(boards.insert(board).second) << "this board was there before";
    }
}

TEST_F(BuiltLevels, ThePhonesChoiceOfAFormatChangesNothing) {
    for (int number = 11; number <= 20; ++number) {
        SCOPED_TRACE("level " + std::to_string(number));
        const Board board = readBoard(LevelSource::KeywordThird, number);
        const LevelContent usual = LevelXmlSyntax::content;
        for (int variant = 0; variant <= 5; ++variant) {
            const LevelSource source = levelSource(number, variant);
            SCOPED_TRACE("source " + std::to_string(static_cast<int>(source)));
            Board same = readBoard(source, number);
            // The XML format has no purple bubble; a pink one takes its place.
            for (auto& [cell, bubble] : same)
                if (source == LevelSource::Xml && bubble % WithGem == BubbleColors::Pink) --bubble;
            EXPECT_EQ(same, board);
            EXPECT_EQ(LevelXmlSyntax::mode, usual.mode);
            EXPECT_EQ(LevelXmlSyntax::bottomBubbleCounts, usual.bottomBubbleCounts);
            EXPECT_EQ(LevelXmlSyntax::boosterFills, usual.boosterFills);
        }
    }
}

}  // namespace
