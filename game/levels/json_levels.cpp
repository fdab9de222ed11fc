// The JSON format: a list of cells, each with the components it is made of.
#include "game/levels/bubble_codes.h"
#include "game/levels/current_level.h"
#include "game/levels/json_values.h"
#include "game/levels/level_draft.h"

#include <algorithm>
#include <set>

namespace {

using json::member, json::number, json::numberAt;

// Lower bound for the board's height, applied after the rows have been repeated, so that it does
// not change the height of a copy.
constexpr int kFewestRows = 12;
constexpr int kGemComponent = 19, kBossComponent = 21, kPlainComponent = 0, kTwoColourComponent = 31;

// Each component makes the cell a kind of bubble, or puts an item on it.
constexpr struct {
    // One of kind and item is -1 in each entry. addComponent() tests the item first, so an item
    // leaves the kind of the bubble as it was.
    int id, kind, item;
} kComponents[] = {{kPlainComponent, BubbleTypes::Normal, -1},
                   {kTwoColourComponent, BubbleTypes::Normal, -1},
                   {3, BubbleTypes::Block, -1},
                   {5, BubbleTypes::BombBall, -1},
                   {6, BubbleTypes::PlusFive, -1},
                   {7, BubbleTypes::WaterBall, -1},
                   {15, BubbleTypes::Blank, -1},
                   {kBossComponent, BubbleTypes::BossBody, -1},
                   {25, BubbleTypes::Arrow, -1},
                   {26, BubbleTypes::ColourBottle, -1},
                   {36, BubbleTypes::Breakable, -1},
                   {37, BubbleTypes::PlusMinus, -1},
                   {38, BubbleTypes::Fireworks, -1},
                   {39, BubbleTypes::ColourSplash, -1},
                   {41, BubbleTypes::Passable, -1},
                   {42, BubbleTypes::Worm, -1},
                   {43, BubbleTypes::Bubblifier, -1},
                   {8, -1, BubbleItems::Fly},
                   {kGemComponent, -1, BubbleItems::Gem},
                   {4, -1, BubbleItems::Cover},
                   {34, -1, BubbleItems::Ice},
                   {16, -1, BubbleItems::Net},
                   {14, -1, BubbleItems::Glowworms},
                   {27, -1, BubbleItems::PandaBall},
                   {35, -1, BubbleItems::SnowMonster},
                   {40, -1, BubbleItems::Octopus}};

// Reads one document into the draft. It borrows both, so they must outlive it, and it gathers
// colours and the boss flag on the way, so each object serves for a single read().
class JsonLevel {
public:
    JsonLevel(LevelDraft& levelDraft, const cJSON* document) : draft_(levelDraft), root_(document) {}

    bool read();

private:
    bool hasAllKeys();
    void readShotColours();
    void readCells();
    void repeat(const cJSON* goal);
    void completeColours(int wanted);
    bool FairBubbleLevelKingActivitySetDefeatData(const cJSON* goal);

    void addComponent(BubbleConfigData& bubble, const cJSON* component, bool inTemplate);
    bool addColours(BubbleConfigData& bubble, int id, const cJSON* parameters);

    LevelDraft& draft_;
    const cJSON* root_;
    // Colours named by normal bubbles on the board, not by throw templates. completeColours() adds
    // to them and makes them the level's random colours.
    std::set<int> colours_;
    // Set by the first boss component: that cell becomes the Boss, and the later ones stay
    // BossBody.
    bool bossFound_ = false;
};

// Checks the keys that read() cannot do without. The shot colours "pq" and the goal "gmp" may be
// absent, though a boss fight needs its goal.
bool JsonLevel::hasAllKeys() {
    for (const char* key : {"q", "gm", "gl", "c"})
        if (!cJSON_IsNumber(member(root_, key))) return draft_.isDamaged(std::string("no number \"") + key + "\"");
    if (!cJSON_IsArray(member(root_, "g"))) return draft_.isDamaged("no cells \"g\"");
    auto* stars = member(root_, "sl");
    return (cJSON_IsArray(stars) && cJSON_GetArraySize(stars) >= 3) || draft_.isDamaged("no three scores \"sl\"");
}

bool JsonLevel::read() {
    if (!hasAllKeys()) return false;
    auto& level = draft_.level;
    // Emptied before the boss is read, because the boss adds its skulls to this same list.
    level.bubbleCoinfigDatas.clear();
    level.cx = 11;
    level.cy = 0;
    level.bottomBubbleCounts = number(root_, "q");
    int goalNumber = number(root_, "gm");
    level.mode = goalNumber == 0   ? LevelMode::ClearBubbles
                 : goalNumber == 1 ? LevelMode::CloudPath
                 : goalNumber == 3 ? LevelMode::BossFight
                                   : LevelMode::CollectGems;
    auto* goal = member(root_, "gmp");
    // Must come before readCells(): it resets the whole boss record, and readCells() then stores
    // the boss's cell in it.
    if (level.mode == LevelMode::BossFight && !FairBubbleLevelKingActivitySetDefeatData(goal)) return false;

    readShotColours();
    readCells();
    // Taken before repeat(), so the copied rows do not count; fillGems() needs this earlier
    // figure.
    int gems = draft_.gems();
    repeat(goal);
    // Raised only now, because repeat() takes the height of one copy from the rows that the cells
    // really use.
    level.cy = std::max(level.cy, kFewestRows);
    draft_.keepOneBubblePerCell();
    draft_.fillGems(gems, number(goal, "ct"));

    // Only the third score of "sl" is used; the thresholds are worked out from it.
    level.starScores = starThresholds(numberAt(member(root_, "sl"), 2, 0));
    completeColours(number(root_, "c"));
    level.boosterFills = chargeMeters(draft_.number, false, draft_.number >= 11);
    return !level.bubbleCoinfigDatas.empty() || draft_.isDamaged("no bubbles");
}

void JsonLevel::readShotColours() {
    auto& level = draft_.level;
    level.orderColors.clear();
    level.tmpColors.clear();
    const cJSON* entry;
    cJSON_ArrayForEach(entry, member(root_, "pq")) {
        // Entries that are no number or have no known colour are left out, and the rest keep their
        // order in the file.
        int colour = cJSON_IsNumber(entry) ? LevelXmlSyntax::getColorByAtomicProfile(entry->valueint) : 0;
        if (colour != BubbleColors::None) shootFirst(level, colour);
    }
}

void JsonLevel::readCells() {
    auto& level = draft_.level;
    const cJSON *cell, *component;
    cJSON_ArrayForEach(cell, member(root_, "g")) {
        BubbleConfigData bubble;
        cJSON_ArrayForEach(component, member(cell, "b")) addComponent(bubble, component, false);
        if (auto* place = member(cell, "p")) {
            // A missing coordinate becomes -1, so the test below drops the cell with a fault,
            // while the rest of the level is still read.
            bubble.column = numberAt(place, 0, -1);
            bubble.row = numberAt(place, 1, -1);
        }
        if (bubble.column < 0 || bubble.column >= level.cx || bubble.row < 0 || bubble.row >= LevelContent::MaxRows) {
            draft_.fault("a cell outside the board");
            continue;
        }
        // The height follows the lowest cell: a bubble in row 7 makes the board at least 8 rows
        // high.
        level.cy = std::max(level.cy, bubble.row + 1);
        if (bubble.kind == BubbleTypes::Boss)
            level.defeatData.bossCell = {static_cast<float>(bubble.column), static_cast<float>(bubble.row)};
        level.bubbleCoinfigDatas.push_back(std::move(bubble));
    }
}

// Stacks copies of the board below each other. Without a "repeat" number a positive "gl" means
// three copies; with neither, or with fewer than two copies, the board stays as it is.
void JsonLevel::repeat(const cJSON* goal) {
    auto& level = draft_.level;
    int period = std::max(number(root_, "gl"), 0);
    int copies = number(member(goal, "cd"), "repeat", period >= 1 ? 3 : 0);
    if (copies < 2 || level.cy == 0) return;
    draft_.keepOneBubblePerCell();
    // An odd last row is the first of the next copy.
    int odd = level.cy % 2, height = level.cy - odd;
    // As many copies as fit into MaxRows: (1000 - 1) / 8 = 124 for 9 rows. A board of one row has
    // height 0, hence the lower bound on the divisor.
    int most = (LevelContent::MaxRows - odd) / std::max(height, 1);
    if (copies > most) {
        draft_.fault("too many copies");
        copies = std::max(most, 1);
    }
    level.cy = std::max(height * copies + odd, kFewestRows);
    draft_.repeatRows(period ? period : height, copies);
}

// Fills up in this fixed order until there are enough. With Red and Green found and 4 wanted, Red
// changes nothing, then Blue and Yellow are added. Colours beyond the wanted number are kept, and
// the set hands them over in ascending order.
void JsonLevel::completeColours(int wanted) {
    for (int colour : {BubbleColors::Red, BubbleColors::Blue, BubbleColors::Yellow, BubbleColors::Green,
                       BubbleColors::Purple, BubbleColors::Pink})
        if (static_cast<int>(colours_.size()) < wanted) colours_.insert(colour);
    draft_.level.randomColors.assign(colours_.begin(), colours_.end());
}

void JsonLevel::addComponent(BubbleConfigData& bubble, const cJSON* component, bool inTemplate) {
    auto* parameters = member(component, "p");
    // "s" wins over "d"; with neither, the value set by an earlier component of the same cell
    // stays.
    bubble.parameter = number(parameters, "s", number(parameters, "d", bubble.parameter));

    int id = number(component, "id", -1);
    auto found = std::find_if(std::begin(kComponents), std::end(kComponents), [id](auto& c) { return c.id == id; });
    // Gems and bosses are refused in throw templates, so a template can neither become the Boss
    // nor set bossFound_.
    bool known = found != std::end(kComponents) && !(inTemplate && (id == kGemComponent || id == kBossComponent));
    if (!known) return draft_.fault("an unknown component " + std::to_string(id));
    if (found->item >= 0) return bubble.items.push_back({found->item});
    if (found->kind == BubbleTypes::Normal && !addColours(bubble, id, parameters)) return;
    // The last component with a kind decides, whatever the order of the items among them.
    bubble.kind = found->kind;
    if (id == kBossComponent && !bossFound_) {
        bubble.kind = BubbleTypes::Boss;
        bossFound_ = true;
    }
    // A colour still to be drawn is 0 here and does not count as found.
    if (!inTemplate && found->kind == BubbleTypes::Normal && bubble.colour) colours_.insert(bubble.colour);
}

// A colour that is not named is drawn when the bubble is made. False: there is no such colour.
bool JsonLevel::addColours(BubbleConfigData& bubble, int id, const cJSON* parameters) {
    // "sc" counts only when there is no "c". For the two-colour component, "c": 2 gives Blue with
    // a random second colour, and "sc": 3 gives a random first colour with Yellow as the second.
    int code = number(parameters, "c");
    int secondCode = member(parameters, "c") ? 0 : number(parameters, "sc");
    int colour = LevelXmlSyntax::getColorByAtomicProfile(code);
    int second = LevelXmlSyntax::getColorByAtomicProfile(secondCode);
    // Code 0 or no code means a random colour; another code without a colour is an error.
    if ((code && !colour) || (secondCode && !second)) return draft_.isDamaged("an unknown colour");
    if (id == kTwoColourComponent) {
        if (second)
            bubble.secondColour = second;
        else
            bubble.items.push_back({BubbleItems::RandomSecondColour});
    }
    if (colour)
        bubble.colour = colour;
    else
        bubble.items.push_back({BubbleItems::RandomColour});
    return true;
}

// The boss: its life, the routes of its skulls, and what it throws how often.
bool JsonLevel::FairBubbleLevelKingActivitySetDefeatData(const cJSON* goal) {
    auto& boss = draft_.level.defeatData;
    auto *routes = member(goal, "rp"), *throws = member(goal, "rct");
    auto *chances = member(member(throws, "rca"), "ri"), *templates = member(throws, "rip");
    if (!cJSON_IsNumber(member(goal, "bl")) || !cJSON_IsArray(routes) || !cJSON_IsArray(chances) ||
        !cJSON_IsArray(templates))
        return draft_.isDamaged("a boss without \"bl\", \"rp\" or \"rct\"");

    // Clears what an earlier boss left, including its cell, once the required keys are known to be
    // there.
    boss = {};
    boss.life = number(goal, "bl");
    boss.glowwormRate = number(goal, "glowwormRate", 13);

    // Templates with the id 0 take what the others leave of 100 percent.
    std::vector<std::pair<int, float>> chanceOf;
    // Chances of 0.25 and 0.5 become 25 and 50 and leave 25. If the chances add up to more than
    // 100, the rest is negative and the templates that depend on it are dropped below.
    int rest = 100;
    const cJSON* entry;
    cJSON_ArrayForEach(entry, chances) {
        auto* part = member(entry, "p");
        float percent = static_cast<float>(std::clamp(cJSON_IsNumber(part) ? part->valuedouble * 100 : 0, 0.0, 100.0));
        chanceOf.emplace_back(number(entry, "id"), percent);
        rest = static_cast<int>(static_cast<float>(rest) - percent);
    }
    // Appended last, so an entry in the file that itself has the id 0 is found before it.
    chanceOf.emplace_back(0, static_cast<float>(rest));

    cJSON_ArrayForEach(entry, templates) {
        auto found = std::find_if(chanceOf.begin(), chanceOf.end(),
                                  [id = number(entry, "id", -1)](auto& chance) { return chance.first == id; });
        // A template without a chance, or with less than one percent, is left out of both lists,
        // which keeps them parallel by index.
        if (found == chanceOf.end() || found->second < 1) continue;
        BubbleConfigData bubble;
        const cJSON* component;
        cJSON_ArrayForEach(component, member(entry, "b")) addComponent(bubble, component, true);
        boss.throwTemplates.push_back(std::move(bubble));
        // Fractions are cut off, 12.5 to 12, so the chances may add up to less than 100.
        boss.throwChances.push_back(static_cast<int>(found->second));
    }

    // A set, so that routes with the same first point put only one skull there.
    std::set<std::pair<int, int>> starts;
    cJSON_ArrayForEach(entry, routes) {
        std::vector<engine::Vec2> route;
        const cJSON* point;
        cJSON_ArrayForEach(point, entry)
            route.push_back({static_cast<float>(numberAt(point, 0, -1)), static_cast<float>(numberAt(point, 1, -1))});
        if (route.empty()) {
            draft_.fault("a route without points");
            continue;
        }
        starts.emplace(numberAt(cJSON_GetArrayItem(entry, 0), 0, -1), numberAt(cJSON_GetArrayItem(entry, 0), 1, -1));
        boss.routes.push_back(std::move(route));
    }
    for (auto [column, row] : starts) {
        BubbleConfigData skull;
        skull.column = column;
        skull.row = row;
        skull.kind = BubbleTypes::Skull;
        draft_.level.bubbleCoinfigDatas.push_back(skull);
    }
    return true;
}

}  // namespace

// The document stays alive here until read() returns, because JsonLevel holds only a plain pointer
// into it.
bool parseJsonLevel(LevelDraft& draft, std::string_view text) {
    auto document = json::parse(text);
    if (!document) return draft.isDamaged("not a JSON object");
    return JsonLevel(draft, document.get()).read();
}

int LevelXmlSyntax::getColorByAtomicProfile(int code) {
    constexpr int Colours[] = {BubbleColors::None,   BubbleColors::Red,   BubbleColors::Blue,
                               BubbleColors::Yellow, BubbleColors::Green, BubbleColors::Purple};
    // The range test keeps the index inside the table; 0 and unknown codes both give None, and
    // addColours() tells them apart by the code.
    return code >= 1 && code <= 5 ? Colours[code] : BubbleColors::None;
}
