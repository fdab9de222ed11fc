/*
 * Works out which prizes the season's totals of pearls and planes have reached, and which of those
 * are still to be handed over. The totals are compared with thresholds and nothing is subtracted
 * from them here; separate counters remember how many prizes are gone. Taking keeps one order on
 * both sides: first the goods are owed by the old counter, then the counter moves, and last a
 * change by 0 goes to the total.
 */
#include "game/merge/build/isle_prizes.h"

#include "game/merge/merge_config.h"

#include <algorithm>
#include <array>
#include <iterator>

namespace {

using enum GameItem;

// Pearls have to rise from row to row, because reached() counts rows and the others use that
// number as a run from the first one. A step with empty braces has no free prize; waiting() leaves
// it out by its count.
constexpr PearlRoad::Step kSteps[] = {
    {10, {MergeChest0, 3}, {MergeChest2, 1}},
    {20, {}, {MergeChest1, 1}},
    {30, {Coins, 3000}, {Coins, 10000}},
    {40, {}, {MergeChest0, 1}},
    {50, {MergeCoinsBoxLv1, 1}, {MergeCoinsBoxLv2, 1}},
    {70, {}, {MergeChest0, 1}},
    {90, {Coins, 3000}, {Coins, 10000}},
    {110, {}, {MergeWild1Lv4, 1}},
    {125, {MergeMixBoxLv1, 1}, {MergeMixBoxLv2, 1}},
    {140, {}, {MergeChest0, 1}},
    {155, {Coins, 3000}, {Coins, 10000}},
    {170, {}, {MergeWild1Lv4, 1}},
    {185, {MergeWildBoxLv1, 1}, {MergeChest1, 1}},
    {200, {}, {MergeChest0, 1}},
    {220, {Coins, 3000}, {Coins, 10000}},
    {240, {}, {MergeChest0, 1}},
    {260, {MergeCoinsBoxLv1, 1}, {MergeCoinsBoxLv2, 1}},
    {280, {}, {MergeChest0, 1}},
    {300, {Coins, 3000}, {Coins, 10000}},
    {320, {}, {MergeWild1Lv4, 1}},
    {340, {MergeMixBoxLv2, 1}, {MergeMixBoxLv2, 1}},
    {360, {}, {MergeChest0, 1}},
    {390, {Coins, 3000}, {Coins, 10000}},
    {420, {}, {MergeChest0, 1}},
    {450, {MergeChest0, 3}, {MergeChest2, 1}},
};

constexpr PaperPlanes::Prize kPrizes[] = {
    {80, {MergeChest0, 2}},        {120, {MergeRubies, 10}},  {180, {MergeMixBoxLv1, 1}},     {240, {Coins, 4000}},
    {300, {MergeChest0, 2}},       {400, {Coins, 5000}},      {500, {MergeChest0, 3}},        {600, {MergeRubies, 15}},
    {800, {MergeCoinsBoxLv4, 1}},  {1000, {Coins, 5000}},     {1200, {MergeChest0, 3}},       {1400, {Coins, 6000}},
    {1600, {MergeChest0, 4}},      {1800, {MergeRubies, 20}}, {2000, {MergeMixBoxLv2, 1}},    {2400, {Coins, 6000}},
    {2800, {MergeChest0, 4}},      {3200, {Coins, 8000}},     {3600, {MergeChest1, 1}},       {4000, {MergeRubies, 30}},
    {4500, {MergeCoinsBoxLv4, 1}}, {5000, {Coins, 8000}},     {6000, {MergeChest1, 1}},       {7000, {Coins, 10000}},
    {8000, {MergeRubies, 40}},     {9000, {Coins, 10000}},    {10000, {MergeCoinsBoxLv4, 2}}, {11000, {Coins, 10000}},
    {12000, {MergeChest1, 2}},
};

int slot(EMergeConfig which) { return MergeMethodCasting::get(which); }

}  // namespace

std::span<const PearlRoad::Step> PearlRoad::steps() { return kSteps; }

bool PearlRoad::golden() { return slot(EMergeConfig::BossVip) > 0; }
// Hands over nothing itself. goldenTaken() stays where it was, so from now on waiting() lists the
// golden prizes of the steps already reached, and takeAll() brings them.
void PearlRoad::buyGolden() {
    MergeMethodCasting::set(EMergeConfig::BossVip, 1);
    MergeMethodCasting::change(EMergeConfig::BossDropCount, 0);  // whoever shows the road looks again
}

int PearlRoad::period() { return slot(EMergeConfig::ResetCount); }

Sale PearlRoad::shown(int product) {
    Sale sale{.product = product};
    // The same golden prizes that waiting() adds once the golden side is bought.
    for (int i = goldenTaken(); i < reached(); ++i) sale.opens.push_back(kSteps[i].golden);
    sale.opens = summed(sale.opens);
    return sale;
}

int PearlRoad::taken() { return slot(EMergeConfig::BossNormalClaimed); }
int PearlRoad::goldenTaken() { return slot(EMergeConfig::BossVipClaimed); }

int PearlRoad::reached() {
    const int pearls = slot(EMergeConfig::BossDropCount);
    // 60 pearls count the rows 10, 20, 30, 40 and 50, so 5. A step is reached at exactly its
    // number.
    return static_cast<int>(
        std::ranges::count_if(kSteps, [pearls](const Step& step) { return step.pearls <= pearls; }));
}

std::vector<Item> PearlRoad::waiting() {
    std::vector<Item> prizes;
    // The two sides have their own counters. With 5 steps reached, 3 free ones taken and the
    // golden side just bought, this gives five golden prizes and one free one: the fourth step has
    // none, the fifth has a box.
    for (int i = 0; i < reached(); ++i) {
        const Step& step = kSteps[i];
        if (golden() && i >= goldenTaken()) prizes.push_back(step.golden);
        if (i >= taken() && step.free.count > 0) prizes.push_back(step.free);
    }
    return prizes;
}

OwedGoods PearlRoad::takeAll() {
    // Has to be done before the counters move, since afterwards waiting() would be empty.
    OwedGoods taken = oweGoods(waiting());
    MergeMethodCasting::set(EMergeConfig::BossNormalClaimed, reached());
    // Without the golden side its counter must stay, or a later purchase would no longer pay for
    // the steps behind.
    if (golden()) MergeMethodCasting::set(EMergeConfig::BossVipClaimed, reached());
    MergeMethodCasting::change(EMergeConfig::BossDropCount, 0);  // whoever shows that something waits looks again
    return taken;
}

int PaperPlanes::taken() { return std::max(0, slot(EMergeConfig::PlaneQuestIndex)); }

// After the last row the last eight prizes come round again.
PaperPlanes::Prize PaperPlanes::prize(int n) {
    constexpr int rows = std::size(kPrizes), again = 8, dearer = 1000;
    if (n < rows) return kPrizes[std::max(0, n)];
    // Prize 30 is one behind the 29 rows plus one, so its item is that of row 29 - 8 + 1 = 22, a
    // MergeChest1.
    return {kPrizes[rows - 1].planes + dearer * (n - rows), kPrizes[rows - again + (n - rows) % again].item};
}

bool PaperPlanes::canTake() { return slot(EMergeConfig::PlaneCount) >= prize(taken()).planes; }

Owed PaperPlanes::take() {
    if (!canTake()) return {};
    // By the old index: once it has moved, prize(taken()) is the next prize. One call gives one
    // prize, even if the planes are enough for several.
    const Owed owed = owe({prize(taken()).item});
    MergeMethodCasting::set(EMergeConfig::PlaneQuestIndex, taken() + 1);
    MergeMethodCasting::change(EMergeConfig::PlaneCount, 0);
    return owed;
}
