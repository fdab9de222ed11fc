/*
 * Keeps the progress of the fair in the maze event's record and decides what each thing costs and
 * brings. build() pays, moves the record on and draws the rewards in one call, so callers only
 * have to show its result.
 */
#include "game/maze_bingo/maze_fair_rules.h"

#include "engine/chance.h"
#include "game/maze_bingo/maze_rules.h"

#include <algorithm>
#include <iterator>

using namespace engine;

namespace {

using enum GameItem;

constexpr int kBuilt = 27;  // its place in the record

// One whole fair costs 22,260 planks.
constexpr int kCosts[] = {20,  40,  70,  100, 130, 160,  190,  240,  290,  340,  390,  440,  500,  560,  620,
                          680, 740, 810, 880, 950, 1020, 1090, 1170, 1250, 1330, 1410, 1530, 1650, 1770, 1890};
static_assert(std::size(kCosts) == FairRules::kThings);

// Each end is the first thing of the next chapter, so chapter 0 holds things 0 to 3.
constexpr int kChapterEnds[] = {4, 8, 13, 18, 24, 30};
static_assert(std::size(kChapterEnds) == FairRules::kChapters);

// Two to four different things, more in later chapters.
std::vector<Item> drawGift(int chapter) {
    GameItem kinds[] = {RainbowBall, ExtraFiveMoves, BlueBall, Lightning, ExtraBubble, Glowworm, ThreeBoosters, Coins};
    chance::shuffle(kinds);
    std::vector<Item> gift;
    // Chapters 0 and 1 give two, 2 and 3 three, 4 and 5 four. Coins come as 2000 to 5000 in whole
    // thousands.
    for (int i = 0; i < 2 + chapter / 2; ++i)
        gift.push_back({kinds[i], kinds[i] == Coins ? chance::rand() % 4 * 1000 + 2000 : 1});
    return gift;
}

}  // namespace

// Clamped so that a stray stored value cannot index outside kCosts.
int FairRules::built() { return std::clamp(LayerHotelMaze::event.get(kBuilt), 0, kThings - 1); }
int FairRules::getCostTargetPool(int step) { return kCosts[step]; }
bool FairRules::canBuild() { return LayerHotelMaze::planks() >= kCosts[built()]; }

FairRules::Chapter FairRules::chapterOf(int thing) {
    // Thing 4 finds the end 8: chapter 1, first 4, size 4. Thing 30 would have no end.
    const int number = static_cast<int>(std::ranges::upper_bound(kChapterEnds, thing) - kChapterEnds);
    const int first = number == 0 ? 0 : kChapterEnds[number - 1];
    return {number, first, kChapterEnds[number] - first};
}

std::optional<FairBuilt> FairRules::build() {
    if (!canBuild()) return {};
    FairBuilt now{.thing = built()};
    LayerHotelMaze::changeDefaultPrimitiveCandyCount(-kCosts[now.thing]);
    // Thing 29 wraps to 0, so now.thing keeps the old index for the rewards.
    LayerHotelMaze::event.set(kBuilt, (now.thing + 1) % kThings);
    const Chapter chapter = chapterOf(now.thing);
    if (now.thing + 1 < chapter.first + chapter.size) return now;
    now.gift = oweGoods(drawGift(chapter.number));
    now.whole = now.thing + 1 == kThings;
    if (now.whole) now.wholeOwed = owe(Coins, kWholePays);
    return now;
}

void FairRules::stand(int built, int planks) {
    LayerHotelMaze::event.set(kBuilt, built);
    // Only a change can be booked, so the difference is.
    LayerHotelMaze::changeDefaultPrimitiveCandyCount(planks - LayerHotelMaze::planks());
}
