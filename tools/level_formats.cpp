#include "tools/level_formats.h"

#include "game/levels/level_files.h"

#include <functional>

namespace levels {
namespace {

// From this level on the second charge meter is there as well.
constexpr int secondMeterFrom = 101;

const ColourRow& row(int colour) { return colours[static_cast<std::size_t>(colour)]; }

// A kind's text with the colour in its place.
std::string filled(const char* text, const std::string& plain, const std::string& gem = "") {
    std::string result;
    for (; *text; ++text) {
        if (*text == '$')
            result += plain;
        else if (*text == '#')
            result += gem;
        else
            result += *text;
    }
    return result;
}

template <class List>
std::string joined(const List& list, const char* between, const std::function<std::string(int)>& word) {
    std::string result;
    for (int entry : list) result += (result.empty() ? "" : between) + word(entry);
    return result;
}

std::string number(int value) { return std::to_string(value); }

void eachCell(const Board& board, const std::function<void(Spot, const Cell&, const KindRow&)>& visit) {
    for (int line = 0; line < board.height(); ++line)
        for (int column = 0; column < Board::columns; ++column) {
            const Cell& cell = board.at({column, line});
            visit({column, line}, cell, kinds[cell.kind]);
        }
}

}  // namespace

std::string keywordText(const Level& level) {
    std::string text = "MODE " + number(static_cast<int>(level.goal)) + "\nSIZE " + number(Board::columns) + "/" +
                       number(level.board.height()) + "\nLIMIT 0/" + number(level.shots) + "\nSTARS 0/0/" +
                       number(level.stars) + "\nDIFFICULT " + number(level.difficulty) + "\nRANDOMCOLOR " +
                       joined(level.board.coloursUsed(), "/", number) + "\n";
    if (!level.firstShots.empty())
        text +=
            "OrderColor " + joined(level.firstShots, "", [](int c) { return std::string(1, row(c).letter); }) + "\n";
    eachCell(level.board, [&](Spot at, const Cell& cell, const KindRow& kind) {
        text += filled(kind.keyword, number(row(cell.colour).keyword), number(row(cell.colour).keywordGem));
        text += at.column + 1 < Board::columns ? ' ' : '\n';
    });
    return text;
}

std::string jsonText(const Level& level) {
    const int gems = level.board.count(Gem) + level.board.count(RandomGem);
    std::string text = "{\"q\":" + number(level.shots) + ",\"gm\":" + number(static_cast<int>(level.goal)) +
                       ",\"gl\":0,\"c\":" + number(static_cast<int>(level.board.coloursUsed().size())) + ",\"sl\":[" +
                       number(level.stars / 3) + "," + number(level.stars * 2 / 3) + "," + number(level.stars) + "]";
    if (gems) text += ",\"gmp\":{\"ct\":" + number(gems) + "}";
    if (!level.firstShots.empty())
        text += ",\"pq\":[" + joined(level.firstShots, ",", [](int c) { return number(row(c).json); }) + "]";
    text += ",\"g\":[";
    bool first = true;
    eachCell(level.board, [&](Spot at, const Cell& cell, const KindRow& kind) {
        if (!*kind.json) return;
        text += (first ? "\n{\"p\":[" : ",\n{\"p\":[") + number(at.column) + "," + number(at.row) + "],\"b\":[" +
                filled(kind.json, number(row(cell.colour).json)) + "]}";
        first = false;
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
        property(LevelGoalProperty, level.goal == Goal::CollectGems ? "baby:all" : "bubble:all") +
        property("move", number(level.shots)) +
        property("chance", joined(level.board.coloursUsed(), ",", [&](int c) { return letter(c) + ":1"; }));
    text += property("partner", level.number >= secondMeterFrom ? "C:1,D:1" : "D:1");
    if (!level.firstShots.empty())
        // Here D is purple, among the cells it is pink.
        text += "<property name=\"seqs\">" + joined(level.firstShots, ";", letter) + "</property>\n";
    text += "<property name=\"elements\">";
    bool first = true;
    eachCell(level.board, [&](Spot, const Cell& cell, const KindRow& kind) {
        text += (first ? "" : ";") + filled(kind.xml, letter(cell.colour));
        first = false;
    });
    return text + "</property>\n</map>\n";
}

std::string tagText(const Level& level) {
    std::string text = "M " + number(static_cast<int>(level.goal)) + "\nS " + number(Board::columns) + "/" +
                       number(level.board.height()) + "\nL 0/" + number(level.shots) + "\nST 0/0/" +
                       number(level.stars) + "\nSL 0\nRC " + joined(level.board.coloursUsed(), "/", number) + "\n";
    if (!level.firstShots.empty()) text += "OC " + joined(level.firstShots, "/", number) + "\n";
    eachCell(level.board, [&](Spot at, const Cell& cell, const KindRow& kind) {
        if (!*kind.tag) return;
        text += "B " + number(at.column) + "/" + number(level.board.height() - 1 - at.row) + "/" +
                filled(kind.tag, number(row(cell.colour).tag)) + "\n";
    });
    return text;
}

}  // namespace levels
