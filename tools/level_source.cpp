/*
 * Reads the text files that people write for the level tools: levels, figures, a timetable and the
 * table of shots. Each reader goes through its file once, counts the lines in a Line and skips
 * empty ones and those with # in front. The first mistake ends in Line::wrong with file and line,
 * so the code after a check can count on it. readSource has three stages, settings, board and
 * routes, and judges the level as a whole only after the last line, when all parts are known.
 */
#include "tools/level_source.h"

#include "tools/level_kinds.h"
#include "tools/maker.h"

#include <algorithm>
#include <cctype>
#include <cstdlib>
#include <sstream>

namespace levels {
namespace {

// Where we are in a file, for messages that lead there.
struct Line {
    // Only a reference: the path has to outlive the Line.
    const std::filesystem::path& file;
    int number = 0;
    // Never returns, which is why callers use a looked-up entry right after the check without an
    // else.
    [[noreturn]] void wrong(const std::string& what) const {
        fail(file.string() + ":" + std::to_string(number) + ": " + what);
    }
};

// None means that no colour has this letter; callers have to check for it.
int colourOf(char letter) {
    for (std::size_t i = Red; i < colours.size(); ++i)
        if (colours[i].letter == letter) return static_cast<int>(i);
    return None;
}

// What a drawing writes with one character. Digits get their meaning from its own list.
using Signs = std::map<char, Cell>;

// A small letter is a plain bubble of that colour, the capital the same with a gem. Entries that a
// level adds later can replace the ones for signs.
Signs commonSigns() {
    Signs signs{{'.', {}}, {'?', {Surprise}}, {'!', {Surprise, None, None, Gem}}};
    for (std::uint8_t colour = Red; colour <= Cyan; ++colour) {
        signs[colours[colour].letter] = {Plain, colour};
        signs[static_cast<char>(std::toupper(colours[colour].letter))] = {Plain, colour, None, Gem};
    }
    return signs;
}

Cell readThing(const Line& line, const std::string& words) {
    const Cell cell = cellNamed(words);
    // An empty cell is the answer for an unknown name, so a file cannot name emptiness this way;
    // it writes a dot.
    if (cell.kind == Empty) line.wrong("nothing is called \"" + words + "\"");
    return cell;
}

Cell readSign(const Line& line, const std::string& word, const Signs& signs) {
    if (word.size() != 1) line.wrong("\"" + word + "\" is no cell: one character and a space for each");
    const auto found = signs.find(word[0]);
    if (found == signs.end()) line.wrong("nothing is written \"" + word + "\"");
    return found->second;
}

void readRow(const Line& line, const std::string& text, const Signs& signs, Board& board) {
    std::istringstream words(text);
    std::vector<Cell> cells;
    for (std::string word; words >> word;) cells.push_back(readSign(line, word, signs));
    // The height before this row is added is the row's own index, and the width depends on whether
    // that is even or odd.
    const int width = Board::width(board.height());
    if (static_cast<int>(cells.size()) != width)
        line.wrong("this row has " + std::to_string(width) + " cells, not " + std::to_string(cells.size()));
    auto& row = board.rows.emplace_back();
    for (std::size_t i = 0; i < cells.size(); ++i) row[i] = cells[i];
}

// A second drawing of the board: "a" is a skull, and from there the letters lead on from cell to cell.
using RouteRows = std::vector<std::string>;

std::vector<std::vector<Spot>> followRoutes(const Line& line, const RouteRows& rows) {
    Board sheet;  // for its neighbours
    sheet.rows.resize(rows.size());
    // Rows may be shorter than the board, and what is missing counts as a dot. Only the column is
    // checked, so `at.row` has to be a row of the drawing.
    const auto letter = [&](Spot at) {
        const std::string& row = rows[static_cast<std::size_t>(at.row)];
        return static_cast<std::size_t>(at.column) < row.size() ? row[static_cast<std::size_t>(at.column)] : '.';
    };
    std::vector<std::vector<Spot>> routes;
    for (int row = 0; row < sheet.height(); ++row)
        for (int column = 0; column < Board::width(row); ++column) {
            if (letter({column, row}) != 'a') continue;
            std::vector<Spot> way{{column, row}};
            // From a the way goes to a neighbour with b, from there to one with c, until no
            // neighbour has the next letter. If two have it, the first in the order of `around` is
            // taken. Several routes can use the same letters as long as they do not touch.
            for (char next = 'b';; ++next) {
                const Around near = around(sheet, way.back());
                const auto found = std::find_if(near.begin(), near.end(), [&](Spot at) { return letter(at) == next; });
                if (found == near.end()) break;
                way.push_back(*found);
            }
            if (way.size() < 3) line.wrong("a route leads from a to b, c and so on");
            routes.push_back(way);
        }
    return routes;
}

int readNumber(const Line& line, const std::string& text) {
    char* end = nullptr;
    const long value = std::strtol(text.c_str(), &end, 10);
    // `*end` catches anything after the digits, such as "12x". A number too big for long comes
    // back as the largest long, so the upper limit catches that as well.
    if (text.empty() || *end || value < 0 || value > 1000000) line.wrong("\"" + text + "\" is no number");
    return static_cast<int>(value);
}

void readSetting(const Line& line, const std::string& key, const std::string& value, Level& level) {
    if (key == "name") {
        level.name = value;
    } else if (key == "idea") {
        level.idea = value;
    } else if (key == "goal") {
        const auto row = std::find_if(goals.begin(), goals.end(), [&](auto& each) { return each.name == value; });
        if (row == goals.end()) line.wrong("the goal is bubbles, way up, gems, eggs or boss");
        level.goal = row->goal;
    } else if (key == "shots") {
        level.shots = readNumber(line, value);
    } else if (key == "lives") {
        level.lives = readNumber(line, value);
    } else if (key == "stars") {
        level.stars = readNumber(line, value);
    } else if (key == "help") {
        level.difficulty = readNumber(line, value);
        if (level.difficulty > 3) line.wrong("help is 0 to 3");
    } else if (key == "first") {
        // Letters may stand with or without spaces. Unlike the other settings, a second line adds
        // to the first instead of replacing it.
        for (char letter : value) {
            if (letter == ' ') continue;
            level.firstShots.push_back(colourOf(letter));
            if (level.firstShots.back() == None) line.wrong(std::string("no colour is written ") + letter);
        }
    } else {
        line.wrong("\"" + key + "\" is unknown: name, idea, goal, shots, lives, stars, help, first, a digit or board");
    }
}

constexpr char kMachines[] = "machines";

// In each format that it may be read from. Where the phone asks for machines, there are other drawings.
bool canWant(const GoalRow& goal, int level, bool machine) {
    for (int variant = 0; variant < LevelSources; ++variant) {
        // With `machine` only TagLine formats are asked, without it only the others. One of them
        // that does not know the goal is enough to refuse it.
        const Format format = formatOf(levelSource(level, variant));
        if ((format == Format::TagLine) == machine && !knows(format, goal)) return false;
    }
    return true;
}

// What the goal is about.
bool isThere(Goal goal, const Board& board) {
    // Gems and eggs have to be on the board from the start; the other goals ask nothing of it
    // here.
    if (goal == Goal::CollectGems) return board.gems() > 0;
    if (goal != Goal::CollectEggs) return true;
    return std::any_of(board.rows.begin(), board.rows.end(), [](const auto& row) {
        return std::any_of(row.begin(), row.end(), [](const Cell& cell) { return cell.kind == Egg; });
    });
}

}  // namespace

// Answer 0 gives levels/drawn, answer 3 gives levels/machines/3. readSource knows a machine
// drawing by the name of the folder two steps above the file, so both have to agree.
std::filesystem::path drawings(const std::filesystem::path& assets, int answer) {
    return assets / "levels" / (answer ? std::filesystem::path(kMachines) / std::to_string(answer) : "drawn");
}

Level readSource(const std::filesystem::path& file) {
    Level level;
    // Takes the digits at the start of the name, so "012.txt" is level 12. A name without them
    // gives 0, which is refused further down.
    level.number = std::atoi(file.filename().string().c_str());
    Line line{file};
    Signs signs = commonSigns();
    bool inBoard = false, inRoutes = false;
    RouteRows routes;
    // Stays 1 when the file names no goal, so that complaints about the goal still have a line to
    // point to.
    int goalLine = 1;
    std::vector<int> rowLines;
    std::istringstream all(readFile(file));
    for (std::string text; std::getline(all, text);) {
        ++line.number;
        if (text.find_first_not_of(' ') == std::string::npos || text[0] == '#') continue;
        // Has to be looked for before the board's rows, or the word would be read as one of them.
        if (text == "routes") {
            inRoutes = true;
            continue;
        }
        if (inRoutes) {
            // Without spaces, the place of a letter in the text is its column.
            text.erase(std::remove(text.begin(), text.end(), ' '), text.end());
            routes.push_back(text);
            continue;
        }
        if (inBoard) {
            readRow(line, text, signs, level.board);
            rowLines.push_back(line.number);
            continue;
        }
        // Without a space or a value, find gives npos, and substr would throw on that as a start.
        // Cut to the size of the text, it gives an empty value instead.
        const std::size_t space = std::min(text.find(' '), text.size());
        const std::size_t start = std::min(text.find_first_not_of(' ', space), text.size());
        if (text.substr(0, space) == "goal") goalLine = line.number;
        // A single character that is no letter explains a sign, everything else is a setting. Rows
        // are translated as soon as they are read, so signs have to be explained above the board.
        if (text.substr(0, space) == "board")
            inBoard = true;
        else if (space == 1 && !std::isalpha(static_cast<unsigned char>(text[0])))
            signs[text[0]] = readThing(line, text.substr(start));
        else
            readSetting(line, text.substr(0, space), text.substr(start), level);
    }
    level.board.cutEmptyRows();
    level.routes = followRoutes(line, routes);
    if (level.number < 1) line.wrong("the file's name starts with the level's number");
    // `line` has reached the end of the file by now, so messages about the goal need a Line of
    // their own.
    const Line aboutGoal{file, goalLine};
    const GoalRow& goal = goalRow(level.goal);
    if (!canWant(goal, level.number, file.parent_path().parent_path().filename() == kMachines))
        aboutGoal.wrong("level " + std::to_string(level.number) + " cannot have the goal " + goal.name);
    // Both sides have to agree: a boss level has lives and routes, and no other level may have
    // both.
    if ((level.goal == Goal::BossFight) != (level.lives && !level.routes.empty()))
        aboutGoal.wrong("a boss needs lives and routes, and nobody else does");
    if (!isThere(level.goal, level.board)) aboutGoal.wrong(std::string("no ") + goal.name + " on the board");
    // Zero shots or stars count as not given.
    if (level.name.empty() || !level.shots || !level.stars) line.wrong("name, shots and stars are needed");
    if (level.board.coloursUsed().size() < 3) line.wrong("a level has at least three colours");
    for (int colour : level.board.coloursUsed())
        if (level.number <= 20 && !colours[static_cast<std::size_t>(colour)].json)
            line.wrong("orange and cyan can be used from level 21 on");
    // Each bubble must be held according to `linked`, unless its tie lets it float. `rowLines`
    // leads from the board's row back to the line in the file.
    const auto held = linked(level.board);
    for (int row = 0; row < level.board.height(); ++row)
        for (int column = 0; column < Board::width(row); ++column)
            if (level.board.at({column, row}).kind != Empty && !ties[level.board.at({column, row}).tied].floats &&
                !held[static_cast<std::size_t>(row)][static_cast<std::size_t>(column)])
                Line{file, rowLines[static_cast<std::size_t>(row)]}.wrong(
                    "the bubble in row " + std::to_string(row + 1) + ", cell " + std::to_string(column + 1) +
                    " does not hang on anything");
    return level;
}

// Rows and colours belong to the figure named last, so a file has to begin with a figure line.
std::vector<Figure> readFigures(const std::filesystem::path& file) {
    std::vector<Figure> figures;
    Line line{file};
    std::istringstream all(readFile(file));
    for (std::string text; std::getline(all, text);) {
        ++line.number;
        if (text.find_first_not_of(' ') == std::string::npos || text[0] == '#') continue;
        if (text.starts_with("figure ")) {
            figures.push_back({text.substr(7), {}, 0, {}});
            continue;
        }
        if (figures.empty()) line.wrong("a figure starts with: figure NAME");
        Figure& figure = figures.back();
        if (text.starts_with("colours ")) {
            for (char letter : text.substr(8)) {
                if (letter == ' ') continue;
                figure.natural.push_back(colourOf(letter));
                if (figure.natural.back() == None) line.wrong(std::string("no colour is written ") + letter);
            }
            continue;
        }
        // Counts rows within the figure, so each figure starts with an even row.
        const int width = Board::width(static_cast<int>(figure.rows.size()));
        auto& row = figure.rows.emplace_back();
        int count = 0;
        for (char letter : text) {
            if (letter == ' ') continue;
            if (letter != '.' && (letter < 'a' || letter > 'h')) line.wrong("cells are . or a to h");
            // A dot is 0, a is 1 and h is 8. `colours` becomes the highest part in use: a figure
            // with only a and c has 3.
            const int part = letter == '.' ? 0 : letter - 'a' + 1;
            // Cells beyond the width are counted but not stored, so the message below can tell how
            // many there were.
            if (count < width) row[static_cast<std::size_t>(count)] = static_cast<std::uint8_t>(part);
            figure.colours = std::max(figure.colours, part);
            ++count;
        }
        if (count != width)
            line.wrong("this row has " + std::to_string(width) + " cells, not " + std::to_string(count));
    }
    return figures;
}

Timetable readTimetable(const std::filesystem::path& file) {
    static const std::map<std::string, Part> parts{{"helps", Part::Helps},
                                                   {"hinders", Part::Hinders},
                                                   {"colours", Part::Colours},
                                                   {"goal", Part::Goal},
                                                   {"board", Part::Board}};
    static const std::map<std::string, Place> places{
        {"spots", Place::Spots},   {"hearts", Place::Hearts}, {"groups", Place::Groups}, {"seams", Place::Seams},
        {"ledges", Place::Ledges}, {"rims", Place::Rims},     {"combs", Place::Combs}};
    Timetable timetable;
    Line line{file};
    std::istringstream all(readFile(file));
    for (std::string text; std::getline(all, text);) {
        ++line.number;
        if (text.find_first_not_of(' ') == std::string::npos || text[0] == '#') continue;
        std::istringstream words(text);
        std::string part, place, left;
        Performer who;
        // Four words, then the rest of the line is the name, which may contain spaces.
        words >> who.from >> part >> place >> who.amount >> std::ws;
        if (!words || !parts.count(part) || !places.count(place))
            line.wrong("expected: level, part, place, amount, name");
        who.part = parts.at(part);
        who.place = places.at(place);
        std::getline(words, who.name);
        // For the board the name is that of a goal; for all other parts it names one or two
        // things.
        if (who.part == Part::Board) {
            const auto row =
                std::find_if(goals.begin(), goals.end(), [&](auto& each) { return each.name == who.name; });
            if (row == goals.end()) line.wrong("no goal is called \"" + who.name + "\"");
            who.goal = row->goal;
            timetable.push_back(who);
            continue;
        }
        std::istringstream sides(who.name);
        std::getline(sides, left, '/');
        // A single name fills both sides. With a slash, the part before it stays on the left and
        // the part after it replaces the right.
        who.left = who.right = readThing(line, left);
        if (std::getline(sides, left)) who.right = readThing(line, left);
        timetable.push_back(who);
    }
    return timetable;
}

std::map<int, int> readShots(const std::filesystem::path& file) {
    std::map<int, int> shots;
    // No table yet is no mistake: the map is just empty.
    if (!std::filesystem::exists(file)) return shots;
    Line line{file};
    std::istringstream all(readFile(file));
    for (std::string text; std::getline(all, text);) {
        ++line.number;
        if (text.empty() || text[0] == '#') continue;
        const std::size_t tab = text.find('\t');
        if (tab == std::string::npos) line.wrong("a level, a tab, its shots");
        // Only the first two columns count. In "21", tab, "34", tab and more, the tabs are at 2
        // and 5, so two characters from 3 on give 34. A row that ends after the shots works too,
        // and a later row for the same level wins.
        const std::size_t end = std::min(text.find('\t', tab + 1), text.size());
        shots[readNumber(line, text.substr(0, tab))] = readNumber(line, text.substr(tab + 1, end - tab - 1));
    }
    return shots;
}

}  // namespace levels
