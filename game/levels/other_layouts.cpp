// Levels in layouts that no level of the game has: for those who bring in levels from elsewhere.
#include "engine/chance.h"
#include "engine/clock.h"
#include "engine/files.h"
#include "engine/log.h"
#include "game/levels/bubble_codes.h"
#include "game/levels/current_level.h"
#include "game/levels/json_values.h"
#include "game/levels/level_draft.h"
#include "game/levels/level_writer.h"
#include "game/shell/values.h"

#include <tinyxml2.h>

#include <algorithm>

namespace {

using json::member, json::number, json::text;

std::string otherFile(int level) { return "levels/level" + std::to_string(level) + ".data"; }

// A file that cannot be read gives an empty text; no message is logged at this point.
std::string readable(const std::string& name) { return scrambledLevel(engine::files::read(name).value_or("")); }

bool isDamaged(const std::string& name, const std::string& what) {
    engine::log::complain(name + ": " + what);
    // Returns false so that a reader can log and fail in one statement.
    return false;
}

json::Document readJson(int level) {
    auto document = json::parse(readable(otherFile(level)));
    if (!document) isDamaged(otherFile(level), "not a JSON object");
    return document;
}

std::vector<int> list(const cJSON* array) {
    std::vector<int> values;
    const cJSON* entry;
    // An entry that is no number becomes 0 and keeps its place; a null array gives an empty list.
    cJSON_ArrayForEach(entry, array) values.push_back(cJSON_IsNumber(entry) ? entry->valueint : 0);
    return values;
}

void append(LevelDraft& draft, const BubbleData& bubble) {
    if (bubble.grid_y < 0 || bubble.grid_y >= LevelContent::MaxRows) return draft.fault("a bubble outside the board");
    // The height grows with the records: one in row 7 makes cy at least 8. Callers set cy to 0
    // first, or the height of the level before would stay as a minimum. The column is not checked
    // here but later, in startRecordsInRow.
    draft.level.cy = std::max(draft.level.cy, bubble.grid_y + 1);
    draft.level.bubbleDatas.push_back(bubble);
}

// The third number of the score file that belongs to a level.
int bestScore(int level) {
    auto file = "KingdomScore/stars_level" + std::to_string(level) + ".txt";
    auto scores = numbers(engine::files::read(file).value_or(""), '/');
    // 10/20/30 gives 30; a missing file or fewer than three numbers gives 0.
    return scores.size() > 2 ? scores[2] : 0;
}

CardData cardFrom(const cJSON* entry) {
    CardData card;
    card.id = number(entry, "id");
    if (auto* special = member(entry, "special")) card.special = number(special, "num");
    // Applies only to an entry with "special": a -1 from its "num" becomes 100, while a card
    // without the key keeps its default.
    if (member(entry, "special") && card.special == -1) card.special = 100;
    // A card without "t" gets one of four values by chance, one draw for each such card in file
    // order, so the generator has to be seeded before.
    card.t = member(entry, "t") ? number(entry, "t") : engine::chance::rand() % 4;
    card.place = {static_cast<float>(number(entry, "x")), static_cast<float>(number(entry, "y"))};
    const std::pair<const char*, int CardData::*> fields[] = {
        {"r", &CardData::r}, {"z", &CardData::z}, {"i", &CardData::i}, {"l", &CardData::l},
        {"b", &CardData::b}, {"s", &CardData::s}, {"g", &CardData::g}};
    for (auto [key, field] : fields) card.*field = number(entry, key);
    const std::pair<const char*, int CardData::*> positive[] = {
        {"fl", &CardData::fl}, {"st", &CardData::st}, {"var", &CardData::var}, {"w", &CardData::w}};
    for (auto [key, field] : positive) card.*field = std::max(number(entry, key), 0);
    card.o = list(member(entry, "o"));
    return card;
}

}  // namespace

// "prefix_second_main|decoration"; only the main code has to be there.
BubbleData LevelXmlSyntax::kingdomBusstopDebuggerToPandaData(const std::string& cell) {
    constexpr int Colours[] = {27, 1, 2, 0, 3, 69};  // 27: drawn at random
    auto colour = [&](std::string_view digit) {
        // -1 stands for no colour, since 0 is a valid one: digit 3 gives 0. Longer codes such as
        // "2001" also give -1 and are matched on their own.
        return digit.size() == 1 && digit[0] >= '0' && digit[0] <= '5' ? Colours[digit[0] - '0'] : -1;
    };
    BubbleData bubble;
    // -1 marks what the cell does not name. typeID is not set here, so an unknown main code leaves
    // its default.
    bubble.dataValue = bubble.normalBubbleSubType = bubble.overlays = bubble.randomBubbleId = -1;

    // Worked through: "8_3_1|0_1" splits into "8_3_1" and "0_1". The main code is the last part,
    // 1, so typeID is 1; the prefix is 8, so digit 3 sets dataValue to 0; and the decoration sets
    // overlays to 86.
    auto halves = split(cell, '|');
    auto parts = split(halves[0], '_');
    auto code = parts.back();
    if (colour(code) >= 0) bubble.typeID = colour(code);
    if (code == "2001") bubble.typeID = 6;
    if (code == "2002") bubble.typeID = 5;
    if (code == "2003") bubble.typeID = 7;
    if (parts.size() == 3 && parts[0] == "8") bubble.dataValue = colour(parts[1]);

    if (halves.size() < 2) return bubble;
    auto top = halves[1];
    if (top == "0_0") bubble.overlays = 87;
    if (top == "0_1") bubble.overlays = 86;
    if (top.size() == 1) bubble.overlays = top == "2" ? 223 : 224;
    if (top.size() == 5 && top.starts_with("1_") && top[3] == '_') {
        // A vine's head, or one of two links in one of six directions.
        int link = top[2] - '0', direction = std::clamp(top[4] - '0', 0, 5);
        // "1_2_3" has link 2 and direction 3, so 210 + 6 + 2 = 218. Links give 211 to 222, and any
        // other link digit gives the head, 210.
        bubble.overlays = link == 1 || link == 2 ? 210 + 2 * direction + link : 210;
    }
    return bubble;
}

// Builds the records from rows of comma-separated cells, publishes the level, then writes it out
// again as tag lines. Nothing changes when the JSON cannot be parsed, as the draft is made after
// that test.
bool LevelXmlSyntax::ToiletBubbleLevelPrimaryJson(int level) {
    auto document = readJson(level);
    if (!document) return false;
    LevelDraft draft(level, content);
    auto& fresh = draft.level;
    int goal = number(document.get(), "3");
    fresh.mode = goal == 2 ? LevelMode::CloudPath : goal == 3 ? LevelMode::ClearBossMirrors : LevelMode::CollectGems;
    fresh.cx = 12;
    fresh.cy = 0;
    fresh.bubbleDatas.clear();
    fresh.randomColors.clear();

    auto *body = member(document.get(), "1"), *rows = member(body, "1");
    for (int row = 0; row <= 150; ++row) {
        auto cells = split(text(rows, std::to_string(row).c_str()), ',');
        // A row needs at least 11 cells. A text without commas is one cell, so it is skipped too.
        if (cells.size() <= 10) continue;
        for (std::size_t column = 0; column < cells.size(); ++column) {
            if (cells[column].empty()) continue;
            auto bubble = kingdomBusstopDebuggerToPandaData(std::string(cells[column]));
            bubble.grid_x = static_cast<int>(column);
            bubble.grid_y = row;
            append(draft, bubble);
            int colour = getColorBraceNum(bubble.typeID);
            // Each colour is listed once, in the order in which the cells show it first; 0 is not
            // listed.
            if (colour && std::ranges::find(fresh.randomColors, colour) == fresh.randomColors.end())
                fresh.randomColors.push_back(colour);
        }
    }
    // Turns the rows over, which has to wait until the last record has fixed cy. With cy 5, row 0
    // becomes 4 and row 4 becomes 0.
    for (auto& bubble : fresh.bubbleDatas) bubble.grid_y = fresh.cy - 1 - bubble.grid_y;
    // 0 means no shift; the call is for its check of the columns. Those from 12 on are dropped as
    // faults.
    draft.startRecordsInRow(0);

    fresh.starScores = {100, 500, bestScore(level)};
    fresh.bottomBubbleCounts = number(body, "2");
    fresh.orderColors.clear();
    fresh.tmpColors.clear();
    // "4,7,1" puts Green and then 1 in the shot lists; 7 is passed over.
    for (int code : numbers(text(body, "3"), ',')) {
        if (code == 1 || code == 2 || code == 5) shootFirst(fresh, code);
        if (code == 4) shootFirst(fresh, BubbleColors::Green);
    }
    fresh.boosterFills = chargeMeters(level, false, level >= 11);
    publish(draft, otherFile(level));
    // Has to follow publish: the writer takes its settings from content, and not from the draft.
    writeLevelDataToFile12(level, false, tmpColors);
    return true;
}

// Neither the mode nor the named shot colours are read here, so they stay as the level before left
// them.
bool LevelXmlSyntax::ActionBubbleLevelJson(int level) {
    auto document = readJson(level);
    if (!document) return false;
    LevelDraft draft(level, content);
    auto& fresh = draft.level;
    fresh.cx = 12;
    fresh.cy = 0;
    fresh.bubbleDatas.clear();
    const cJSON* entry;
    cJSON_ArrayForEach(entry, member(document.get(), "bubbles")) {
        BubbleData bubble;
        bubble.grid_x = number(entry, "x");
        bubble.grid_y = number(entry, "y");
        bubble.tool = number(entry, "tId");
        bubble.dataValue = number(entry, "dV");
        bubble.normalBubbleSubType = number(entry, "nBST");
        bubble.typeID = number(entry, "rBId");
        bubble.decoration = text(entry, "d");
        bubble.overlayText = text(entry, "o");
        append(draft, bubble);
    }
    draft.startRecordsInRow(0);
    fresh.starScores = list(member(document.get(), "stars"));
    fresh.bottomBubbleCounts = number(document.get(), "rB");
    fresh.randomColors.clear();
    const std::pair<const char*, int> chances[] = {{"rSC", BubbleColors::Red},     {"bSC", BubbleColors::Blue},
                                                   {"ySC", BubbleColors::Yellow},  {"gSC", BubbleColors::Green},
                                                   {"puSC", BubbleColors::Purple}, {"piSC", BubbleColors::Pink}};
    for (auto [key, colour] : chances) {
        auto* chance = member(document.get(), key);
        // A chance above 0 puts the colour in the list; its size is not kept. For a null pointer
        // cJSON_IsNumber answers false, so a missing key adds nothing.
        if (cJSON_IsNumber(chance) && chance->valuedouble > 0) fresh.randomColors.push_back(colour);
    }
    fresh.boosterFills = chargeMeters(level, false, level >= 11);
    return publish(draft, otherFile(level));
}

// Writes straight into the statics, without a draft or publish. Only the parse can stop it, so
// once that succeeds, the values named below are all replaced.
bool LevelXmlSyntax::readLevelHook(int level) {
    auto document = readJson(level);
    if (!document) return false;
    const cJSON* root = document.get();
    const std::pair<const char*, std::vector<int>&> lists[] = {{"continuousRewardScores", continuousRewardScores},
                                                               {"bottomCardCost", bottomCardCost},
                                                               {"cancelCost", cancelCost},
                                                               {"boosterCost", boosterCost},
                                                               {"continuousRewardCoins", continuousRewardCoins},
                                                               {"bottomCardRewardScores", bottomCardRewardScores},
                                                               {"boosterType", boosterType},
                                                               {"starScores", starScores}};
    // The pairs hold references, so this assigns the statics themselves. A key that is missing
    // empties its list.
    for (auto& [key, values] : lists) values = list(member(root, key));
    const std::pair<const char*, int&> single[] = {{"bottomNum", bottomNum},
                                                   {"cardSendInterval", cardSendInterval},
                                                   {"cardFlyInterval", cardFlyInterval},
                                                   {"sendCardPosY", sendCardPosY},
                                                   {"passRate", passRate}};
    for (auto& [key, value] : single) value = number(root, key);
    bottomCardRewardCoins = json::numberAt(member(root, "bottomCardRewardCoins"), 0, 10);
    wildCost = json::numberAt(member(root, "wildCost"), 0, 0);

    // Seeded before the cards, as cardFrom draws from the generator. Whole seconds are used, so
    // two reads within one second start from the same seed.
    engine::chance::srand(static_cast<std::uint32_t>(engine::clock::milliseconds() / 1000));
    cards.clear();
    const cJSON* entry;
    cJSON_ArrayForEach(entry, member(root, "desk")) cards.push_back(cardFrom(entry));
    return true;
}

bool LevelXmlSyntax::ProgrammerBubbleLevelSerializeXml(int level) {
    auto name = otherFile(level), file = readable(name);
    tinyxml2::XMLDocument document;
    if (document.Parse(file.data(), file.size()) != tinyxml2::XML_SUCCESS || !document.RootElement())
        return isDamaged(name, "not an XML document");
    const auto& root = *document.RootElement();
    auto attribute = [](const tinyxml2::XMLElement& element, const char* key) {
        auto* found = element.Attribute(key);
        // The views point into the document and must not outlive it; a missing attribute gives an
        // empty view, as a view must not be built from null.
        return std::string_view(found ? found : "");
    };

    LevelDraft draft(level, content);
    auto& fresh = draft.level;
    fresh.mode = LevelMode::CollectGems;
    fresh.bottomBubbleCounts = root.IntAttribute("remainingBubble");
    fresh.starScores = starThresholds(root.IntAttribute("star3"));

    const std::pair<const char*, int> starts[] = {
        {"redStartChance", BubbleColors::Red},       {"blueStartChance", BubbleColors::Blue},
        {"yellowStartChance", BubbleColors::Yellow}, {"greenStartChance", BubbleColors::Green},
        {"purpleStartChance", BubbleColors::Purple}, {"pinkStartChance", BubbleColors::Pink}};
    fresh.randomColors.clear();
    for (auto [key, colour] : starts)
        if (root.DoubleAttribute(key) > 0) fresh.randomColors.push_back(colour);

    const std::pair<const char*, int> sets[] = {
        {"randomRedChance", BubbleColors::Red},       {"randomYellowChance", BubbleColors::Yellow},
        {"randomGreenChance", BubbleColors::Green},   {"randomBlueChance", BubbleColors::Blue},
        {"randomPurpleChance", BubbleColors::Purple}, {"randomPinkChance", BubbleColors::Pink}};
    constexpr std::size_t Sets = LevelContent::ColourSets;
    for (auto [key, colour] : sets) {
        auto chances = DislikeString(attribute(root, key), ",", false);
        // Chance i belongs to set i, and chances beyond the last set are ignored. A piece of 0.1
        // puts the colour in the set, 0.05 does not.
        for (std::size_t i = 0; i < std::min(chances.size(), Sets); ++i)
            if (std::strtod(chances[i].c_str(), nullptr) >= 0.0989999994635582)
                fresh.mirrowenRandomColors[i].push_back(colour);
    }
    auto global = numbers(attribute(root, "randomIsGlobal"), ',');
    for (std::size_t i = 0; i < std::min(global.size(), Sets); ++i) fresh.mirrowenRandomIsGlobal[i] = global[i] != 0;

    fresh.orderColors.clear();
    fresh.tmpColors.clear();
    // The first comes before the second, as shootFirst appends. A colour of 0 adds no shot.
    for (const char* key : {"forcedFirstBubble", "forcedSecondBubble"})
        if (int colour = getColorBraceNum(root.IntAttribute(key))) shootFirst(fresh, colour);

    fresh.bubbleDatas.clear();
    fresh.cx = 12;
    fresh.cy = 0;
    for (auto* entry = root.FirstChildElement("Bubble"); entry; entry = entry->NextSiblingElement()) {
        BubbleData bubble;
        bubble.grid_x = entry->IntAttribute("grid_x");
        bubble.grid_y = entry->IntAttribute("grid_y");
        bubble.typeID = entry->IntAttribute("typeID");
        bubble.normalBubbleSubType = entry->IntAttribute("normalBubbleSubType");
        bubble.dataValue = entry->IntAttribute("dataValue");
        // IntAttribute would give 0 for a missing attribute, so absence is tested apart and
        // becomes -1.
        bubble.overlays = entry->Attribute("overlays") ? entry->IntAttribute("overlays") : -1;
        bubble.randomBubbleId = entry->Attribute("randomBubbleId") ? entry->IntAttribute("randomBubbleId") : -1;
        // Only ids that the file names are collected, so the -1 for a missing one stays out.
        if (entry->Attribute("randomBubbleId")) fresh.randomIds.insert(bubble.randomBubbleId);
        append(draft, bubble);
    }
    fresh.startLine = fresh.cy % 2 == 0 ? 1 : 0;
    fresh.boosterFills = chargeMeters(level, root.DoubleAttribute("horzFill") > 0, level >= 8);
    // The text counts the rows as this file does, and is read with the same shift.
    auto narrow = tagLineTextOfTenColumns(fresh);
    draft.startRecordsInRow(fresh.startLine);
    // Moves the records out of the draft, which is one more reason why the narrow text is made
    // above.
    publish(draft, name);
    engine::files::write("level" + std::to_string(level), narrow);
    return true;
}

bool LevelXmlSyntax::readLevelCanon(int level) {
    auto name = "levelData/level_" + std::to_string(level) + ".xml";
    auto file = engine::files::read(name).value_or("");
    tinyxml2::XMLDocument document;
    if (document.Parse(file.data(), file.size()) != tinyxml2::XML_SUCCESS || !document.RootElement())
        return isDamaged(name, "not a property list");
    auto valueOf = [&](std::string_view key) {
        auto* dictionary = document.RootElement()->FirstChildElement("dict");
        for (auto* entry = dictionary ? dictionary->FirstChildElement("key") : nullptr; entry;
             entry = entry->NextSiblingElement("key")) {
            // In a property list the value is the element after its key. A key whose value has no
            // text is passed over, and the search goes on.
            auto* value = entry->NextSiblingElement();
            if (entry->GetText() && entry->GetText() == key && value && value->GetText()) return value->GetText();
        }
        // An empty string and not null, so the callers can parse the result without a test.
        return "";
    };
    bottomBubbleCounts = numberAtStart(valueOf("remainCount"));
    starScores.clear();
    for (const auto& piece : DislikeString(valueOf("star"), ", ", true))
        if (starScores.size() < 3) starScores.push_back(numberAtStart(piece));
    boosterFills.clear();
    for (const auto& piece : DislikeString(valueOf("bombFill"), ", ", true))
        if (boosterFills.size() < 4) boosterFills.push_back(std::strtof(piece.c_str(), nullptr));
    wildCost = 5000;
    return true;
}
