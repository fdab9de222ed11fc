/*
 * Lays out the slopes and moves one run down them. The caller takes a slope for a round, gives it
 * to a run and calls `step` with the seconds gone by; a step moves the sledge sideways, looks at
 * the rows next to it and returns at most one caught cell. How far the slope has moved follows
 * from the time alone. The fourth booster ends catching and steering, and the sledge glides
 * forward until the whole length is covered.
 */
#include "game/arcade/slide_run.h"

#include "engine/chance.h"

#include <algorithm>
#include <cmath>
#include <initializer_list>
#include <utility>

namespace {

using enum GameItem;
using engine::chance::rand;

constexpr Item kHeap{CoinsPile, 900}, kCoin{Coins, 10000};

struct Placed {
    int round, track;
    std::initializer_list<int> rows;
    Item item;
};
// The slopes of rounds 1 and 2. The boosters stand in the same four rows on all three tracks: 9,
// 24, 37 and 48 in round 1, 11, 23, 34 and 45 in round 2. A new entry must keep this, or a run
// could catch fewer than four and never be complete.
const Placed kPlaced[] = {
    {1, 0, {17, 19, 28, 30, 42, 43}, kHeap},
    {1, 0, {18, 29}, kCoin},
    {1, 0, {9}, {Glowworm, 6}},
    {1, 0, {24}, {ExtraFiveMoves, 3}},
    {1, 0, {37}, {Lightning, 10}},
    {1, 0, {48}, {BlueBall, 20}},
    {1, 1, {13, 14, 16, 20, 21, 22, 26, 27, 31, 32, 39, 40, 45, 46}, kHeap},
    {1, 1, {9}, {RainbowBall, 3}},
    {1, 1, {24}, {BlueBall, 20}},
    {1, 1, {37, 48}, {ExtraFiveMoves, 3}},
    {1, 2, {15, 33, 35}, kHeap},
    {1, 2, {34}, kCoin},
    {1, 2, {9}, {ThreeBoosters, 6}},
    {1, 2, {24, 48}, {ExtraBubble, 6}},
    {1, 2, {37}, {RainbowBall, 3}},
    {2, 0, {4, 5, 15, 16, 20, 21, 38, 39, 40, 41}, kHeap},
    {2, 0, {25}, kCoin},
    {2, 0, {11}, {ExtraBubble, 3}},
    {2, 0, {23}, {ExtraFiveMoves, 3}},
    {2, 0, {34}, {BlueBall, 20}},
    {2, 0, {45}, {Lightning, 10}},
    {2, 1, {2, 3, 7, 9, 13, 14, 27, 28, 29, 31, 32, 36, 43}, kHeap},
    {2, 1, {8, 18}, kCoin},
    {2, 1, {11}, {ExtraFiveMoves, 6}},
    {2, 1, {23}, {RainbowBall, 3}},
    {2, 1, {34}, {ExtraFiveMoves, 3}},
    {2, 1, {45}, {ExtraBubble, 10}},
    {2, 2, {4, 5, 15, 16, 20, 21, 38, 39, 40, 41}, kHeap},
    {2, 2, {25}, kCoin},
    {2, 2, {11}, {BlueBall, 20}},
    {2, 2, {23}, {Glowworm, 6}},
    {2, 2, {34}, {ExtraBubble, 6}},
    {2, 2, {45}, {RainbowBall, 3}},
};

// The kind picks its own range: kind 2 gives 10 to 24 pieces, kind 0 gives 3 to 7.
Item drawnBooster() {
    constexpr struct {
        int base, span;
    } counts[] = {{3, 5}, {3, 5}, {10, 15}, {5, 10}, {5, 10}, {5, 10}, {5, 10}};  // of the items 0 to 6
    const int kind = rand() % 7;
    return {static_cast<GameItem>(kind), counts[kind].base + rand() % counts[kind].span};
}

// Of 100 draws 0 to 19 give a heap, 98 and 99 a coin, and the rest nothing.
Item drawnCoins() {
    const int luck = rand() % 100;
    return luck < 20 ? kHeap : luck >= 98 ? kCoin : SlideSlope::kNothing;
}

}  // namespace

SlideSlope::SlideSlope() {
    for (auto& track : cells) track.fill(kNothing);
}

// From round 3 on two calls for the same round give different slopes, so whoever shows one must
// keep it for the run.
SlideSlope SlideSlope::of(int round) {
    SlideSlope slope;
    for (const Placed& placed : kPlaced)
        if (placed.round == round)
            for (int row : placed.rows)
                slope.cells[static_cast<std::size_t>(placed.track)][static_cast<std::size_t>(row)] = placed.item;
    if (round < 3) return slope;
    constexpr int boosterRows[] = {11, 23, 35, 48};
    slope.higher = 20;
    for (auto& track : slope.cells)
        for (int row = 2; row <= boosterRows[3]; ++row)
            track[static_cast<std::size_t>(row)] =
                std::ranges::count(boosterRows, row) > 0 ? drawnBooster() : drawnCoins();
    return slope;
}

// It stands still for 2.8 seconds and then goes evenly: at 19.8 seconds half of the 34 are over
// and it has moved 9785.
float SlideRun::moved() const { return std::clamp((seconds_ - kLeadIn) / kSeconds, 0.0f, 1.0f) * kLength; }

// The glide is spread over what is left of the way. With the last booster caught at 9570, the
// sledge is at 490 when 14570 is reached and at 590 at the end.
float SlideRun::y() const {
    if (!complete()) return kStartY;
    return kStartY + kGlides * (moved() - completeAt_) / (kLength - completeAt_);
}

// Less than about a point from the middle of the lane counts as there.
int SlideRun::lean() const {
    const float way = kStartX + kLaneWide * static_cast<float>(lane_) - x_;
    return way > 1 ? 1 : way < -1 ? -1 : 0;
}

// `lane_` is the lane he is heading for, so the check also holds in the middle of a change. Only
// one further step is kept; a later one replaces it.
bool SlideRun::steer(int by) {
    constexpr float opens = 2.7f;
    const int to = lane_ + by;
    if (seconds_ < opens || complete() || to < -1 || to > 1) return false;
    if (lean() == 0)
        lane_ = to;
    else
        next_ = by;
    return true;
}

std::optional<SlideRun::Cell> SlideRun::step(float dt) {
    constexpr float changeTakes = 0.3f;
    seconds_ += dt;
    const float target = kStartX + kLaneWide * static_cast<float>(lane_), way = kLaneWide / changeTakes * dt;
    // The last bit is set to the target itself, which makes the exact comparison below reliable.
    x_ = std::fabs(target - x_) <= way ? target : x_ + std::copysign(way, target - x_);
    if (x_ == target && next_ != 0) lane_ = std::clamp(lane_ + std::exchange(next_, 0), -1, 1);
    if (complete()) return {};
    // The row level with the sledge: at 3210 it is 3600 / 360 - 1 = 9. One row to either side is
    // looked at too, because of the rounding and the shift in `higher`.
    const int nearest = static_cast<int>((moved() + kStartY) / 360) - 1;
    for (int track = 0; track < SlideSlope::kTracks; ++track)
        for (int row = std::max(nearest - 1, 0); row <= std::min(nearest + 1, SlideSlope::kRows - 1); ++row) {
            const Item& item = slope_.cells[static_cast<std::size_t>(track)][static_cast<std::size_t>(row)];
            // A row gives one prize at most. Between two tracks the sledge touches both cells, and
            // the cell stays filled in this slope, so without `lastRow_` it would be caught again
            // at the next step.
            if (item.item == None || row == lastRow_ || !touches(track, row)) continue;
            lastRow_ = row;
            if (SlideSlope::isCoins(item.item))
                catch_.coins += item.count;
            else
                catch_.boosters[static_cast<std::size_t>(catch_.taken++)] = item;
            // Until now `completeAt_` was 0; `y` needs it from this moment on. A change of track
            // still waiting is dropped.
            if (complete()) {
                completeAt_ = moved();
                next_ = 0;
            }
            return Cell{track, row};
        }
    return {};
}

// A prize is 80 wide and high, the sledge 100 wide and 50 high, below its middle.
bool SlideRun::touches(int track, int row) const {
    // Half of 80 and half of 100 make 90 across. The sledge reaches from its middle 50 down, so
    // the prize touches from 40 above to 40 + 50 below. Tracks are 160 apart, less than twice 90:
    // nobody slips through between them.
    constexpr float across = 90, up = 40, down = 90;
    const float right = cellX(track) - x_, above = rowY(slope_, row, moved()) - y();
    return std::fabs(right) <= across && above <= up && above >= -down;
}
