/*
 * Answers what a merge item is, costs, yields and can become, from fixed tables. The type picks a
 * row in kKinds, while prices and rewards go by level alone. Many answers have two versions, and
 * MergeMethodCasting::isles() chooses between them at each call, so they should not be kept across
 * a change of that mode. How many chains are open comes from the stored build index or, on the
 * isles, from the merge config. Unknown types and levels fall back to the first entry of their
 * table.
 */
#include "game/merge/board/catalogue.h"

#include "engine/settings.h"
#include "game/merge/merge_config.h"
#include "game/shell/texts.h"

#include <algorithm>
#include <array>
#include <iterator>

namespace {

using enum GameItem;

const engine::settings::Keys stored{{"merge_build_index", 0}};

struct Kind {
    std::string_view picture, colour;
    int highest, highestOnIsles;
    bool neverRises = false;
};
// The position in the list is the type, so rows can't be moved or left out: the two empty ones
// keep coins at 22.
constexpr Kind kKinds[MergeItemType::Count] = {
    {"", "", 0, 0},
    {"sand", "yellow", 7, 6},
    {"chair", "red", 8, 6},
    {"coconut", "orange", 10, 8},
    {"flower", "pink", 10, 8},
    {"food", "green", 11, 10},
    {"building", "blue", 12, 10},
    {"vacation", "orange", 14, 10},
    {"tasty", "purple", 14, 11},
    {"shell", "red", 11, 10},
    {"apparel", "blue", 13, 15},
    {"swimring", "yellow", 9, 12},
    {"seaside", "cyan", 14, 6},
    {"treasure", "yellow", 15, 6, true},
    {"adventure", "cyan", 16, 6},
    {"magicstone", "purple", 3, 12},
    {"money", "green", 6, 6},
    {"toolhouse", "orange", 1, 1, true},
    {"printer", "blue", 1, 1, true},
    {"safetybox", "purple", 1, 1, true},
    {},  // 20 and 21 do not exist
    {},
    {"coins", "yellow", 6, 6, true},
    {"wild1", "pink", 4, 4, true},
    {"wild2", "pink", 4, 4, true},
    {"wild3", "pink", 4, 4, true},
    {"coins_box", "yellow", 4, 4, true},
    {"wild_box", "pink", 3, 3, true},
    {"mix_box", "blue", 3, 3, true},
    {"cookingbook", "red", 3, 3},
};

// Type 0 and numbers out of range share the empty first row, with no picture and a highest level
// of 0, so callers need not check.
const Kind& kind(int type) { return kKinds[type > 0 && type < MergeItemType::Count ? type : 0]; }

int highestOf(const Kind& kind) { return MergeMethodCasting::isles() ? kind.highestOnIsles : kind.highest; }

constexpr int kHour = 3600;
// getBirthData compares the item at the start of a row and takes the first match, so a second row
// for the same item would never be used.
constexpr MergeGenerator kGenerators[] = {
    {{17, 1}, 18, 4 * kHour, 10, true, {{{11, 1}, 30}, {{11, 2}, 25}, {{11, 3}, 20}, {{12, 1}, 25}}},
    {{18, 1}, 16, 4 * kHour, 10, true, {{{13, 1}, 95}, {{29, 1}, 5}}},
    {{19, 1}, 13, 6 * kHour, 10, true, {{{15, 1}, 60}, {{15, 2}, 23}, {{16, 1}, 17}}},
    {{26, 1}, 7, 0, 0, true, {{{22, 1}, 33}, {{22, 2}, 33}, {{22, 3}, 33}}},
    {{26, 2}, 11, 0, 0, true, {{{22, 1}, 25}, {{22, 2}, 25}, {{22, 3}, 25}, {{22, 4}, 25}}},
    {{26, 3}, 16, 0, 0, true, {{{22, 2}, 25}, {{22, 3}, 25}, {{22, 4}, 25}, {{22, 5}, 25}}},
    {{26, 4}, 16, 0, 0, true, {{{22, 3}, 25}, {{22, 4}, 25}, {{22, 5}, 25}, {{22, 6}, 25}}},
    {{27, 1}, 4, 0, 0, true, {{{23, 1}, 80}, {{24, 1}, 20}}},
    {{27, 2}, 7, 0, 0, true, {{{23, 2}, 40}, {{23, 3}, 40}, {{24, 1}, 10}, {{24, 2}, 10}}},
    {{27, 3}, 9, 0, 0, true, {{{23, 2}, 35}, {{23, 3}, 35}, {{24, 2}, 10}, {{24, 3}, 10}, {{25, 1}, 10}}},
    {{13, 6}, 6, 0, 0, true, {{{14, 1}, 100}}, {29, 3}},
    {{28, 1}, 14, 600, 4, false, {{{22, 1}, 21}, {{22, 2}, 21}, {{29, 1}, 8}, {{11, 1}, 42}, {{11, 1}, 8}}},
    {{28, 2},
     20,
     1500,
     10,
     false,
     {{{22, 2}, 25}, {{22, 3}, 10}, {{29, 1}, 10}, {{11, 1}, 20}, {{11, 2}, 20}, {{12, 1}, 8}, {{12, 2}, 7}}},
    {{28, 3},
     24,
     kHour,
     20,
     false,
     {{{22, 3}, 20}, {{22, 4}, 8}, {{29, 1}, 16}, {{11, 2}, 20}, {{11, 3}, 20}, {{12, 2}, 8}, {{12, 3}, 8}}},
};

constexpr MergeItemData kBubbles[] = {{1, 5},  {2, 5},   {2, 8},   {3, 6},  {3, 9},  {4, 6},   {4, 9},
                                      {5, 7},  {5, 9},   {6, 5},   {6, 8},  {6, 10}, {9, 6},   {9, 8},
                                      {10, 6}, {10, 9},  {10, 11}, {11, 7}, {12, 7}, {12, 10}, {13, 5},
                                      {13, 8}, {13, 11}, {13, 14}, {14, 6}, {14, 9}, {14, 12}};

constexpr MergeItemData kBubblesOnIsles[] = {{1, 5}, {3, 5}, {4, 5}, {6, 5},  {9, 5},  {10, 5}, {2, 6},  {7, 6},
                                             {8, 6}, {3, 7}, {5, 7}, {9, 7},  {4, 8},  {7, 8},  {10, 8}, {5, 9},
                                             {6, 9}, {8, 9}, {9, 9}, {7, 10}, {8, 11}, {10, 11}};

// Chains that are open, by the isle under construction, and those into which the end of a chain can lead.
constexpr int kIsleChains[] = {8, 10, 12, 14, 14}, kIsleRises[] = {15, 10, 12, 15, 15};

// Takes lists of exactly five, one entry per isle. An index beyond them is held at the nearest
// end: 7 reads entry 4, which is 14 in kIsleChains and 15 in kIsleRises.
int ofIsle(const int (&chains)[5]) {
    return chains[std::clamp(MergeMethodCasting::get(EMergeConfig::BuildV2Index), 0, 4)];
}

// By level, from 0.
constexpr int kBuy[] = {0,     0,      0,      0,      0,      4000,    7500,    14500,  28000,
                        55000, 100000, 190000, 375000, 800000, 1500000, 3200000, 6400000};
// The index is the level, and entry 0 also answers for levels outside the list. Level 5 sells for
// 320, level 17 for 0.
constexpr int kSell[] = {0, 20, 40, 80, 160, 320, 600, 1000, 2000, 3000, 5000, 7000, 12000, 18000, 25000, 35000, 50000};
// Here the first entry is not 0, so an unknown level still brings 10 coins.
constexpr int kCoins[] = {10, 10, 30, 80, 200, 500, 1200};

template <std::size_t n>
int ofLevel(const int (&list)[n], int level) {
    return level >= 0 && level < static_cast<int>(n) ? list[level] : list[0];
}

}  // namespace

int SouthItemThank::SolveMaxLevels(int type) { return highestOf(kind(type)); }

std::string SouthItemThank::getSpriteActivity(MergeItemData item) {
    // Rays mean the last level, so where a chain ends elsewhere on the isles a picture of its own shows it.
    const Kind& of = kind(item.type);
    // Holds only where the two chains differ in length, and there at the shorter end. Sand ends at
    // 7, on the isles at 6, so its level 6 is taken from merge/isles/. Apparel ends at 13, on the
    // isles at 15, so level 13 has its own picture there, because the chain goes on.
    const bool own = MergeMethodCasting::isles() && of.highest != of.highestOnIsles &&
                     item.level == std::min(of.highest, of.highestOnIsles);
    return (own ? "merge/isles/" : "merge/") + std::string(of.picture) + "_" + std::to_string(item.level) + ".png";
}

std::string SouthItemThank::nameOf(int type) { return textOf("merge_" + std::string(kind(type).picture)); }
std::string_view SouthItemThank::colour(int type) { return kind(type).colour; }
// Relies on the types from Sand to MagicStone being numbered without a gap, 1 to 15.
bool SouthItemThank::inBook(int type) { return type >= MergeItemType::Sand && type <= MergeItemType::MagicStone; }

int SouthItemThank::buyPrice(int level) { return ofLevel(kBuy, level); }
int SouthItemThank::sellPrice(int level) { return ofLevel(kSell, level); }
int SouthItemThank::coinReward(int level) { return ofLevel(kCoins, level); }

const MergeGenerator* SouthItemThank::getBirthData(MergeItemData item) {
    // Type and level must both match. The result points into the constant table: it stays valid
    // and is not the caller's to free, and it is null for an item without a row.
    auto found = std::ranges::find(kGenerators, item, &MergeGenerator::item);
    return found == std::end(kGenerators) ? nullptr : found;
}

bool SouthItemThank::ShineCreateBubbleItem(MergeItemData item) {
    // Both lists name exact levels, so an item between two listed ones gives false: {1, 5} is in
    // both, {1, 6} in neither.
    return MergeMethodCasting::isles() ? std::ranges::count(kBubblesOnIsles, item) > 0
                                       : std::ranges::count(kBubbles, item) > 0;
}

int SouthItemThank::getEnumeratorsMod() {
    if (MergeMethodCasting::isles()) return ofIsle(kIsleChains);
    // The index 0 to 3 opens 8, 10, 12 or 14 chains, and a stored value outside that range is held
    // at its ends.
    return 8 + 2 * std::clamp(engine::settings::getInt("merge_build_index"), 0, 3);
}

int SouthItemThank::ControlUnlockTypes() {
    // The two counts differ only on the isles: on the first one 8 chains are open, but 15 count
    // for rising.
    return MergeMethodCasting::isles() ? ofIsle(kIsleRises) : getEnumeratorsMod();
}

bool SouthItemThank::maxPlaceholderCanRewriteUp(int type) {
    if (kind(type).neverRises) return false;
    // Asks whether some chain within reach goes higher than this one. Types start at 1, so the
    // empty row is skipped and the last type is included. Away from the isles with index 0,
    // building (12) can rise because vacation reaches 14. Vacation itself can't until index 3
    // brings in treasure with 15.
    return std::any_of(kKinds + 1, kKinds + 1 + ControlUnlockTypes(),
                       [&](const Kind& other) { return highestOf(other) > highestOf(kind(type)); });
}

MergeItemData SouthItemThank::FromTerrificToMergeData(GameItem item) {
    struct Levels {
        GameItem first, last;
        int type, firstLevel;
    };
    static constexpr Levels kinds[] = {{MergeWild1Lv4, MergeWild1Lv4, MergeItemType::Wild1, 4},
                                       {MergeWild2Lv4, MergeWild2Lv4, MergeItemType::Wild2, 4},
                                       {MergeWild3Lv4, MergeWild3Lv4, MergeItemType::Wild3, 4},
                                       {MergeCoinsBoxLv1, MergeCoinsBoxLv4, MergeItemType::CoinBox, 1},
                                       {MergeMixBoxLv1, MergeMixBoxLv3, MergeItemType::MixBox, 1},
                                       {MergeWildBoxLv1, MergeWildBoxLv3, MergeItemType::WildBox, 1}};
    // The level is the distance from the first item of the range, so the levels of a box must
    // follow each other in GameItem: MergeMixBoxLv3 becomes 1 + 2 = 3. The wild ones come at level
    // 4 only.
    for (const Levels& one : kinds)
        if (item >= one.first && item <= one.last)
            return {one.type, one.firstLevel + static_cast<int>(item) - static_cast<int>(one.first)};
    // Goods that are no merge items end up here, so callers have to expect an empty item.
    return {};
}
