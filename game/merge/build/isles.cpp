/*
 * Holds the plan of five isles and decides what can be built, what it costs and what it brings.
 * Which places stand is one saved string of digits, read through a cache; the isle under
 * construction, rewards, pearls and plane times are slots of MergeMethodCasting.
 * readReadyItemPassport is the centre: the questions about items and build itself all start from
 * the places it calls open. A finished isle lets collect pay and move on, while its upgrades can
 * still be built later, and each upgrade that stands sends out a plane which gather empties.
 */
#include "game/merge/build/isles.h"

#include "engine/notify.h"
#include "engine/settings.h"
#include "game/merge/board/merge_chests.h"
#include "game/merge/board/on_hand.h"
#include "game/merge/merge_config.h"
#include "game/shell/number_list.h"
#include "game/shell/values.h"

#include <algorithm>
#include <sstream>

using namespace engine;

namespace {

constexpr char kBuilt[] = "merge_build_finishedv2";  // 1*0*1#0*0: a digit for each place, a part for each isle
const settings::Keys stored{{kBuilt, ""}};

constexpr int kAtOnce = 4;

struct Isle {
    int coins;
    std::vector<IslePlace> places;
};

// The order within an isle carries meaning. A place's position is its digit in the saved string,
// so moving one moves the player's progress. Plain places come first and upgrades last:
// getFinishPractice, planeSlot and the list of rows count on that. An upgrade repeats the thing of
// the plain place it builds on, which is how base finds it.
const std::vector<Isle>& isles() {
    static const std::vector<Isle> all{
        {30000,
         {{{4, 3}},
          {{3, 4}},
          {{1, 4}},
          {{6, 2}},
          {{4, 4}},
          {{2, 6}},
          {{3, 8}},
          {{1, 6}},
          {{4, 8}},
          {{5, 9}},
          {{6, 10}},
          {{3, 4}, {{{11, 4}, 1}, {{12, 2}, 1}}},
          {{6, 2}, {{{14, 3}, 1}, {{12, 5}, 1}}},
          {{1, 6}, {{{13, 4}, 1}, {{12, 4}, 1}}},
          {{4, 8}, {{{13, 3}, 1}, {{12, 3}, 1}}},
          {{1, 4}, {{{11, 3}, 1}, {{12, 1}, 1}}}}},
        {100000,
         {{{1, 5}},
          {{2, 3}},
          {{3, 5}},
          {{4, 3}},
          {{5, 2}},
          {{5, 8}},
          {{6, 3}},
          {{6, 7}},
          {{7, 4}},
          {{7, 6}},
          {{7, 10}},
          {{8, 3}},
          {{8, 6}},
          {{8, 9}},
          {{11, 10}},
          {{3, 5}, {{{14, 2}, 1}, {{12, 3}, 1}}},
          {{5, 8}, {{{14, 3}, 1}, {{12, 3}, 1}}},
          {{6, 3}, {{{14, 3}, 2}, {{12, 4}, 2}}},
          {{7, 4}, {{{14, 4}, 1}, {{12, 5}, 2}}},
          {{7, 6}, {{{14, 5}, 1}, {{12, 6}, 1}}},
          {{7, 10}, {{{14, 6}, 1}, {{12, 5}, 1}}},
          {{8, 9}, {{{14, 6}, 2}, {{12, 6}, 1}}}}},
        {500000,
         {{{6, 2}},
          {{4, 4}},
          {{3, 5}},
          {{4, 2}},
          {{15, 5}},
          {{7, 3}},
          {{8, 2}},
          {{2, 6}},
          {{1, 6}},
          {{5, 6}},
          {{9, 7}},
          {{7, 9}},
          {{11, 7}},
          {{9, 10}},
          {{8, 9}},
          {{15, 11}},
          {{15, 8}},
          {{11, 12}},
          {{1, 6}, {{{16, 3}, 1}, {{14, 3}, 1}}},
          {{15, 8}, {{{12, 6}, 1}, {{14, 6}, 2}}},
          {{4, 4}, {{{12, 5}, 1}, {{14, 5}, 2}}},
          {{7, 9}, {{{12, 5}, 2}, {{14, 4}, 1}}},
          {{3, 5}, {{{16, 4}, 1}, {{14, 4}, 1}}},
          {{15, 11}, {{{16, 6}, 2}, {{14, 5}, 2}}},
          {{6, 2}, {{{16, 4}, 2}, {{14, 6}, 2}}}}},
        {1000000,
         {{{8, 5}},
          {{9, 8}},
          {{9, 6}},
          {{6, 3}},
          {{1, 6}},
          {{5, 2}},
          {{7, 2}},
          {{8, 3}},
          {{4, 7}},
          {{3, 5}},
          {{7, 6}},
          {{9, 9}},
          {{6, 8}},
          {{8, 10}},
          {{7, 8}},
          {{7, 10}},
          {{15, 12}},
          {{11, 11}},
          {{4, 5}},
          {{5, 10}},
          {{2, 6}},
          {{7, 10}, {{{14, 6}, 1}, {{16, 6}, 2}}},
          {{7, 8}, {{{12, 4}, 1}, {{16, 6}, 1}}},
          {{9, 8}, {{{12, 5}, 2}, {{16, 6}, 2}}},
          {{7, 2}, {{{14, 6}, 1}, {{16, 4}, 2}}},
          {{7, 6}, {{{14, 5}, 2}, {{16, 5}, 2}}},
          {{8, 10}, {{{14, 5}, 1}, {{16, 4}, 2}}},
          {{6, 8}, {{{12, 4}, 2}, {{16, 5}, 2}}},
          {{4, 7}, {{{14, 5}, 1}, {{16, 5}, 2}}},
          {{4, 5}, {{{14, 5}, 1}, {{16, 6}, 1}}},
          {{15, 12}, {{{14, 2}, 2}, {{16, 6}, 2}}}}},
        {1500000, {{{8, 10}},  {{5, 10}},  {{7, 6}},   {{6, 9}},   {{4, 4}},   {{9, 9}},   {{4, 8}},
                   {{8, 9}},   {{10, 11}}, {{7, 9}},   {{10, 9}},  {{10, 12}}, {{10, 13}}, {{10, 10}},
                   {{10, 14}}, {{10, 15}}, {{15, 12}}, {{15, 10}}, {{15, 7}},  {{29, 3}}}},
    };
    return all;
}

bool exists(IsleSpot spot) {
    // The isle is checked before places is called, because places does not check its index.
    return spot.isle >= 0 && spot.isle < MergeIsles::kCount && spot.place >= 0 &&
           spot.place < static_cast<int>(MergeIsles::places(spot.isle).size());
}

using Marks = std::array<std::vector<int>, MergeIsles::kCount>;

Marks marksIn(const std::string& digits) {
    Marks marks;
    std::istringstream text(digits);
    for (std::size_t isle = 0; isle < marks.size(); ++isle) {
        std::string part;
        if (std::getline(text, part, '#')) marks[isle] = numbersIn(part);
        // A short or empty string is filled up with zeros, so there is a mark for every place and
        // the others can index without asking. Surplus digits are kept.
        marks[isle].resize(std::max(marks[isle].size(), isles()[isle].places.size()));
    }
    return marks;
}

// Asked for each thing on the board, and for each place.
const Marks& readMarks() {
    static std::string read;
    static Marks marks = marksIn(read);
    const std::string now = settings::getString(kBuilt);
    // The string is taken apart again only when it differs from the last one. So mark and reset
    // just have to save, and the next reader sees the new state.
    if (now != read) marks = marksIn(read = now);
    return marks;
}

void mark(IsleSpot spot) {
    // A copy, as the cache is const to its readers; it catches up from the saved string.
    Marks marks = readMarks();
    marks[static_cast<std::size_t>(spot.isle)][static_cast<std::size_t>(spot.place)] = 1;
    std::string text;
    for (const std::vector<int>& isle : marks) {
        if (!text.empty()) text += '#';
        for (std::size_t i = 0; i < isle.size(); ++i) text += std::string(i ? "*" : "") + (isle[i] == 1 ? '1' : '0');
    }
    settings::setString(kBuilt, text);
}

// Each isle has ten slots in a row, one for each upgrade. Isle 1 has 15 plain places, so its place
// 17 gets slot 10 + 17 - 15 = 12 after the first. Isle 3 uses all of its ten; one upgrade more
// would share a slot with the next isle.
EMergeConfig planeSlot(IsleSpot upgrade) {
    constexpr int planesOfIsle = 10;
    return static_cast<EMergeConfig>(static_cast<int>(EMergeConfig::PlaneCollectTimes) + planesOfIsle * upgrade.isle +
                                     upgrade.place - MergeIsles::things(upgrade.isle));
}

bool hasPlane(IsleSpot spot) { return exists(spot) && MergeIsles::place(spot).upgrades() && MergeIsles::stands(spot); }

}  // namespace

// A plain place is just type and level. The upgrade of {3, 4} for one {11, 4} and one {12, 2}
// becomes 3_4a11_4_1_12_2_1; the last letter tells whether a separator is due.
std::string IslePlace::name() const {
    std::string text = std::to_string(thing.type) + "_" + std::to_string(thing.level);
    if (!upgrades()) return text;
    text += 'a';
    for (const auto& [item, count] : needs) {
        if (text.back() != 'a') text += '_';
        text += std::to_string(item.type) + "_" + std::to_string(item.level) + "_" + std::to_string(count);
    }
    return text;
}

bool IslePlace::ready() const {
    return std::ranges::all_of(needs, [](const Need& need) { return on_hand::count(need.item) >= need.count; });
}

// Clamped, because places and rewardCoins use it as an index without a check.
int MergeIsles::index() { return std::clamp(MergeMethodCasting::get(EMergeConfig::BuildV2Index), 0, kCount - 1); }

const std::vector<IslePlace>& MergeIsles::places(int isle) { return isles()[static_cast<std::size_t>(isle)].places; }

const IslePlace& MergeIsles::place(IsleSpot spot) { return places(spot.isle)[static_cast<std::size_t>(spot.place)]; }

IsleSpot MergeIsles::base(IsleSpot upgrade) {
    const auto& all = places(upgrade.isle);
    // The first match is the plain place, since these come first: place 11 of isle 0 has the thing
    // {3, 4} and leads to place 1. A plain place finds itself.
    const auto thing = std::ranges::find(all, place(upgrade).thing, &IslePlace::thing);
    return {upgrade.isle, static_cast<int>(thing - all.begin())};
}

int MergeIsles::things(int isle) {
    return static_cast<int>(std::ranges::count_if(places(isle), [](const auto& place) { return !place.upgrades(); }));
}

int MergeIsles::rewardCoins(int isle) { return isles()[static_cast<std::size_t>(isle)].coins; }

bool MergeIsles::stands(IsleSpot spot) {
    return exists(spot) && readMarks()[static_cast<std::size_t>(spot.isle)][static_cast<std::size_t>(spot.place)] == 1;
}

int MergeIsles::getFinishPractice(int isle) {
    const std::vector<int>& marks = readMarks()[static_cast<std::size_t>(isle)];
    // Only the digits of the plain places, so an isle is finished without any of its upgrades.
    return static_cast<int>(std::count(marks.begin(), marks.begin() + things(isle), 1));
}

// What can be built now. Upgrades are open on all isles so far once their base stands. Plain
// places are open only on the current isle, and only the first four that are missing: if 0 and 2
// stand, these are 1, 3, 4 and 5. Places that stand are skipped before counting, so each one built
// lets the next in.
std::vector<IsleSpot> MergeIsles::readReadyItemPassport() {
    std::vector<IsleSpot> open;
    for (int isle = 0; isle <= index(); ++isle) {
        int next = 0;
        for (int i = 0; i < static_cast<int>(places(isle).size()); ++i) {
            const IsleSpot spot{isle, i};
            if (stands(spot)) continue;
            if (place(spot).upgrades() ? stands(base(spot)) : isle == index() && next++ < kAtOnce) open.push_back(spot);
        }
    }
    return open;
}

bool MergeIsles::IfItemCanBuild(MergeItemData item) {
    // Asks only whether an open place needs the item, not whether the player has enough.
    return std::ranges::any_of(readReadyItemPassport(), [item](IsleSpot spot) {
        return std::ranges::count(place(spot).needs, item, &IslePlace::Need::item) > 0;
    });
}

std::vector<MergeItemData> MergeIsles::finishedItems() {
    std::vector<MergeItemData> items;
    // A place that lacks one of its needs adds none of them. An item needed by several places is
    // listed once.
    for (IsleSpot spot : readReadyItemPassport())
        if (place(spot).ready())
            for (const auto& need : place(spot).needs)
                if (!std::ranges::count(items, need.item)) items.push_back(need.item);
    return items;
}

bool MergeIsles::build(IsleSpot spot) {
    // Looked up afresh, so a place that stands by now, or is not open yet, costs nothing.
    if (!std::ranges::count(readReadyItemPassport(), spot)) return false;
    std::vector<MergeItemData> cost;
    // Each piece gets its own entry: needs of two {14, 3} and two {12, 4} make four. They are
    // asked for in one call, and if that fails the place is not marked.
    for (const auto& [item, count] : place(spot).needs) cost.insert(cost.end(), static_cast<std::size_t>(count), item);
    if (!on_hand::take(cost)) return false;
    // Marked before the pearls and the notice, so that whoever listens finds the place standing.
    // The pearls go into the total that PearlRoad measures its steps by.
    mark(spot);
    MergeMethodCasting::change(EMergeConfig::BossDropCount, kPearls);
    notify::post("merge_build_item_finish");
    return true;
}

bool MergeIsles::rewardWaits() {
    // The second condition matters on the last isle, where index cannot move on: after its reward
    // the slot holds 5, which is more than 4, and it is not paid twice.
    return getFinishPractice(index()) == things(index()) &&
           MergeMethodCasting::get(EMergeConfig::BuildV2RewardsTaken) <= index();
}

Owed MergeIsles::collect() {
    if (!rewardWaits()) return {};
    // Kept, because index() changes below while the coins and the generators belong to the isle
    // just finished.
    const int isle = index();
    const Owed coins = owe(GameItem::Coins, rewardCoins(isle));
    MergeMethodCasting::set(EMergeConfig::BuildV2RewardsTaken, isle + 1);
    MergeMethodCasting::set(EMergeConfig::BuildV2Index, std::min(isle + 1, kCount - 1));
    if (bringsGenerators(isle)) ItemBlueIntegrity::changeModeling(1, 3);
    notify::post("merge_build_item_finish");
    return coins;
}

// The slot holds the moment when the rest ends. One never used is 0, long past, so the plane is
// ready at once. A place without a standing upgrade also gives 0, which is why gather asks
// hasPlane as well.
int MergeIsles::planeLeft(IsleSpot upgrade) {
    if (!hasPlane(upgrade)) return 0;
    const int left = saturatedSum(MergeMethodCasting::get(planeSlot(upgrade)), -1LL * getAllUneasy());
    // A rest longer than the full one cannot come from gather. It is cut to a full rest and saved,
    // so the wait stays bounded.
    if (left <= kRestSeconds) return std::max(0, left);
    MergeMethodCasting::set(planeSlot(upgrade), getAllUneasy() + kRestSeconds);  // the clock was set back
    return kRestSeconds;
}

int MergeIsles::harvest(IsleSpot upgrade) {
    // A slot still at 0 means that this plane was never emptied.
    return MergeMethodCasting::get(planeSlot(upgrade)) ? kHarvest : kFirstHarvest;
}

int MergeIsles::gather(IsleSpot upgrade) {
    if (!hasPlane(upgrade) || planeLeft(upgrade) > 0) return 0;
    // Read before the slot is written, or the first harvest would count as a later one.
    const int planes = harvest(upgrade);
    MergeMethodCasting::set(planeSlot(upgrade), getAllUneasy() + kRestSeconds);
    MergeMethodCasting::change(EMergeConfig::PlaneCount, planes);
    return planes;
}

// Clears the digits alone; the isle's index, the rewards and the plane times are kept elsewhere
// and stay as they are.
void MergeIsles::reset() { settings::setString(kBuilt, ""); }
