/*
 * Colours a hexagon of four rings by one of six patterns. Each cell is turned into its ring and
 * its place around it, the pattern makes a number from these, and wheelBoard moves on through the
 * palette from there when an area would grow too large. The dice go by value, so wheelName and
 * wheelBoard agree when both get them in the same state.
 */
#include "tools/level_wheel.h"

#include "tools/level_kinds.h"

#include <algorithm>
#include <cstdlib>

namespace levels {
namespace {

constexpr Spot kMiddle{5, 6};

// Where a cell lies on its ring: the sixth of it, and how far into that.
struct OnRing {
    int ring = 0, sixth = 0, step = 0;
    int around() const { return sixth * ring + step; }
};

// Tries each corner and each step after it until one meets the cell. With the middle at {5, 6},
// cell {6, 5} has x = 2 and y = -1: ring 2, sixth 0, step 1. The middle itself gives ring 0.
OnRing placeOf(Spot at) {
    // Steps to the right, and down to the right.
    constexpr Spot corners[] = {{1, 0}, {1, -1}, {0, -1}, {-1, 0}, {-1, 1}, {0, 1}};
    const auto across = [](Spot spot) { return spot.column - (spot.row - (spot.row & 1)) / 2; };
    const int x = across(at) - across(kMiddle), y = at.row - kMiddle.row;
    const int ring = std::max({std::abs(x), std::abs(y), std::abs(x + y)});
    for (int sixth = 0; sixth < 6; ++sixth)
        for (int step = 0; step < ring; ++step) {
            // Two directions further on leads along the side from this corner to the next.
            const Spot corner = corners[sixth], on = corners[(sixth + 2) % 6];
            if (corner.column * ring + on.column * step == x && corner.row * ring + on.row * step == y)
                return {ring, sixth, step};
        }
    return {};
}

struct Pattern {
    const char* name;
    int (*colour)(const OnRing& at, int size);  // -1: a gap
};
constexpr Pattern kPatterns[] = {
    {"Petals", [](const OnRing& at, int size) { return at.sixth / size + (at.ring == 1 ? 1 : 0); }},
    {"Rings", [](const OnRing& at, int size) { return at.ring + at.sixth / (3 * size / 2 + 1); }},
    {"Whirl", [](const OnRing& at, int size) { return (at.around() * 6 / at.ring + 2 * at.ring) / (3 * size + 2); }},
    {"Windmill",
     [](const OnRing& at, int size) {
         return at.ring > 2 && at.step == 0 && at.sixth % 2 ? -1 : at.sixth + at.ring / (size + 1);
     }},
    {"Clock", [](const OnRing& at, int size) { return at.around() * 12 / (at.ring * 6) / size + at.ring / 3; }},
    {"Snowflake",
     [](const OnRing& at, int size) {
         // Of rings 3 and 4 only the even one has a cell halfway between two corners: step 2 of
         // ring 4.
         if (at.ring > 2 && 2 * at.step == at.ring) return -1;
         return (at.step == 0 ? 0 : 1 + at.sixth / size) + at.ring / 3;
     }},
};

const Pattern& patternOf(Dice dice) {
    return kPatterns[static_cast<std::size_t>(dice.below(static_cast<int>(std::size(kPatterns))))];
}

}  // namespace

const char* wheelName(Dice dice) { return patternOf(dice).name; }

Board wheelBoard(const std::vector<int>& palette, int demand, Dice dice) {
    const Pattern& pattern = patternOf(dice);
    // The pattern was drawn from a copy, so these dice have not moved yet. Without this step
    // below(6) would repeat the pattern's index, as there are six patterns.
    dice.next();
    const int rings = 4, shift = dice.below(6), most = demand < 30 ? 5 : demand < 70 ? 4 : 3;
    Board board;
    board.rows.resize(static_cast<std::size_t>(kMiddle.row + rings + 1));
    std::vector<std::pair<OnRing, Spot>> cells;
    for (int row = 0; row < board.height(); ++row)
        for (int column = 0; column < Board::width(row); ++column)
            if (const OnRing place = placeOf({column, row}); place.ring > 0 && place.ring <= rings)
                cells.push_back({place, {column, row}});
    // From the inside out, as an area is measured on the cells coloured so far.
    std::sort(cells.begin(), cells.end(), [](const auto& a, const auto& b) {
        return std::pair(a.first.ring, a.first.around()) < std::pair(b.first.ring, b.first.around());
    });
    // As the pattern wants it, but no area may lead from the rim to the middle.
    for (const auto& [place, at] : cells) {
        const int wanted = pattern.colour(place, demand < 60 ? 2 : 1);
        if (wanted < 0) continue;
        for (std::size_t other = 0; other < palette.size(); ++other) {
            // With four colours, wanted 3 and shift 2, the places tried are 1, 2, 3 and 0. When
            // each makes too large an area, the last one stays.
            const std::size_t colour = (static_cast<std::size_t>(wanted + shift) + other) % palette.size();
            board.at(at) = {Plain, static_cast<std::uint8_t>(palette[colour])};
            if (areaAt(board, at) <= (place.ring == 1 ? 2 : most)) break;
        }
    }
    board.at(kMiddle) = knownCell("wheel's middle");
    return board;
}

}  // namespace levels
