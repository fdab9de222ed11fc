// The XML format: the board as one text of cell codes, and layers of items over it.
#include "engine/chance.h"
#include "game/levels/bubble_codes.h"
#include "game/levels/current_level.h"
#include "game/levels/level_draft.h"
#include "game/shell/values.h"

#include <tinyxml2.h>

#include <algorithm>

namespace {

using tinyxml2::XMLElement;

int letterColour(char letter) { return LevelXmlSyntax::LazyColorContainmentCharWings(letter); }

// False when the format has no such cell; the record is an empty cell then.
bool readCellCode(std::string_view code, BubbleConfigData& bubble) {
    char first = code.empty() ? '\0' : code[0], second = code.size() > 1 ? code[1] : '\0';
    auto is = [&](int kind, int parameter = 0) {
        bubble.kind = kind;
        bubble.parameter = parameter;
        return true;
    };
    auto with = [&](int item) { bubble.items.push_back({item}); };
    int digit = second >= '1' && second <= '9' ? second - '0' : 0;

    switch (first) {
        case '0':
            return true;
        case 'A':
        case 'B':
        case 'C':
        case 'D':
        case 'E':
            bubble.colour = letterColour(first);
            bubble.secondColour = letterColour(second);
            if (second == '2') with(BubbleItems::Gem);
            return is(BubbleTypes::Normal);
        case '@':
            if (second == 'R') return is(BubbleTypes::Worm, 2);
            if (second == 'M') return is(BubbleTypes::Arrow, engine::chance::rand() % 4);
            if (second == 'D') with(BubbleItems::RandomSecondColour);
            with(BubbleItems::RandomColour);
            if (second == '2') with(BubbleItems::Gem);
            return is(BubbleTypes::Normal);
        case '+':
            if (second == '-') return is(BubbleTypes::PlusMinus, 2);
            if (second == '1') return is(BubbleTypes::PlusMinus, 0);
            return second != '5' || is(BubbleTypes::PlusFive);
        case '-':
            return second != '1' || is(BubbleTypes::PlusMinus, 1);
        case 'G':
            return is(BubbleTypes::FireBall);
        case 'H':
            return is(BubbleTypes::WaterBall);
        case 'J':
            return is(BubbleTypes::ColourSplash);
        case 'K':
            bubble.colour = BubbleColors::Special;
            with(BubbleItems::Crown);
            return is(BubbleTypes::Normal);
        case 'L':
            return is(BubbleTypes::Blank);
        case 'M':
            return is(BubbleTypes::Arrow, digit >= 1 && digit <= 4 ? digit - 1 : 4);
        case 'N':
            return is(BubbleTypes::ColourBottle);
        case 'O':
            return is(BubbleTypes::Breakable);
        case 'P':
            return is(BubbleTypes::Block);
        case 'Q':
            return is(BubbleTypes::BlackHole);
        case 'R':
            return is(BubbleTypes::Worm, digit == 2 ? 3 : 0);
        case 'T':
            return is(BubbleTypes::MonsterHead);
        case 'V':
            return is(BubbleTypes::Villain);
        case 'W':
            return is(BubbleTypes::Fireworks);
        case 'X':
            return is(BubbleTypes::Leaf);
        case 'Y':
            return is(BubbleTypes::Bubblifier);
        case 'Z': {
            constexpr int Kinds[] = {BubbleTypes::RainbowBall, BubbleTypes::FairyBunch, BubbleTypes::Cauldron,
                                     BubbleTypes::BottleElves, BubbleTypes::ManEater,   BubbleTypes::IceBall,
                                     BubbleTypes::Bee,         BubbleTypes::Broom,      BubbleTypes::Passable,
                                     BubbleTypes::RainbowBall};
            return is(Kinds[digit]);
        }
        default:
            return false;
    }
}

// What one letter of a layer puts on the bubble below it.
constexpr struct {
    std::string_view layer, letter;
    int item;       // -1: the bubble becomes a chameleon instead
    int parameter;  // -1: stays
} kLayers[] = {{"helpers", "h", BubbleItems::Glowworms, -1},
               {"masks", "k", BubbleItems::Helmet, -1},
               {"producers", "j", BubbleItems::Octopus, -1},
               {"producers", "i", BubbleItems::SnowMonster, -1},
               {"locks", "g", BubbleItems::Net, -1},
               {"flyings", "f", BubbleItems::Fly, -1},
               {"coverings", "b", BubbleItems::Cover, -1},
               {"frozens", "a", BubbleItems::Ice, -1},
               {"chameleons", "m", -1, -1},
               {"wings", "l", BubbleItems::Beetles, -1},
               {"dCoverings", "p", BubbleItems::Alien, -1},
               {"unionCoverings", "o", BubbleItems::BeeCellA, -1},
               {"unionCoverings", "n", BubbleItems::BeeCellB, -1},
               {"switchs", "c", BubbleItems::PandaBall, 0},
               {"switchs", "d", BubbleItems::PandaBall, 1},
               {"switchs", "e", BubbleItems::PandaBall, 2}};

class XmlLevel {
public:
    explicit XmlLevel(LevelDraft& levelDraft) : draft_(levelDraft), level_(levelDraft.level) {}

    bool read(const XMLElement* root);

private:
    void readProperty(const XMLElement& property);
    void readGoal(std::string_view value);
    void readCells(std::string_view text);
    void readLayer(std::string_view name, std::string_view text);
    void readShotColours(std::string_view text);

    LevelDraft& draft_;
    LevelContent& level_;
    int wantedGems_ = 0, period_ = 0, copies_ = 3;
    bool secondMeter_ = false, thirdMeter_ = false;
};

bool XmlLevel::read(const XMLElement* root) {
    level_.cx = root->IntAttribute("width");
    level_.cy = root->IntAttribute("height");
    if (level_.cx <= 0 || level_.cy <= 0) return draft_.isDamaged("no width or height");
    if (level_.cx > LevelContent::MaxColumns || level_.cy > LevelContent::MaxRows) draft_.fault("a board too large");
    level_.cx = std::min(level_.cx, LevelContent::MaxColumns);
    level_.cy = std::min(level_.cy, LevelContent::MaxRows);
    level_.bubbleCoinfigDatas.clear();
    level_.starScores = starThresholds(10000);
    level_.orderColors.clear();
    level_.tmpColors.clear();
    level_.randomColors.clear();

    for (auto* property = root->FirstChildElement("property"); property; property = property->NextSiblingElement())
        readProperty(*property);

    int gems = draft_.gems();
    if (period_ > 1) {
        int most = LevelContent::MaxRows / level_.cy;
        if (copies_ > most) {
            draft_.fault("too many copies");
            copies_ = most;
        }
        level_.cy *= copies_;
        draft_.repeatRows(period_, copies_);
    }
    draft_.fillGems(gems, wantedGems_);
    level_.boosterFills = chargeMeters(draft_.number, secondMeter_, thirdMeter_);
    return !level_.bubbleCoinfigDatas.empty() || draft_.isDamaged("no bubbles");
}

void XmlLevel::readProperty(const XMLElement& property) {
    auto textOf = [](const char* text) { return std::string_view(text ? text : ""); };
    auto name = textOf(property.Attribute("name")), value = textOf(property.Attribute("value"));
    auto text = textOf(property.GetText());
    int number = property.IntAttribute("value");

    if (name == "move")
        level_.bottomBubbleCounts = number;
    else if (name == "bossAvgJumpRows")
        level_.defeatThrowData.bossAvgJumpRows = number;
    else if (name == "badBubbleCount")
        level_.defeatThrowData.badBubbleCount = number;
    else if (name == "badBubble") {
        level_.defeatThrowData.badBubble = {};
        if (!readCellCode(value, level_.defeatThrowData.badBubble)) draft_.fault("an unknown bad bubble");
    } else if (name == "loop") {
        period_ = number;
        copies_ = property.IntAttribute("times");
        if (copies_ < 1) copies_ = 3;
    } else if (name == LevelGoalProperty)
        readGoal(value);
    else if (name == "chance") {
        for (auto entry : split(value, ',')) level_.randomColors.push_back(entry.empty() ? 0 : letterColour(entry[0]));
    } else if (name == "partner") {
        for (auto entry : split(value, ',')) {
            if (split(entry, ':')[0] == "C") secondMeter_ = true;
            if (split(entry, ':')[0] == "D") thirdMeter_ = true;
        }
    } else if (name == "elements")
        readCells(text);
    else if (name == "seqs")
        readShotColours(text);
    else
        readLayer(name, text);
}

void XmlLevel::readGoal(std::string_view value) {
    auto pieces = split(value, ':');
    if (pieces[0] == "baby") {
        level_.mode = LevelMode::CollectGems;
        if (pieces.size() > 1 && pieces[1] != "all") wantedGems_ = numberAtStart(pieces[1]);
    } else if (pieces[0] == "boss") {
        level_.mode = LevelMode::OctopusBoss;
        if (pieces.size() > 1) level_.defeatThrowData.life = numberAtStart(pieces[1]);
    } else if (value == "bubble:all")
        level_.mode = LevelMode::ClearBubbles;
    else if (value == "wheel:1")
        level_.mode = LevelMode::FreeCentre;
    else if (value == "path:all")
        level_.mode = LevelMode::CloudPath;
    else
        draft_.fault("an unknown goal \"" + std::string(value) + "\"");
}

void XmlLevel::readCells(std::string_view text) {
    for (auto code : split(text, ';')) {
        int index = static_cast<int>(level_.bubbleCoinfigDatas.size());
        if (index == level_.cx * level_.cy) return draft_.fault("more cells than the board has");
        BubbleConfigData bubble;
        bubble.column = index % level_.cx;
        bubble.row = index / level_.cx;
        if (!readCellCode(code, bubble))
            draft_.fault("an unknown bubble \"" + std::string(code) + "\" in cell " + std::to_string(index));
        level_.bubbleCoinfigDatas.push_back(std::move(bubble));
    }
}

void XmlLevel::readLayer(std::string_view name, std::string_view text) {
    auto isThis = [name](auto& entry) { return entry.layer == name; };
    auto first = std::find_if(std::begin(kLayers), std::end(kLayers), isThis);
    if (first == std::end(kLayers)) return;
    auto last = std::find_if_not(first, std::end(kLayers), isThis);
    auto marks = split(text, ';');
    for (std::size_t i = 0; i < std::min(marks.size(), level_.bubbleCoinfigDatas.size()); ++i) {
        if (marks[i].empty()) continue;
        auto mark = std::find_if(first, last, [&](auto& entry) { return entry.letter == marks[i]; });
        if (mark == last) continue;
        auto& bubble = level_.bubbleCoinfigDatas[i];
        if (mark->item < 0)
            bubble.kind = BubbleTypes::Chameleon;
        else
            bubble.items.push_back({mark->item});
        if (mark->parameter >= 0) bubble.parameter = mark->parameter;
    }
}

void XmlLevel::readShotColours(std::string_view text) {
    for (auto entry : split(text, ';')) {
        // Here, and only here, D is purple.
        int colour = entry.size() != 1 ? 0 : entry == "D" ? BubbleColors::Purple : letterColour(entry[0]);
        if (colour != BubbleColors::None) shootFirst(level_, colour);
    }
}

}  // namespace

bool parseXmlLevel(LevelDraft& draft, std::string_view text) {
    tinyxml2::XMLDocument document;
    if (document.Parse(text.data(), text.size()) != tinyxml2::XML_SUCCESS || !document.RootElement())
        return draft.isDamaged("not an XML document");
    return XmlLevel(draft).read(document.RootElement());
}

BubbleConfigData LevelXmlSyntax::wingsGetSingleExitData(const std::string& code) {
    BubbleConfigData bubble;
    readCellCode(code, bubble);
    return bubble;
}
