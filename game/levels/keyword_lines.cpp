// The keyword-line format: "MODE 2", "SIZE 11/9", and the board as rows of codes. Its three sources read it in three
// dialects.
#include "game/levels/bubble_codes.h"
#include "game/levels/level_draft.h"
#include "game/shell/values.h"

#include <algorithm>

namespace {

// What differs between the sources. The letters limit what OrderColor accepts; without ownStars
// the scores of a STARS line are replaced by fixed ones.
struct Dialect {
    std::string_view colourLetters;
    int fullRow;          // shorter rows are filled up to this many cells
    int filler;           // with this code
    int fillerInOddRows;  // and the last cell of an odd row, which is half a bubble narrower, with this one
    bool ownStars;
};

// A source that is neither the first nor the second gets the third dialect. The dialects are
// static, so the reference stays valid after the call.
const Dialect& dialectOf(LevelSource source) {
    static constexpr Dialect First{"bgry", 0, 0, 0, true}, Second{"bgry", 11, 0, 0, false},
        Third{"bcgopry", 11, 16, 0, false};
    return source == LevelSource::KeywordFirst ? First : source == LevelSource::KeywordSecond ? Second : Third;
}

// Knows the letters of all dialects; the caller first checks that its own dialect has the letter.
int colourOf(char letter) {
    switch (letter) {
        case 'b':
            return BubbleColors::Blue;
        case 'c':
            return BubbleColors::Cyan;
        case 'g':
            return BubbleColors::Green;
        case 'o':
            return BubbleColors::Orange;
        case 'p':
            return BubbleColors::Purple;
        case 'r':
            return BubbleColors::Red;
        case 'y':
            return BubbleColors::Yellow;
        default:
            return BubbleColors::None;
    }
}

// Adds one row to both grids, which must keep the same shape. A cell "12/3" has the code 12 and
// the extra 3; without a slash the extra is 0.
void readRow(LevelContent& level, const std::vector<std::string_view>& cells, const Dialect& dialect) {
    std::vector<int> codes, extras;
    for (auto cell : cells) {
        codes.push_back(numberAtStart(cell));
        auto slash = cell.find('/');
        extras.push_back(slash == cell.npos ? 0 : numberAtStart(cell.substr(slash + 1)));
        if (codes.size() == LevelContent::MaxColumns) break;
    }
    // The rows read so far give this row's index, so this must be asked before the row is added.
    bool odd = level.bubbles.size() % 2 == 1;
    // In the third dialect, 8 cells in an odd row are followed by 16, 16 and 0; in an even row by
    // 16 three times. Rows that are already long enough are left alone, and a fullRow of 0 adds
    // nothing.
    while (static_cast<int>(codes.size()) < dialect.fullRow) {
        bool last = static_cast<int>(codes.size()) == dialect.fullRow - 1;
        codes.push_back(odd && last ? dialect.fillerInOddRows : dialect.filler);
    }
    extras.resize(codes.size());
    level.bubbles.push_back(std::move(codes));
    level.bubbleExtras.push_back(std::move(extras));
}

// The board is built from whole rows: what the file left out becomes empty cells.
void fillBoard(LevelContent& level, std::size_t columns, std::size_t rows) {
    // Both grids only grow here; rows longer than the stated size keep their cells.
    for (auto* cells : {&level.bubbles, &level.bubbleExtras}) {
        cells->resize(std::max(cells->size(), rows));
        for (auto& row : *cells) row.resize(std::max(row.size(), columns));
    }
}

}  // namespace

// Tells lines apart by their number of words: more than five make a row of the board, two to five
// a keyword with its value, and fewer are skipped. Unknown keywords are ignored.
bool parseKeywordLines(LevelDraft& draft, std::string_view text, LevelSource source) {
    const auto& dialect = dialectOf(source);
    auto& level = draft.level;
    level.bubbles.clear();
    level.bubbleExtras.clear();
    level.orderColors.clear();
    level.randomColors.clear();

    for (auto line : split(text, '\n')) {
        auto words = split(line, ' ');
        if (words.size() < 2) continue;
        if (words.size() > 5) {
            // Rows past MaxRows are dropped without failing the level.
            if (level.bubbles.size() < LevelContent::MaxRows) readRow(level, words, dialect);
            continue;
        }
        auto keyword = words[0];
        auto n = numbers(words[1], '/');
        if (keyword == "MODE")
            level.mode = n[0];
        else if (keyword == "SIZE" && n.size() >= 2) {
            // Kept within the limits of the board: "SIZE 40/9" gives 32 columns and 9 rows.
            level.cx = std::clamp(n[0], 0, LevelContent::MaxColumns);
            level.cy = std::clamp(n[1], 0, LevelContent::MaxRows);
        } else if (keyword == "LIMIT" && n.size() >= 2)
            level.bottomBubbleCounts = n[1];
        else if (keyword == "STARS" && n.size() >= 3)
            level.starScores = starThresholds(n[2]);
        else if (keyword == "DIFFICULT")
            level.difficulty = n[0];
        else if (keyword == "OrderColor") {
            // Letters that the dialect lacks are skipped, so they take up no shot.
            for (char letter : words[1])
                if (dialect.colourLetters.find(letter) != std::string_view::npos)
                    level.orderColors.push_back(colourOf(letter));
        } else if (keyword == "RANDOMCOLOR") {
            std::copy_if(n.begin(), n.end(), std::back_inserter(level.randomColors), [](int c) { return c > 0; });
        }
    }

    // After the loop, so that it also overrides a STARS line in the file.
    if (!dialect.ownStars) level.starScores = {33, 66, 100};
    level.boosterFills = chargeMeters(draft.number, false, draft.number >= 11);
    takeColoursFromBoard(level);
    // Must come before fillBoard(), whose arguments read the first row.
    if (level.bubbles.empty()) return draft.isDamaged("no rows of bubbles");

    // The first source takes its width from the first row and its height from the rows present;
    // the others need a SIZE, and missing rows are reported and then filled with empty cells.
    bool sizeFromRows = source == LevelSource::KeywordFirst;
    if (!sizeFromRows && static_cast<int>(level.bubbles.size()) < level.cy) draft.fault("fewer rows than its size");
    fillBoard(level, sizeFromRows ? level.bubbles[0].size() : level.cx, sizeFromRows ? 0 : level.cy);
    return sizeFromRows || (level.cx > 0 && level.cy > 0) || draft.isDamaged("no size");
}

// Does nothing when the file named its random colours. Otherwise each colour is added once, in the
// order in which it appears from the top row down.
void takeColoursFromBoard(LevelContent& level) {
    static constexpr struct {
        int code, first, second;
    } Colours[] = {{1, BubbleColors::Red, 0},
                   {137, BubbleColors::Red, 0},
                   {2, BubbleColors::Yellow, 0},
                   {3, BubbleColors::Green, 0},
                   {4, BubbleColors::Blue, 0},
                   {138, BubbleColors::Blue, 0},
                   {5, BubbleColors::Purple, 0},
                   {62, BubbleColors::Pink, 0},
                   {63, BubbleColors::Orange, 0},
                   {64, BubbleColors::Cyan, 0},
                   {120, BubbleColors::Blue, BubbleColors::Red},
                   {126, BubbleColors::Yellow, BubbleColors::Red}};
    auto& found = level.randomColors;
    if (!found.empty()) return;
    // Skips the 0 that stands for no second colour. Codes 4, 120 and 1 in a row give Blue and Red,
    // each once.
    auto add = [&](int colour) {
        if (colour && std::find(found.begin(), found.end(), colour) == found.end()) found.push_back(colour);
    };
    for (const auto& row : level.bubbles)
        for (int code : row)
            for (const auto& entry : Colours)
                if (entry.code == code) {
                    add(entry.first);
                    add(entry.second);
                }
}
