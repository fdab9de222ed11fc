// Every level that the build made, as the game reads it, and what the build says of drawings that it cannot use.
#include "engine/files.h"
#include "engine/log.h"
#include "game/bubbles/kinds.h"
#include "game/levels/bubble_codes.h"
#include "game/levels/current_level.h"
#include "game/levels/level_files.h"
#include "tools/level_kinds.h"

#include <gmock/gmock.h>

#include <unistd.h>

#include <fstream>
#include <map>
#include <set>
#include <tuple>

namespace fs = std::filesystem;

namespace {

// The test of all levels goes from 1 to this number, so levels beyond it are not looked at.
constexpr int LastBuilt = 3519;

// What stands in a cell, as the game makes it.
struct Piece {
    // A piece starts as Unknown and stays so when the game makes no bubble for a code. No real
    // kind may therefore have the value -1.
    int kind = Unknown, colour = 0, second = 0;
    bool gem = false;
    static constexpr int Unknown = -1;
    // Gives equality for comparing pieces, and also the order that a set of whole boards needs.
    auto operator<=>(const Piece&) const = default;
};
using Board = std::map<std::pair<int, int>, Piece>;  // by row and column

// Each piece is made once for each way to write it.
template <class Key, class Make>
Piece pieceFor(const Key& key, Make make) {
    // Each pieceOf() passes a lambda type of its own, so each has a separate table. The key must
    // hold everything that the piece depends on, or two different bubbles would share one entry.
    static std::map<Key, Piece> known;
    // The entry is made before the bubble is. If make() yields null, the Unknown piece stays in
    // the table and the same code is not tried again.
    const auto [found, isNew] = known.try_emplace(key);
    if (!isNew) return found->second;
    if (const RelaxBubbleWhen::Ptr bubble = make())
        found->second = {bubble->type, bubble->colour, bubble->secondColour, bubble->hasGem()};
    return found->second;
}

Piece pieceOf(int code, int extra) {
    return pieceFor(std::pair(code, extra), [&] { return RelaxBubbleWhen::create(code, extra, 0, 0); });
}

Piece pieceOf(const BubbleData& b) {
    return pieceFor(std::tuple(b.typeID, b.normalBubbleSubType, b.dataValue, b.overlays), [&] {
        return RelaxBubbleWhen::create(b.typeID, b.normalBubbleSubType, b.dataValue, b.overlays, -1, 0, 0);
    });
}

Piece pieceOf(const BubbleConfigData& b) {
    // A set, so neither the order of the items nor a repeated one makes a new key.
    std::set<int> items;
    for (const BubbleTopData& top : b.items) items.insert(top.kind);
    return pieceFor(std::tuple(b.kind, b.parameter, b.colour, b.secondColour, items),
                    [&] { return RelaxBubbleWhen::create(b); });
}

// Reads one level from one source and turns its cells into pieces. The level can hold its bubbles
// in three lists, which are all poured into one board. LevelXmlSyntax::content keeps the level
// afterwards, and callers read the goal and the shots from there.
Board readBoard(LevelSource source, int number) {
    // Emptied first, so that bubbles of the level read before cannot end up on this board.
    LevelXmlSyntax::content = {};
    LevelXmlSyntax::data = static_cast<int>(source);
    EXPECT_TRUE(LevelXmlSyntax::readLevel(number));
    const LevelContent& level = LevelXmlSyntax::content;
    Board board;
    for (std::size_t row = 0; row < level.bubbles.size(); ++row)
        for (std::size_t column = 0; column < level.bubbles[row].size(); ++column)
            if (level.bubbles[row][column])
                board[{row, column}] = pieceOf(level.bubbles[row][column], level.bubbleExtras[row][column]);
    // This list counts its rows from the bottom. With cy = 12, a grid_y of 11 gives row 12 - 1 -
    // 11 = 0, the top one.
    for (const BubbleData& bubble : level.bubbleDatas)
        board[{level.cy - 1 - bubble.grid_y, bubble.grid_x}] = pieceOf(bubble);
    // A kind of 0 stands for an empty cell, like a 0 in the first list.
    for (const BubbleConfigData& bubble : level.bubbleCoinfigDatas)
        if (bubble.kind) board[{bubble.row, bubble.column}] = pieceOf(bubble);
    return board;
}

// Spreads from the top row, and from the kinds that hold themselves, to all neighbours, and then
// asks whether each bubble was reached.
bool allHang(const Board& board) {
    std::set<std::pair<int, int>> held;
    std::vector<std::pair<int, int>> open;
    // Cells without a bubble, also those outside the board, are ignored here, so the callers need
    // not check any edges. A cell is queued once, when it is first held, and that ends the search.
    auto hold = [&](int row, int column) {
        if (board.count({row, column}) && held.insert({row, column}).second) open.push_back({row, column});
    };
    for (int column = 0; column < 11; ++column) hold(0, column);
    for (const auto& [cell, bubble] : board)
        if (kindOf(bubble.kind).hold == Hold::Itself) hold(cell.first, cell.second);
    while (!open.empty()) {
        const auto [row, column] = open.back();
        open.pop_back();
        // Odd rows are shifted by half a bubble. Column 4 of an even row touches columns 3 and 4
        // in the rows above and below, while column 4 of an odd row touches 4 and 5.
        const int left = column - 1 + row % 2;
        for (int side : {column - 1, column + 1}) hold(row, side);
        for (int near : {row - 1, row + 1})
            for (int side : {left, left + 1}) hold(near, side);
    }
    // Just bubbles of the board get into the held set, so equal sizes mean that none hangs loose.
    return held.size() == board.size();
}

class BuiltLevels : public testing::Test {
protected:
    void SetUp() override {
        engine::files::setRoot(CONTENT_FOLDER);
        // Complaints are kept for the whole process, so those of earlier tests must go before this
        // one begins.
        engine::log::forgetComplaints();
    }
    // Anything the game complains of fails the test, even if its own checks pass. The first
    // complaint is read just when the list is not empty, since a message is built on failure
    // alone.
    void TearDown() override { EXPECT_TRUE(engine::log::complaints().empty()) << engine::log::complaints().front(); }
};

TEST_F(BuiltLevels, AllCanBePlayed) {
    std::set<Board> boards;
    // Stops after the first level that fails, as one cause could otherwise repeat itself in
    // thousands of messages.
    for (int number = 1; number <= LastBuilt && !HasFailure(); ++number) {
        SCOPED_TRACE("level " + std::to_string(number));
        const Board board = readBoard(levelSource(number, -1), number);
        const LevelContent& level = LevelXmlSyntax::content;
        std::set<int> colours;
        int gems = 0, eggs = 0;
        for (const auto& [cell, bubble] : board) {
            const auto [row, column] = cell;
            // Odd rows are one cell shorter: with cx = 11 their columns end at 9, those of even
            // rows at 10.
            EXPECT_TRUE(row >= 0 && row < level.cy && column >= 0 && column < level.cx - row % 2);
            EXPECT_NE(bubble.kind, Piece::Unknown) << "nothing stands in row " << row << ", column " << column;
            gems += bubble.gem;
            eggs += bubble.kind == BubbleTypes::RewardEgg;
            if (bubble.kind == BubbleTypes::Normal) colours.insert(bubble.colour);
        }
        EXPECT_EQ(level.cx, 11);
        EXPECT_TRUE(allHang(board));
        EXPECT_GE(colours.size(), 3u);
        EXPECT_GE(level.randomColors.size(), 3u);
        EXPECT_GE(level.bottomBubbleCounts, 10);
        EXPECT_EQ(level.starScores.size(), 3u);
        EXPECT_TRUE(gems || level.mode != LevelMode::CollectGems);
        EXPECT_TRUE(eggs || level.mode != LevelMode::CollectEggs);
        // Boards are compared as the pieces that the game makes of them, so a copy is found even
        // if it is written with other codes.
        EXPECT_TRUE(boards.insert(board).second) << "this board was there before";
    }
}

// Their codes stand in tools/level_kinds.cpp, too.
TEST_F(BuiltLevels, KnowNoKindThatTheGameDoesNot) {
    std::set<std::string> all;
    for (const levels::KindRow& kind : levels::kinds.subspan(1)) {
        SCOPED_TRACE(kind.name);
        const char* const hues[] = {"", ", red", ", red, blue"};
        // A kind with two hues, for instance, is asked for as its name followed by ", red, blue",
        // and one without hues by the name alone.
        const levels::Cell cell = levels::cellNamed(std::string(kind.name) + hues[kind.hues]);
        int code[5] = {};
        const std::string keyword = written(levels::Format::KeywordLine, cell),
                          tag = written(levels::Format::TagLine, cell);
        // An empty text means that this format has no code for the kind, which is allowed. All
        // other texts must be new, and both formats share the one set.
        EXPECT_TRUE(keyword.empty() || all.insert(keyword).second) << "another kind has the code " << keyword;
        EXPECT_TRUE(tag.empty() || all.insert(tag).second) << "another kind has the code " << tag;
        // One number is enough here, and the second then stays 0. The tag below needs all four.
        if (std::sscanf(keyword.c_str(), "%d/%d", code, code + 1) > 0) pieceOf(code[0], code[1]);
        if (std::sscanf(tag.c_str(), "%d/%d/%d/%d", code, code + 1, code + 2, code + 3) == 4)
            RelaxBubbleWhen::create(code[0], code[1], code[2], code[3], -1, 0, 0);
        EXPECT_EQ(engine::log::complaints(), std::vector<std::string>{});
        // Cleared for each kind, so that a complaint is reported under the name it belongs to and
        // not again under the next.
        engine::log::forgetComplaints();
    }
}

TEST_F(BuiltLevels, ThePhonesChoiceOfAFormatChangesLittle) {
    for (int number = 11; number <= 20; ++number) {
        SCOPED_TRACE("level " + std::to_string(number));
        const Board board = readBoard(LevelSource::KeywordThird, number);
        // A copy, because each readBoard() below overwrites the shared content.
        const LevelContent usual = LevelXmlSyntax::content;
        for (int variant : {0, 2, 4, 5}) {  // with 1 and 3 come other levels
            const LevelSource source = levelSource(number, variant);
            SCOPED_TRACE("source " + std::to_string(static_cast<int>(source)));
            Board same = readBoard(source, number);
            // Stops before the cells are compared if bubbles are missing or added. A bubble in a
            // cell that is empty on the usual board would make at() throw.
            ASSERT_EQ(same.size(), board.size());
            for (auto& [cell, bubble] : same) {
                const Piece& asUsual = board.at(cell);
                // The XML format has no purple bubble; a pink one takes its place.
                if (source == LevelSource::Xml && bubble.colour == BubbleColors::Pink) --bubble.colour;
                // What a format lacks, a plain bubble replaces.
                const bool replaced = asUsual.kind != bubble.kind && bubble.kind == BubbleTypes::Normal;
                EXPECT_TRUE(bubble == asUsual || replaced);
            }
            EXPECT_EQ(LevelXmlSyntax::mode, usual.mode);
            EXPECT_EQ(LevelXmlSyntax::bottomBubbleCounts, usual.bottomBubbleCounts);
            EXPECT_EQ(LevelXmlSyntax::boosterFills, usual.boosterFills);
        }
    }
}

// Small drawings of all levels, and one mistake.
class DrawnLevels : public testing::Test {
protected:
    // Each of the 50 levels gets the same good drawing, and levels 11 to 20 get two more under
    // machines/1 and machines/3. A case then spoils a single file, so the complaint can come from
    // nowhere else.
    DrawnLevels() {
        write("timetable.txt", "");
        for (int level = 1; level <= 50; ++level) write("drawn/" + std::to_string(level) + ".txt", kGood);
        for (int level = 11; level <= 20; ++level)
            for (const char* answer : {"1/", "3/"})
                write("machines/" + (answer + std::to_string(level)) + ".txt", kGood);
    }
    ~DrawnLevels() override { fs::remove_all(folder_); }

    // Replaces the whole file and makes its folders if needed. The stream is a temporary, so the
    // text is on disk before the next statement runs.
    void write(const std::string& file, const std::string& text) const {
        const fs::path path = folder_ / "assets/levels" / file;
        fs::create_directories(path.parent_path());
        std::ofstream(path) << text;
    }

    static constexpr char kGood[] = "name   Row\ngoal   bubbles\nshots  9\nstars  9\nboard\nr r r y y y g g g b b\n";
    // The process number keeps tests that run at the same time out of each other's folders.
    const fs::path folder_ = fs::temp_directory_path() / ("levels" + std::to_string(::getpid()));
};

TEST_F(DrawnLevels, AreRefusedWithFileAndLine) {
    const struct {
        std::string file, line, instead;  // no line: the file has another name
        const char* complaint;
    } cases[] = {
        {"drawn/12.txt", "goal   bubbles", "goal eggs", "drawn/12.txt:2: level 12 cannot have the goal eggs"},
        {"drawn/21.txt", "goal   bubbles", "goal eggs", "drawn/21.txt:2: no eggs on the board"},
        {"drawn/21.txt", "goal   bubbles", "goal gems", "drawn/21.txt:2: no gems on the board"},
        {"drawn/21.txt", "goal   bubbles", "goal wheel", "drawn/21.txt:2: level 21 cannot have the goal wheel"},
        {"machines/3/12.txt", "goal   bubbles", "goal eggs", "3/12.txt:2: level 12 cannot have the goal eggs"},
        {"drawn/21.txt", "stars  9", "stars 9\nhelp 7", "drawn/21.txt:5: help is 0 to 3"},
        {"drawn/21.txt", "board\n", "board\nr . . . . . . . . . .\n . . y . . . . . . .\n",
         "drawn/21.txt:7: the bubble"},
        {"drawn/21.txt", "", "drawn/22_row.txt", "drawn/22_row.txt: level 22 is drawn in 22.txt, too"},
        {"drawn/21.txt", "", "drawn/51.txt", "drawn/51.txt: level 51 is not among those"},
        {"drawn/21.txt", "", "drawn/21", "drawn: there is no drawing of level 21"},
        {"machines/1/20.txt", "", "drawn/20", "machines/1: there is no drawing of level 20"},
    };
    // The tool is expected in the same folder as the running test program.
    const fs::path maker = fs::read_symlink("/proc/self/exe").replace_filename("make_assets");
    const fs::path assets = folder_ / "assets", levels = assets / "levels", out = folder_ / "out";
    for (const auto& [file, line, instead, complaint] : cases) {
        SCOPED_TRACE(complaint);
        // The line to replace must stand in kGood exactly, spaces included. Otherwise find() gives
        // npos and replace() throws.
        std::string text = kGood;
        if (line.empty())
            fs::rename(levels / file, levels / instead);
        else
            write(file, text.replace(text.find(line), line.size(), instead));
        // The statement runs in a child process, which execl() turns into the tool, so the test
        // itself lives on. If the tool cannot be started, execl() returns and the check fails
        // instead of passing unnoticed.
        EXPECT_EXIT(::execl(maker.c_str(), maker.c_str(), assets.c_str(), out.c_str(), "levels", nullptr),
                    testing::ExitedWithCode(1), testing::HasSubstr(complaint));
        // Puts everything back for the next case. A renamed file has to go first, because a
        // leftover such as 22_row.txt would raise its complaint again.
        if (line.empty()) fs::remove(levels / instead);
        write(file, kGood);
    }
}

}  // namespace
