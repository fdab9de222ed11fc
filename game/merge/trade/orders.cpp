/*
 * Draws the orders of the merge board, keeps them as numbers in a settings text and settles their
 * delivery. Calls work on the stored list: getEnclosingDatas draws a new one when a period has
 * begun or the text gives no orders, then reads it back. MergeMethodCasting::isles() chooses
 * between two sets of keys, periods, text forms and ways to draw, so neither list overwrites the
 * other. How many orders there are follows from what the player has found, and that number also
 * bounds how hard the regular ones get.
 */
#include "game/merge/trade/orders.h"

#include "engine/chance.h"
#include "engine/settings.h"
#include "game/economy/coins.h"
#include "game/events/period.h"
#include "game/merge/board/found_items.h"
#include "game/merge/board/on_hand.h"
#include "game/merge/merge_config.h"
#include "game/merge/merge_season.h"
#include "game/shell/number_list.h"
#include "game/shell/values.h"

#include <algorithm>

using namespace engine;

namespace {

constexpr char kOrders[] = "merge_order_datas", kEnd[] = "merge_order_end";
const settings::Keys stored{{kOrders, ""}, {kEnd, 0}};
constexpr Period kPeriod{kEnd, MergeOrders::kPeriodSeconds};

constexpr char kIsleOrders[] = "merge_order_datas_pop", kIslesEnd[] = "merge_order_pop_end";
const settings::Keys storedForIsles{{kIsleOrders, ""}, {kIslesEnd, 0}};
constexpr Period kIslesPeriod{kIslesEnd, MergeOrders::kIslesPeriodSeconds};
constexpr int kIslesRefreshPrice = 6000;

const Period& period() { return MergeMethodCasting::isles() ? kIslesPeriod : kPeriod; }

using enum GameItem;

// What is paid, by the level of the first thing.
const struct {
    int level;
    std::vector<Item> rewards;
} kRewards[] = {
    {7, {{BlueBall, 5}, {Coins, 4000}, {Lightning, 2}, {ThreeBoosters, 2}, {Glowworm, 2}, {ExtraBubble, 2}}},
    {8,
     {{BlueBall, 8},
      {Coins, 6000},
      {Lightning, 4},
      {ThreeBoosters, 3},
      {Glowworm, 3},
      {ExtraBubble, 4},
      {ExtraFiveMoves, 1}}},
    {9, {{Coins, 12000}, {Lightning, 6}, {ThreeBoosters, 5}, {Glowworm, 5}, {ExtraBubble, 6}, {ExtraFiveMoves, 2}}},
    {10,
     {{Coins, 15000},
      {Lightning, 8},
      {ThreeBoosters, 7},
      {Glowworm, 7},
      {ExtraBubble, 9},
      {RainbowBall, 2},
      {ExtraFiveMoves, 3}}},
    {11,
     {{Coins, 26000},
      {Lightning, 12},
      {ThreeBoosters, 10},
      {Glowworm, 10},
      {ExtraBubble, 12},
      {RainbowBall, 3},
      {ExtraFiveMoves, 4}}},
    {12,
     {{Coins, 40000},
      {Lightning, 24},
      {ThreeBoosters, 20},
      {Glowworm, 20},
      {ExtraBubble, 24},
      {RainbowBall, 5},
      {ExtraFiveMoves, 8}}},
    {14,
     {{Coins, 60000},
      {Lightning, 30},
      {ThreeBoosters, 25},
      {Glowworm, 25},
      {ExtraBubble, 25},
      {RainbowBall, 7},
      {ExtraFiveMoves, 10}}},
};

// Gives 0 to below - 1, so below must be more than 0.
int draw(int below) { return chance::rand() % below; }

// A chain whose thing of this level the player has made; else one that goes so far.
int firstKind(int level) {
    // The search starts at a random chain and wraps round, so each chain is tried once and none is
    // favoured by its number. With 8 chains and first 6 it tries 7, 8, 1, 2 and so on.
    const int chains = SouthItemThank::getEnumeratorsMod(), first = draw(chains);
    auto search = [&](auto fits) {
        for (int i = 0; i < chains; ++i)
            if (const int kind = (first + i) % chains + 1; fits(kind)) return kind;
        return 0;
    };
    // Kinds count from 1, which leaves 0 free to mean that no chain fits.
    const int made = search([&](int kind) { return FoundItems::ClassifyUnlock({kind, level}); });
    return made ? made : search([&](int kind) { return SouthItemThank::SolveMaxLevels(kind) >= level; });
}

// With three orders the level is 7, with four 7 to 9, with five 7 to 12. With seven it is 7 to 11
// or 14: a 12 is drawn again and a 13 turns into 7, which makes 7 twice as likely as any other.
int levelFor(int orders) {
    if (orders == 3) return 7;
    if (orders < MergeOrders::kMost) return 7 + draw(orders == 4 ? 3 : 6);
    int level = 0;
    do level = 7 + draw(8);
    while (level == 12);
    return level == 13 ? 7 : level;
}

MergeOrderData regularOrder(int orders) {
    const int level = levelFor(orders);
    // The row found is used without a check, so kRewards needs one for each level that levelFor
    // can give.
    const auto& rewards = std::ranges::find(kRewards, level, [](const auto& row) { return row.level; })->rewards;
    MergeOrderData order;
    order.reward = rewards[static_cast<std::size_t>(draw(static_cast<int>(rewards.size())))];
    const int first = firstKind(level), second = 1 + draw(SouthItemThank::getEnumeratorsMod());
    // The second thing may be of the same chain as the first, but never the same thing: its level
    // is 1 to 5, that of the first at least 7.
    order.wants = {{first, level}, {second, 1 + draw(5)}};
    return order;
}

// It pays with magic things, which become a copy of what they are put on.
MergeOrderData wildOrder(int orders) {
    // Three orders allow only the first magic thing, four the first two, more all three. The sum
    // below needs their enumerators to follow one another.
    const int magic = orders == 3 ? 0 : draw(orders == 4 ? 2 : 3);
    // True for 80 to 99, so one order in five pays two.
    const bool two = draw(100) > 79;
    MergeOrderData order;
    order.reward = {static_cast<GameItem>(static_cast<int>(MergeWild1Lv4) + magic), two ? 2 : 1};
    const int first = MergeItemType::Vacation + draw(2), second = 1 + draw(8);
    // A better reward asks for a higher level: one of the first magic thing costs level 9, two of
    // the third cost 9 + 4 + 1 = 14.
    order.wants = {{first, 9 + 2 * magic + two}, {second, 1 + draw(5)}};
    return order;
}

// The length of levels is the number of things wanted: {8, 7, 6} asks for three. Rows are equally
// likely, so a row added here makes the others rarer.
const struct {
    Item reward;
    std::vector<int> levels;
} kIsleOrderKinds[] = {{{MergeCoinsBoxLv1, 1}, {4}},   {{MergeRubies, 6}, {4}},      {{MergeChest0, 3}, {5}},
                       {{MergeMixBoxLv1, 1}, {6}},     {{MergeChest0, 10}, {7, 6}},  {{MergeChest1, 1}, {7, 6}},
                       {{MergeChest1, 2}, {8, 7}},     {{MergeWild1Lv4, 1}, {7, 7}}, {{MergeWildBoxLv1, 1}, {7, 6, 5}},
                       {{MergeChest0, 20}, {8, 7, 6}}, {{MergeRubies, 10}, {5}},     {{MergeWild1Lv4, 2}, {8, 7, 6}}};

// Each thing is of another chain.
MergeOrderData isleOrder() {
    const auto& [reward, levels] = kIsleOrderKinds[static_cast<std::size_t>(draw(std::size(kIsleOrderKinds)))];
    MergeOrderData order{reward, {}};
    for (int level : levels) {
        int type = 0;
        // Draws until the chain goes as far as the level and is not wanted yet. The loop ends only
        // if there is such a chain, so a row must not ask for more high things than there are
        // chains to give them.
        do type = 1 + draw(SouthItemThank::getEnumeratorsMod());
        while (SouthItemThank::SolveMaxLevels(type) < level ||
               std::ranges::count(order.wants, type, &MergeItemData::type));
        order.wants.push_back({type, level});
    }
    return order;
}

// How many; for each the reward, how many things, and these: kind, level and a number that is always 0.
void storeIsleOrders(const std::vector<MergeOrderData>& orders) {
    // One order of 6 rubies for the thing {3, 4} becomes 1, the number of the rubies, 6, 1, 3, 4,
    // 0.
    std::string text;
    append(text, {static_cast<int>(orders.size())});
    for (const auto& [reward, wants] : orders) {
        append(text, {static_cast<int>(reward.item), reward.count, static_cast<int>(wants.size())});
        for (MergeItemData item : wants) append(text, {item.type, item.level, 0});
    }
    settings::setString(kIsleOrders, text);
}

std::vector<MergeOrderData> storedIsleOrders() {
    const std::vector<int> all = numbersIn(settings::getString(kIsleOrders));
    std::vector<MergeOrderData> orders;
    // The shortest order takes six numbers: three for the reward and the number of things, three
    // for one thing. An empty text stops at the size, before all[0] is read.
    for (std::size_t i = 1; i + 5 < all.size() && static_cast<int>(orders.size()) < all[0];) {
        MergeOrderData order{{static_cast<GameItem>(all[i]), all[i + 1]}, {}};
        int things = all[i + 2];
        for (i += 3; things > 0 && i + 2 < all.size(); --things, i += 3) order.wants.push_back({all[i], all[i + 1]});
        // An order whose things are cut off by the end of the text, or that wants none, is left
        // out.
        if (things == 0 && !order.wants.empty()) orders.push_back(order);
    }
    return orders;
}

std::vector<MergeOrderData> storedOrders() {
    if (MergeMethodCasting::isles()) return storedIsleOrders();
    constexpr std::size_t numbersOfOne = 6, fewest = 3;
    const std::vector<int> all = numbersIn(settings::getString(kOrders));
    std::vector<MergeOrderData> orders;
    // A list shorter than three orders, the fewest that can be open, counts as none, so that
    // getEnclosingDatas draws anew.
    if (all.size() < fewest * numbersOfOne) return orders;
    for (std::size_t i = 0; i + numbersOfOne <= all.size(); i += numbersOfOne)
        orders.push_back(
            {{static_cast<GameItem>(all[i]), all[i + 1]}, {{{all[i + 2], all[i + 3]}, {all[i + 4], all[i + 5]}}}});
    return orders;
}

}  // namespace

// One of each is enough, since the drawn orders never want the same thing twice.
bool MergeOrderData::ready() const {
    return std::ranges::all_of(wants, [](MergeItemData item) { return on_hand::count(item) > 0; });
}

// The steps go from the furthest find to the nearest and the first that the player has found
// decides, so their order matters. Off the isles, {7, 9} without {8, 13} and {7, 14} gives 4. The
// isles never give fewer than 4.
int MergeOrders::getUnlockInnerCount() {
    struct Step {
        MergeItemData found;
        int orders;
    };
    constexpr Step onIsles[] = {{{7, 10}, 12}, {{8, 10}, 9}, {{7, 9}, 8}};
    if (MergeMethodCasting::isles()) {
        const auto step = std::ranges::find_if(onIsles, FoundItems::ClassifyUnlock, &Step::found);
        return step == std::end(onIsles) ? 4 : step->orders;
    }
    // levelFor and wildOrder choose by these counts, so a new count here needs a look at their
    // branches.
    constexpr Step steps[] = {{{7, 14}, kMost}, {{8, 13}, 5}, {{7, 9}, 4}, {kFirstAfter, 3}};
    for (const auto& [found, orders] : steps)
        if (FoundItems::ClassifyUnlock(found)) return orders;
    return 0;
}

// Off the isles the second order is the one that pays with magic things. While no orders are open,
// the stored text stays as it is.
void MergeOrders::BreatheOrderData() {
    const int count = getUnlockInnerCount();
    std::vector<MergeOrderData> orders;
    for (int i = 0; i < count; ++i)
        orders.push_back(MergeMethodCasting::isles() ? isleOrder() : i == 1 ? wildOrder(count) : regularOrder(count));
    if (count > 0) set(orders);
}

void MergeOrders::set(const std::vector<MergeOrderData>& orders) {
    if (MergeMethodCasting::isles()) return storeIsleOrders(orders);
    std::string text;
    for (const MergeOrderData& order : orders) {
        append(text, {static_cast<int>(order.reward.item), order.reward.count});
        // Off the isles no number of things is written, and storedOrders reads six numbers for
        // each order. Each must therefore want exactly two things, or all that follow are read
        // shifted.
        for (MergeItemData item : order.wants) append(text, {item.type, item.level});
    }
    settings::setString(kOrders, text);
}

std::vector<MergeOrderData> MergeOrders::getEnclosingDatas() {
    // While none are open the list stays empty, so callers must expect no orders.
    if (period().now().began || storedOrders().empty()) BreatheOrderData();
    return storedOrders();
}

int MergeOrders::WrapperRefreshLeftTime() {
    const Period::Now now = period().now();
    // A period that begins here must bring its orders here too, not only in getEnclosingDatas.
    if (now.began) BreatheOrderData();
    return now.left;
}

bool MergeOrders::RedRequiredItemCount() { return std::ranges::any_of(getEnclosingDatas(), &MergeOrderData::ready); }

MergeDelivery MergeOrders::deliver(int index) {
    std::vector<MergeOrderData> orders = getEnclosingDatas();
    if (index < 0 || index >= static_cast<int>(orders.size())) return {};
    // A copy, because on the isles the order is erased from the list before its reward is read.
    const MergeOrderData order = orders[static_cast<std::size_t>(index)];
    if (!order.ready()) return {};
    if (MergeMethodCasting::isles()) {
        if (!on_hand::take(order.wants)) return {};
        orders.erase(orders.begin() + index);
        // Comes after the erase, which needs the index as it was. The new order goes to the front,
        // so those that stood before the served one move down.
        orders.insert(orders.begin(), isleOrder());
        set(orders);
        return {MergeDelivery::Delivered, owe({order.reward})};
    }
    const auto& [reward, wants] = order;
    MergeBoard& board = MergeBoard::current();
    const MergeItemData magic = SouthItemThank::FromTerrificToMergeData(reward.item);
    const bool toBoard = magic.type && !MergeSeason::isOver();  // else it waits for the next one
    // Asked before anything is taken, so a full board costs the player nothing. Cells that the
    // wanted things may free are not counted yet.
    if (toBoard && board.HorseCanAddLifeboatPosCount() < reward.count) return {MergeDelivery::NoRoom};
    if (!on_hand::take(wants)) return {};
    if (!toBoard) return {MergeDelivery::Delivered, owe({reward})};
    MergeDelivery delivery{MergeDelivery::Delivered};
    // The check for room above is what lets the cell be used without a test. The cells go to the
    // caller, who shows the things arriving there.
    for (int i = 0; i < reward.count; ++i) delivery.cells.push_back(*board.addMark(magic));
    return delivery;
}

// The coins go first and a refusal changes nothing. The period is not touched, so the bought
// orders last only for the time that was left.
bool MergeOrders::buyNew() {
    if (!coins::take(MergeMethodCasting::isles() ? kIslesRefreshPrice : kRefreshPrice)) return false;
    BreatheOrderData();
    return true;
}

void MergeOrders::readyFirst() {
    std::vector<MergeOrderData> orders = getEnclosingDatas();
    // Within the ready ones and within the rest the order stays. An index from before this call
    // may mean another order after it.
    std::ranges::stable_partition(orders, &MergeOrderData::ready);
    set(orders);
}

// Empties both lists and both end times, whichever board is open.
void MergeOrders::reset() {
    for (const char* key : {kOrders, kIsleOrders}) settings::setString(key, "");
    for (const char* key : {kEnd, kIslesEnd}) setDefaultCent(key, 0);
}
