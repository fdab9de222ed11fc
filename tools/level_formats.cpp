/*
 * Turns one Level into four texts: lines of keywords, JSON, XML and short tagged lines. Each of
 * the four public functions writes the header values from the level itself, then passes the board
 * through asFormatCan and writes the copy cell by cell in the order of eachCell. The word for a
 * single cell comes from written(), whose empty answer means that the format cannot express that
 * cell. No state is kept between calls, and the level is not changed.
 */
#include "tools/level_formats.h"

#include "game/levels/level_files.h"
#include "tools/level_kinds.h"

#include <algorithm>
#include <functional>

namespace levels {
namespace {

// From this level on the second charge meter is there as well. Blue bubbles fill it, and nothing else.
bool hasSecondMeter(const Level& level) {
    return level.number >= 101 && std::ranges::count(level.board.coloursUsed(), int{Blue}) > 0;
}

// The colour's own value is the index, so the rows of the table have to stay in the order of those
// values.
const ColourRow& row(int colour) { return colours[static_cast<std::size_t>(colour)]; }

// The separator goes in once the text is no longer empty, so this suits lists whose words are
// never empty: 1, 3, 4 with "/" gives 1/3/4.
template <class List>
std::string joined(const List& list, const char* between, const std::function<std::string(int)>& word) {
    std::string result;
    for (int entry : list) result += (result.empty() ? "" : between) + word(entry);
    return result;
}

std::string number(int value) { return std::to_string(value); }

// Goes row by row over all Board::columns, also where Board::width is smaller. The grid formats
// rely on this: each row gives equally many entries.
void eachCell(const Board& board, const std::function<void(Spot, const Cell&)>& visit) {
    for (int line = 0; line < board.height(); ++line)
        for (int column = 0; column < Board::columns; ++column) visit({column, line}, board.at({column, line}));
}

// What the format has no words for becomes simpler: a bubble without what lies on it, or one in a colour from around.
Board asFormatCan(Format format, const Board& board) {
    Board simple = board;
    // Reads the untouched board and changes only the copy, so a simplified cell never influences
    // its neighbours. The first step keeps kind, colour and gem; only if that still has no word
    // does the cell become Plain. The gem survives both steps.
    eachCell(board, [&](Spot at, const Cell& cell) {
        if (cell.kind == Empty || !written(format, cell).empty()) return;
        Cell& plain = simple.at(at);
        plain = {cell.kind, cell.colour, None, cell.items & Gem};
        if (!written(format, plain).empty()) return;
        plain.kind = Plain;
        // The first neighbour with a colour wins, not the most frequent colour. Red is left for a
        // cell with no coloured neighbour.
        for (Spot near : around(board, at))
            if (!plain.colour) plain.colour = board.at(near).colour;
        if (!plain.colour) plain.colour = Red;
    });
    return simple;
}

// The boss with its skulls: its lives, the routes, and what comes out of the skulls how often. Number 0 takes what the
// others leave.
std::string jsonBoss(const Level& level) {
    // The first spot opens the outer bracket as well: (3,4) and (3,5) become [[3,4],[3,5]].
    const auto route = [](const std::vector<Spot>& way) {
        std::string text;
        for (Spot at : way) text += (text.empty() ? "[[" : ",[") + number(at.column) + "," + number(at.row) + "]";
        return text + "]";
    };
    std::string routes;
    for (const auto& way : level.routes) routes += (routes.empty() ? "" : ",") + route(way);
    // Only members without enclosing braces, because jsonText puts them inside its "gmp" object.
    // The chances 0.02 and 0.05 leave 0.93 for number 0.
    return R"("bl":)" + number(level.lives) + R"(,"glowwormRate":1,"rp":[)" + routes +
           R"(],"rct":{"rca":{"ri":[{"id":1,"p":0.02},{"id":2,"p":0.05}]},"rip":[{"id":0,"b":[{"id":0}]},)"
           R"({"id":1,"b":[{"id":0},{"id":14}]},{"id":2,"b":[{"id":5}]}]})";
}

}  // namespace

// The goal is written as its enum value, here and in tagText, so renumbering Goal changes both
// formats. The other two look it up with goalRow.
std::string keywordText(const Level& level) {
    std::string text = "MODE " + number(static_cast<int>(level.goal)) + "\nSIZE " + number(Board::columns) + "/" +
                       number(level.board.height()) + "\nLIMIT 0/" + number(level.shots) + "\nSTARS 0/0/" +
                       number(level.stars) + "\nDIFFICULT " + number(level.difficulty) + "\nRANDOMCOLOR " +
                       joined(level.board.coloursUsed(), "/", number) + "\n";
    if (!level.firstShots.empty())
        text +=
            "OrderColor " + joined(level.firstShots, "", [](int c) { return std::string(1, row(c).letter); }) + "\n";
    eachCell(asFormatCan(Format::KeywordLine, level.board), [&](Spot at, const Cell& cell) {
        text += cell.kind == Empty ? "0" : written(Format::KeywordLine, cell);
        text += at.column + 1 < Board::columns ? ' ' : '\n';
    });
    return text;
}

std::string jsonText(const Level& level) {
    const int gems = level.board.gems();
    // The three star limits are a third, two thirds and all of level.stars: 900 gives 300, 600,
    // 900. Multiplying before dividing loses less to rounding.
    std::string text = "{\"q\":" + number(level.shots) + ",\"gm\":" + number(goalRow(level.goal).json) +
                       ",\"gl\":0,\"c\":" + number(static_cast<int>(level.board.coloursUsed().size())) + ",\"sl\":[" +
                       number(level.stars / 3) + "," + number(level.stars * 2 / 3) + "," + number(level.stars) + "]";
    if (gems) text += ",\"gmp\":{\"ct\":" + number(gems) + "}";
    if (level.goal == Goal::BossFight) text += ",\"gmp\":{" + jsonBoss(level) + "}";
    if (!level.firstShots.empty())
        text += ",\"pq\":[" + joined(level.firstShots, ",", [](int c) { return number(row(c).json); }) + "]";
    text += ",\"g\":[";
    bool first = true;
    const std::uint8_t boss = knownCell("boss").kind;  // comes first: the others of its code are only its body
    const Board board = asFormatCan(Format::Json, level.board);
    // Both passes below share `first`, so the comma is right whether or not the board has a boss.
    // Empty cells get no entry at all.
    const auto write = [&](Spot at, const Cell& cell) {
        text += (first ? "\n{\"p\":[" : ",\n{\"p\":[") + number(at.column) + "," + number(at.row) + "],\"b\":[" +
                written(Format::Json, cell) + "]}";
        first = false;
    };
    eachCell(board, [&](Spot at, const Cell& cell) {
        if (cell.kind == boss) write(at, cell);
    });
    eachCell(board, [&](Spot at, const Cell& cell) {
        if (cell.kind != Empty && cell.kind != boss) write(at, cell);
    });
    return text + "]}\n";
}

std::string xmlText(const Level& level) {
    auto letter = [](int colour) { return std::string(1, row(colour).xml); };
    auto property = [](const char* name, const std::string& value) {
        return "<property name=\"" + std::string(name) + "\" value=\"" + value + "\"/>\n";
    };
    std::string text =
        "<map width=\"" + number(Board::columns) + "\" height=\"" + number(level.board.height()) + "\">\n" +
        property(LevelGoalProperty, goalRow(level.goal).xml + (level.lives ? number(level.lives) : "")) +
        property("move", number(level.shots)) +
        property("chance", joined(level.board.coloursUsed(), ",", [&](int c) { return letter(c) + ":1"; }));
    // Half the lives, rounded down, plus one: 3 lives give 2 bad bubbles, 5 give 3.
    if (level.goal == Goal::OctopusBoss)
        text += property("bossAvgJumpRows", "2") + property("badBubbleCount", number(level.lives / 2 + 1)) +
                property("badBubble", "@");
    text += property("partner", hasSecondMeter(level) ? "C:1,D:1" : "D:1");
    if (!level.firstShots.empty())
        // Here D is purple, among the cells it is pink.
        text += "<property name=\"seqs\">" + joined(level.firstShots, ";", letter) + "</property>\n";
    const Board board = asFormatCan(Format::Xml, level.board);
    // A cell is known only by its place in the list, so cells without a word still get their
    // semicolon. That is why the separator depends on the spot and not, as in joined, on the text
    // so far. A layer with nothing but semicolons is left out.
    const auto layer = [&](const std::string& name, const std::function<std::string(const Cell&)>& word) {
        std::string cells;
        eachCell(board, [&](Spot at, const Cell& cell) {
            cells += (at == Spot{0, 0} ? "" : ";") + (cell.kind == Empty ? "" : word(cell));
        });
        if (cells.find_first_not_of(';') == cells.npos) return;
        text += "<property name=\"" + name + "\">" + cells + "</property>\n";
    };
    text += "<property name=\"elements\">";
    eachCell(board, [&](Spot at, const Cell& cell) {
        text += (at == Spot{0, 0} ? "" : ";") + (cell.kind == Empty ? "0" : written(Format::Xml, cell));
    });
    text += "</property>\n";
    // Row i of the table belongs to bit i of cell.items: items 5 has bits 0 and 2, so rows 0 and 2
    // apply. Reordering the rows would change what the bits mean.
    for (std::size_t i = 0; i < items.size(); ++i)
        if (items[i].xmlLayer)
            layer(items[i].xmlLayer, [&](const Cell& cell) { return cell.items >> i & 1 ? items[i].xmlLetter : ""; });
    // Here the row number is compared with the kind itself, so this table must keep the order of
    // the kinds.
    for (std::size_t i = 0; i < kinds.size(); ++i)
        if (kinds[i].xmlLayer)
            layer(kinds[i].xmlLayer, [&](const Cell& cell) { return cell.kind == i ? kinds[i].xmlLetter : ""; });
    return text + "</map>\n";
}

std::string tagText(const Level& level) {
    std::string text = "M " + number(static_cast<int>(level.goal)) + "\nS " + number(Board::columns) + "/" +
                       number(level.board.height()) + "\nL 0/" + number(level.shots) + "\nST 0/0/" +
                       number(level.stars) + "\nSL 0\nRC " + joined(level.board.coloursUsed(), "/", number) + "\n";
    if (!level.firstShots.empty()) text += "OC " + joined(level.firstShots, "/", number) + "\n";
    // Rows count from the bottom here: on a board of 12 rows, row 0 is written as 11. Each line
    // names its place, so empty cells can be skipped.
    eachCell(asFormatCan(Format::TagLine, level.board), [&](Spot at, const Cell& cell) {
        if (cell.kind == Empty) return;
        text += "B " + number(at.column) + "/" + number(level.board.height() - 1 - at.row) + "/" +
                written(Format::TagLine, cell) + "\n";
    });
    return text;
}

}  // namespace levels
