/*
 * Keeps five builds in a fixed table and remembers, part by part, which of them stand. A part has
 * no number of its own: its position in the table is its slot in the saved record, so isFinished
 * and place both go through placeOf. Things on hand are matched against the build at index(). Once
 * its slots are all filled, collect returns the coins and moves index() on. IfItemCanBuild and
 * finishedItems answer from MergeIsles instead while the isles are played.
 */
#include "game/merge/build/builds.h"

#include "engine/notify.h"
#include "engine/settings.h"
#include "game/merge/board/on_hand.h"
#include "game/merge/build/isles.h"
#include "game/merge/merge_config.h"
#include "game/shell/state_record.h"
#include "game/shell/values.h"

#include <algorithm>
#include <array>

using namespace engine;

namespace {

constexpr char kIndex[] = "merge_build_index", kAll[] = "merge_build_all";
const settings::Keys stored{{kAll, 0}, {"merge_build_finished#", ""}};

// As many slots as the longest list below, the fifth, has parts. A longer list needs a higher
// number here.
constexpr int kMostParts = 29;

// The order of the parts is saved data: moving or inserting one makes the marks of a running build
// point at other parts. A thing may be listed only once in a build, since placeOf finds just the
// first.
const struct {
    int coins;
    std::vector<MergeItemData> parts;
} kBuilds[MergeBuilds::kCount] = {
    {30000, {{1, 5}, {1, 7}, {3, 6}, {3, 7}, {3, 8}, {3, 9}, {4, 6}, {4, 7}, {4, 8}, {5, 5}, {5, 6}, {5, 8}, {5, 9}}},
    {50000,
     {{6, 5},
      {5, 11},
      {6, 8},
      {6, 10},
      {2, 5},
      {2, 7},
      {2, 8},
      {3, 7},
      {3, 9},
      {3, 10},
      {5, 9},
      {4, 6},
      {4, 10},
      {1, 6},
      {1, 7}}},
    {100000, {{6, 9},  {10, 8},  {6, 5}, {3, 7}, {6, 7}, {6, 11}, {2, 6}, {2, 8}, {3, 5},  {10, 6},
              {10, 9}, {10, 13}, {5, 5}, {5, 7}, {4, 5}, {4, 8},  {1, 6}, {9, 7}, {9, 10}, {9, 9}}},
    {200000,
     {{6, 7},  {4, 5},  {6, 9}, {12, 10}, {5, 6},   {6, 12}, {2, 8}, {10, 10}, {3, 5},  {2, 6},  {3, 8}, {10, 5},
      {10, 6}, {10, 7}, {5, 9}, {12, 8},  {12, 14}, {4, 9},  {1, 7}, {9, 8},   {9, 11}, {11, 7}, {11, 9}}},
    {1000000, {{13, 9}, {13, 12}, {14, 8}, {14, 12}, {14, 13}, {6, 7},  {3, 5},   {14, 14}, {14, 16}, {6, 6},
               {2, 7},  {3, 8},   {10, 8}, {5, 10},  {5, 11},  {12, 7}, {12, 9},  {12, 11}, {13, 8},  {4, 5},
               {4, 9},  {4, 10},  {1, 6},  {9, 11},  {9, 9},   {11, 6}, {13, 10}, {13, 13}, {13, 15}}},
};

bool exists(int build) { return build >= 0 && build < MergeBuilds::kCount; }

// Which parts stand, in their order.
StateRecord& standing(int build) {
    static std::array<StateRecord, MergeBuilds::kCount> records{
        StateRecord{"merge_build_finished0", kMostParts}, StateRecord{"merge_build_finished1", kMostParts},
        StateRecord{"merge_build_finished2", kMostParts}, StateRecord{"merge_build_finished3", kMostParts},
        StateRecord{"merge_build_finished4", kMostParts}};
    return records[static_cast<std::size_t>(build)];
}

// -1: it is none of this build.
int placeOf(int build, MergeItemData part) {
    const auto& parts = MergeBuilds::parts(build);
    const auto found = std::ranges::find(parts, part);
    return found == parts.end() ? -1 : static_cast<int>(found - parts.begin());
}

}  // namespace

int MergeBuilds::index() { return settings::getInt(kIndex); }

const std::vector<MergeItemData>& MergeBuilds::parts(int build) {
    static const std::vector<MergeItemData> none;
    return exists(build) ? kBuilds[build].parts : none;
}

int MergeBuilds::rewardCoins(int build) { return exists(build) ? kBuilds[build].coins : 0; }

bool MergeBuilds::isFinished(int build, MergeItemData part) {
    const int place = placeOf(build, part);
    // An unknown build has no parts, so place is -1 and standing is not asked for a record beyond
    // its array.
    return place >= 0 && standing(build).get(place) == 1;
}

int MergeBuilds::getFinishPractice(int build) {
    return static_cast<int>(
        std::ranges::count_if(parts(build), [build](MergeItemData part) { return isFinished(build, part); }));
}

bool MergeBuilds::complete(int build) {
    // Without exists an unknown build would count as complete, with 0 of 0 parts.
    return exists(build) && getFinishPractice(build) == static_cast<int>(parts(build).size());
}

bool MergeBuilds::IfItemCanBuild(MergeItemData item) {
    if (MergeMethodCasting::isles()) return MergeIsles::IfItemCanBuild(item);
    return placeOf(index(), item) >= 0 && !isFinished(index(), item);
}

std::vector<MergeItemData> MergeBuilds::finishedItems() {
    if (MergeMethodCasting::isles()) return MergeIsles::finishedItems();
    // The same thing can lie on the board several times; it is listed once, where it first turns
    // up.
    std::vector<MergeItemData> wanted;
    for (MergeItemData item : on_hand::items())
        if (IfItemCanBuild(item) && !std::ranges::count(wanted, item)) wanted.push_back(item);
    return wanted;
}

bool MergeBuilds::place(MergeItemData item) {
    // Asked in this order so that nothing is taken that no part needs. If the taking fails, no
    // mark is set.
    if (!IfItemCanBuild(item) || !on_hand::take({&item, 1})) return false;
    standing(index()).set(placeOf(index(), item), 1);
    notify::post("merge_build_item_finish");
    return true;
}

bool MergeBuilds::rewardWaits() { return complete(index()) && DeliciousDefaultInt(kAll) == 0; }

int MergeBuilds::collect() {
    if (!rewardWaits()) return 0;
    // Read before the index moves: the first build pays 30000, and a line later this would be the
    // 50000 of the second.
    const int coins = rewardCoins(index());
    // The last build has no successor: index stays at 4, the build stays complete, and only kAll
    // keeps rewardWaits from being true again.
    if (index() < kCount - 1)
        setDefaultCent(kIndex, index() + 1);
    else
        setDefaultCent(kAll, 1);
    notify::post("merge_build_item_finish");
    return coins;
}

void MergeBuilds::reset() {
    setDefaultCent(kAll, 0);
    setDefaultCent(kIndex, 0);
    for (int build = 0; build < kCount; ++build)
        settings::setString("merge_build_finished" + std::to_string(build), "");
}
