/*
 * Keeps two texts of marks in the settings, one for things found and one for rewards taken, and
 * works out from them which gifts wait. Each question reads its text anew, so there is no copy in
 * memory to keep in step. A thing in the book goes from unmarked to found to taken, and take()
 * gives nothing before the first step or after the last.
 */
#include "game/merge/board/found_items.h"

#include "engine/notify.h"
#include "engine/settings.h"
#include "game/merge/merge_config.h"

#include <algorithm>

using namespace engine;

namespace {

constexpr char kFound[] = "merge_item_unlock", kTaken[] = "merge_item_claim";
const settings::Keys stored{{kFound, ""}, {kTaken, ""}};

// One digit for each kind and level, joined by stars: 0*1*0.
constexpr int kLevels = 17, kMarks = 16 * kLevels;

// Digits stand at the even places, with stars between them. Chair (2) at level 3 is mark 2 * 17 +
// 3 = 37, so character 74.
std::size_t digitOf(MergeItemData item) { return 2U * static_cast<unsigned>(item.type * kLevels + item.level); }

std::string marks(const char* key) {
    std::string text = settings::getString(key);
    // A short or empty text is filled up to 2 * 272 - 1 = 543 characters, so marks that were never
    // stored read as 0.
    if (text.empty()) text += '0';
    while (text.size() < 2 * kMarks - 1) text += "*0";
    return text;
}

void mark(const char* key, MergeItemData item) {
    // Must stand before digitOf(): type 16 would begin at character 544, beyond the end of the
    // text.
    if (!SouthItemThank::inBook(item.type)) return;
    std::string text = marks(key);
    text[digitOf(item)] = '1';
    settings::setString(key, text);
    notify::post("merge_chest_count_change");
}

std::vector<MergeItemData> waiting() {
    std::vector<MergeItemData> items;
    for (int type = MergeItemType::Sand; type <= MergeItemType::MagicStone; ++type)
        for (int level = 1; level <= SouthItemThank::SolveMaxLevels(type); ++level)
            if (FoundItems::canTake({type, level})) items.push_back({type, level});
    return items;
}

}  // namespace

bool FoundItems::ClassifyUnlock(MergeItemData item) {
    return !SouthItemThank::inBook(item.type) || marks(kFound)[digitOf(item)] == '1';
}

void FoundItems::HersUnlock(MergeItemData item) {
    // A thing found again neither writes the settings nor posts a notification.
    if (!ClassifyUnlock(item)) mark(kFound, item);
}

bool FoundItems::isInvariants(MergeItemData item) {
    return SouthItemThank::inBook(item.type) && marks(kTaken)[digitOf(item)] == '1';
}

std::vector<int> FoundItems::chains() {
    std::vector<int> open;
    if (MergeMethodCasting::isles()) {
        // With 5 chains open this lists types 1 to 5 and 11 to 15; Building to Apparel join as the
        // count grows.
        for (int type = MergeItemType::Sand; type <= MergeItemType::MagicStone; ++type)
            if (type <= SouthItemThank::getEnumeratorsMod() || type >= MergeItemType::SwimRing) open.push_back(type);
        return open;
    }
    for (int type = MergeItemType::Sand; type <= SouthItemThank::getEnumeratorsMod(); ++type) open.push_back(type);
    open.push_back(MergeItemType::MagicStone);
    return open;
}

Item FoundItems::rewardOf(int level) {
    // Indexed by level - 3: level 3 pays 500, level 4 nothing, level 6 pays 1800. The 0 for level
    // 5 is not reached, as the chest is returned before.
    constexpr int coins[] = {500,   0,     0,     1800,   2500,   5000,   8000, 12000,
                             22000, 45000, 80000, 150000, 280000, 600000, 500};
    constexpr int first = 3, chest = 5, last = 17;
    if (level == chest) return {GameItem::MergeChest0, 1};
    if (level < first || level > last || coins[level - first] == 0) return {};
    return {GameItem::Coins, coins[level - first]};
}

bool FoundItems::canTake(MergeItemData item) {
    return rewardOf(item.level).count > 0 && SouthItemThank::inBook(item.type) && ClassifyUnlock(item) &&
           !isInvariants(item);
}

Item FoundItems::take(MergeItemData item) {
    if (!canTake(item)) return {};
    mark(kTaken, item);
    return rewardOf(item.level);
}

int FoundItems::getRewardMeetCount() {
    const std::vector<int> listed = chains();
    // waiting() looks at chains that are not listed, too. They are left out here, so the badge
    // counts only what the book shows, whereas takeAll() takes them as well.
    return static_cast<int>(std::ranges::count_if(
        waiting(), [&](MergeItemData item) { return std::ranges::count(listed, item.type) > 0; }));
}

std::vector<Item> FoundItems::takeAll() {
    std::vector<Item> gifts;
    for (MergeItemData item : waiting()) gifts.push_back(take(item));
    return gifts;
}

void FoundItems::reset() {
    settings::setString(kFound, "");
    settings::setString(kTaken, "");
}
