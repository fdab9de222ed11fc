/*
 * Holds the saved numbers of the merge game: one StateRecord with a slot for each EMergeConfig
 * value, and beside it a text list of waiting items. Which notice goes out depends on the way a
 * slot is written: set() speaks for the video counts, change() for BossDropCount and PlaneCount,
 * rubyPackageChange() for rubies. DailyVideos works on two slots, a day and a count, through get()
 * and set().
 */
#include "game/merge/merge_config.h"

#include "engine/notify.h"
#include "engine/settings.h"
#include "game/shell/number_list.h"
#include "game/shell/values.h"

using namespace engine;

namespace {

constexpr char kWaiting[] = "merge_add_items";  // type*level*type*level
constexpr char kSet[] = "merge_set", kNextSet[] = "merge_next_set";
const settings::Keys stored{{kWaiting, ""}, {"merge_config", ""}, {kSet, 0}, {kNextSet, 0}};

}  // namespace

StateRecord& MergeMethodCasting::record() {
    static StateRecord record("merge_config", static_cast<int>(EMergeConfig::Count));
    return record;
}

void MergeMethodCasting::set(EMergeConfig slot, int value) {
    // An unchanged value is not written and posts nothing.
    if (get(slot) == value) return;
    record().set(static_cast<int>(slot), value);
    if (slot == EMergeConfig::ItemVideoCount) notify::post("daily_merge_reward_item_times_change");
    if (slot != EMergeConfig::ChestVideoCount) return;
    notify::post("daily_merge_reward_chest_times_change");
    notify::post("merge_chest_changed");
}

void MergeMethodCasting::change(EMergeConfig slot, int n) {
    record().change(static_cast<int>(slot), n);
    if (slot == EMergeConfig::BossDropCount) notify::post("merge_miss_boss_drop_count_change");
    if (slot == EMergeConfig::PlaneCount) notify::post("merge_plane_count_change");
}

int MergeMethodCasting::season() { return settings::getInt(kSet) == 1; }
void MergeMethodCasting::beginSet() { setDefaultCent(kSet, settings::getInt(kNextSet)); }

void MergeMethodCasting::reset() {
    // Read before the slots are cleared, since it decides what BossVip is set to afterwards.
    const bool unusedPass = get(EMergeConfig::BossVip) > 0 && get(EMergeConfig::BossVipClaimed) == 0;
    constexpr int rubies = static_cast<int>(EMergeConfig::RubyCount),
                  chests = static_cast<int>(EMergeConfig::PendingChests),
                  end = static_cast<int>(EMergeConfig::ResetCount);
    // The three fills clear the slots before ResetCount, but spare RubyCount and the three that
    // begin at PendingChests. Were RubyCount 5 and PendingChests 10, they would cover 0 to 4, 6 to
    // 9, and 13 up to ResetCount. This relies on the enum keeping that order.
    record().fill(0, rubies, 0);
    record().fill(rubies + 1, chests - rubies - 1, 0);
    record().fill(chests + 3, end - chests - 3, 0);
    set(EMergeConfig::BossVip, unusedPass);  // it has paid nothing yet
    change(EMergeConfig::ResetCount, 1);
}

void MergeMethodCasting::rubyPackageChange(int n) {
    record().add(static_cast<int>(EMergeConfig::RubyCount), n);
    notify::post("ruby_count_change");
}

bool MergeMethodCasting::payRubies(int price) {
    if (RiverCount() < price) return false;
    rubyPackageChange(-price);
    return true;
}

std::vector<MergeItemData> MergeMethodCasting::plateAddItems() {
    std::vector<MergeItemData> items;
    const std::vector<int> numbers = numbersIn(settings::getString(kWaiting));
    // Numbers go in pairs: 3*1*5*2 gives type 3, level 1 and type 5, level 2. A last number
    // without a partner is dropped.
    for (std::size_t i = 0; i + 1 < numbers.size(); i += 2) items.push_back({numbers[i], numbers[i + 1]});
    return items;
}

void MergeMethodCasting::plateAddItems(std::vector<MergeItemData> waiting) {
    std::string text;
    for (MergeItemData item : waiting) append(text, {item.type, item.level});
    settings::setString(kWaiting, text);
}

void MergeMethodCasting::plateComputerItemsAdd(int type, int level) {
    std::vector<MergeItemData> items = plateAddItems();
    items.push_back({type, level});
    plateAddItems(std::move(items));
}

// Reading can write: on a new day it stores that day and sets the count to 0.
int DailyVideos::watched() const {
    if (MergeMethodCasting::get(day) == getUnboxingDay()) return MergeMethodCasting::get(count);
    MergeMethodCasting::set(day, getUnboxingDay());
    MergeMethodCasting::set(count, 0);
    return 0;
}

// watched() runs before the count is set, so the first video of a new day makes 1 and not the old
// count plus one.
void DailyVideos::add() const { MergeMethodCasting::set(count, watched() + 1); }
