#include "game/levels/show_level.h"

#include "game/levels/bubble_codes.h"
#include "game/levels/current_level.h"
#include "game/levels/level_files.h"
#include "game/shell/java_bridge.h"

#include <iterator>
#include <map>
#include <string_view>
#include <utility>

namespace {

constexpr const char* kFormats[LevelSources] = {"tag lines", "keyword lines", "tag lines",    "JSON",
                                                "XML",       "keyword lines", "keyword lines"};

constexpr const char* kGoals[LevelMode::Count] = {"clear the bubbles",        "lead the wren up", "collect the gems",
                                                  "clear the boss's mirrors", "beat the boss",    "collect the eggs",
                                                  "free the centre",          "beat the octopus"};

constexpr const char* kColours[] = {"-",    "red",    "yellow", "green",   "blue", "purple",
                                    "pink", "orange", "cyan",   "special", "fire", "rainbow"};
constexpr char kColourLetters[] = ".RYGBPKOC*";

constexpr const char* kKinds[BubbleTypes::Count] = {"empty",         "plain",
                                                    "block",         "bomb",
                                                    "fire ball",     "magic ball",
                                                    "rainbow ball",  "water ball",
                                                    "green ball",    "bird ball",
                                                    "reward egg",    "blank",
                                                    "arrow",         "blue ball",
                                                    "colour bottle", "passable",
                                                    "leaf",          "colour splash",
                                                    "breakable",     "plus/minus",
                                                    "worm",          "plus five",
                                                    "plus three",    "frost blank",
                                                    "spike",         "solid block",
                                                    "bouncer",       "chameleon",
                                                    "match trigger", "cloud",
                                                    "meter drain",   "booster box",
                                                    "black cloud",   "cannon",
                                                    "thorn",         "count-down",
                                                    "mimic",         "vine spreader",
                                                    "gear",          "crack block",
                                                    "rotator",       "shifter",
                                                    "glass",         "balloon",
                                                    "fan",           "rocket",
                                                    "exploder",      "exploder's tail",
                                                    "boss mirror",   "surround",
                                                    "spinner",       "paint",
                                                    "glow-worm box", "three glow-worms",
                                                    "charge orb",    "boss",
                                                    "boss's body",   "skull",
                                                    "fireworks",     "bubblifier",
                                                    "villain",       "black hole",
                                                    "monster head",  "fairies",
                                                    "cauldron",      "bottle of elves",
                                                    "man-eater",     "ice ball",
                                                    "blast shot",    "bee",
                                                    "broom",         "colour catcher",
                                                    "two-hit block", "two-colour ball",
                                                    "wall"};
static_assert(kKinds[BubbleTypes::Count - 1], "a new kind needs a name here");

// The board as it is drawn: a letter for a colour, ? for a colour that is drawn at random, a number for anything else,
// and behind it a mark: o a gem, + something else on top.
class Picture {
public:
    explicit Picture(int rowCount) : rows_(rowCount) {}

    void put(int column, int row, std::string cell, char mark) {
        if (row < 0 || row >= static_cast<int>(rows_.size())) return;
        auto& line = rows_[row];
        std::size_t at = row % 2 * 2 + column * 4;
        if (line.size() < at + 4) line.resize(at + 4, ' ');
        cell = std::string(cell.size() < 3 ? 3 - cell.size() : 0, ' ') + cell + mark;
        line.replace(at, 4, cell.substr(cell.size() - 4));
    }

    std::string text() const {
        std::string all;
        for (const auto& row : rows_) all += row.substr(0, row.find_last_not_of(' ') + 1) + "\n";
        return all;
    }

private:
    std::vector<std::string> rows_;
};

std::string letter(int colour) {
    return std::string(1, colour >= 0 && colour <= BubbleColors::Special ? kColourLetters[colour] : '!');
}

std::string board(const LevelContent& level) {
    Picture picture(level.cy);
    std::map<int, std::string> legend;
    for (const auto& bubble : level.bubbleCoinfigDatas) {
        if (bubble.row % 2 == 1 && bubble.column + 1 == level.cx && bubble.kind == BubbleTypes::Empty) continue;
        bool plain = bubble.kind == BubbleTypes::Normal, random = bubble.has(BubbleItems::RandomColour);
        auto cell = !plain ? std::to_string(bubble.kind) : random ? "?" : letter(bubble.colour);
        if (bubble.kind == BubbleTypes::Empty)
            cell = ".";
        else if (!plain)
            legend[bubble.kind] = kKinds[bubble.kind];
        bool more = bubble.items.size() > (random ? 1u : 0u) || bubble.secondColour;
        picture.put(bubble.column, bubble.row, cell, bubble.has(BubbleItems::Gem) ? 'o' : more ? '+' : ' ');
    }
    std::string text = picture.text();
    for (const auto& [kind, name] : legend) text += std::to_string(kind) + " " + name + "\n";
    return text;
}

// Keyword lines have codes of their own; those of plain colours and of gems become letters.
std::string codeBoard(const LevelContent& level) {
    constexpr std::string_view Letters = ".RYGBP", MoreLetters = "KOC";
    Picture picture(static_cast<int>(level.bubbles.size()));
    for (std::size_t row = 0; row < level.bubbles.size(); ++row)
        for (std::size_t column = 0; column < level.bubbles[row].size(); ++column) {
            int code = level.bubbles[row][column];
            bool gem = (code >= 11 && code <= 15) || (code >= 93 && code <= 95) || code == 107;
            std::string cell = std::to_string(code);
            int plain = !gem ? code : code == 107 ? 7 : code <= 15 ? code - 10 : code - 31;
            if (plain >= 0 && plain <= 5) cell = Letters[plain];
            if (plain >= 62 && plain <= 64) cell = MoreLetters[plain - 62];
            if (plain == 7) cell = "?";
            if (code == 0 && row % 2 == 1 && column + 1 == level.bubbles[row].size()) continue;  // no cell there
            picture.put(static_cast<int>(column), static_cast<int>(row), cell,
                        gem                               ? 'o'
                        : level.bubbleExtras[row][column] ? '+'
                                                          : ' ');
        }
    return picture.text();
}

std::string tagBoard(const LevelContent& level) {
    Picture picture(level.cy);
    for (const auto& bubble : level.bubbleDatas) {
        int colour = LevelXmlSyntax::getColorBraceNum(bubble.typeID);
        bool gem = bubble.normalBubbleSubType == 51;
        picture.put(bubble.grid_x, level.cy - 1 - bubble.grid_y,
                    colour ? letter(colour) : std::to_string(bubble.typeID),
                    gem                                                     ? 'o'
                    : bubble.normalBubbleSubType > 0 || bubble.overlays > 0 ? '+'
                                                                            : ' ');
    }
    return picture.text();
}

std::string names(const auto& colours) {
    std::string text;
    for (int colour : colours) text += std::string(text.empty() ? "" : " ") + kColours[colour];
    return text.empty() ? "any" : text;
}

std::string describe(const LevelContent& level, int number, LevelSource source) {
    std::string text = "level " + std::to_string(number) + ": " + levelFile(source, number) + " (" +
                       kFormats[static_cast<int>(source)] + ")\n";
    text += "goal: " + std::string(kGoals[level.mode]) + "\n";
    text += "shots: " + std::to_string(level.bottomBubbleCounts);
    if (!level.orderColors.empty()) text += ", the first ones " + names(level.orderColors);
    text += "\ncolours: " + names(level.randomColors) + "\nstars:";
    for (int stars : level.starScores) text += " " + std::to_string(stars);
    text += "\nsize: " + std::to_string(level.cx) + " x " + std::to_string(level.cy);
    if (level.startLine) text += ", in play from row " + std::to_string(level.startLine);
    if (level.difficulty) text += "\ndifficulty: " + std::to_string(level.difficulty);
    text += "\n\n";
    if (source == LevelSource::Json || source == LevelSource::Xml) return text + board(level);
    bool tagLines = source == LevelSource::TagLineFirst || source == LevelSource::TagLineSecond;
    return text + (tagLines ? tagBoard(level) : codeBoard(level));
}

}  // namespace

std::string describeLevel(int level) {
    auto played = std::exchange(LevelXmlSyntax::content, {});
    auto playedFrom = LevelXmlSyntax::data;
    auto source = levelSource(level, GetValuePinkAndroid(4));
    LevelXmlSyntax::data = static_cast<int>(source);
    bool read = LevelXmlSyntax::readLevel(level);
    auto content = std::exchange(LevelXmlSyntax::content, std::move(played));
    LevelXmlSyntax::data = playedFrom;
    return read ? describe(content, level, source) : "";
}
