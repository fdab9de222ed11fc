/*
 * Holds formulas that shape a board, each working from a cell's place alone, without any state.
 * `x` is the distance from the middle in half cells, so the left and right halves come out alike.
 * Patterns give a number to each cell, while edges and caves tell whether a cell is filled.
 * `zigzag` and `fromCentre` serve all three tables.
 */
#include "tools/level_patterns.h"

#include <algorithm>
#include <cstdlib>

namespace levels {
namespace {

// Up and down between 0 and `high`.
int zigzag(int value, int high) { return std::abs((value + high) % (2 * high) - high); }

// Counts steps on the honeycomb: a step down also moves half a cell sideways, one within the row
// moves two halves. For `x` 5 and two rows away, two steps down cover 2 halves, and (5 - 2) / 2
// adds 1, so it is 3.
int fromCentre(int x, int row, int middle) {
    const int down = std::abs(row - middle);
    return down + std::max(0, (x - down) / 2);
}

// Cells with equal numbers form one patch. `size` must be at least 1, since many formulas divide
// by it. Additions such as the 10 in Arrows keep the sum from going below 0, where division rounds
// the other way and would join two patches.
const Pattern patternRows[] = {
    {"Blocks", [](int x, int row, int size) { return (x + 1) / (2 * size) + row / size; }},
    {"Chevrons", [](int x, int row, int size) { return (2 * row + x) / (2 * size + 1); }},
    {"Arrows", [](int x, int row, int size) { return (2 * row - x + 10) / (2 * size + 1); }},
    {"Diamonds", [](int x, int row,
                    int size) { return (2 * row + x) / (3 * size) + 2 * ((2 * row - x + 12 * size) / (3 * size)); }},
    {"Bricks",
     [](int x, int row, int size) {
         // Every other layer is moved by half a brick. For size 2 and `x` 2, layer 0 gives 0, and
         // layer 1 gives 4 / 4 + 2 = 3.
         const int layer = row / 2;
         return (x + layer % 2 * size) / (2 * size) + 2 * layer;
     }},
    {"Waves", [](int x, int row, int size) { return (2 * row + zigzag(x, 4)) / (2 * size) + x / 8; }},
    {"Ripples",
     [](int x, int row, int size) {
         const int height = 5 + size;
         // Rings start anew every two heights. The lower limit of 1 prevents a division by 0 at
         // size 1.
         return fromCentre(x, row % (2 * height), height) / std::max(1, size - 1) + x / 6;
     }},
    {"Rays",
     [](int x, int row, int size) {
         // The added 3 keeps the divisor above 0 and puts the point where the rays meet above each
         // band of ten rows.
         const int down = row % 10 + 3;
         return x * (8 - size) / (2 * down) + row / 10 * 2 + row % 10 / 5;
     }},
    {"Steps", [](int x, int row, int size) { return x / (2 * size) * 2 + (row + x / (2 * size) * size) / (size + 1); }},
    {"Lattice",
     [](int x, int row, int size) {
         const int wide = 2 * size + 2, left = (2 * row + x) % (2 * wide),
                   right = (2 * row - x + 10 * wide) % (2 * wide);
         // Bars running both ways share the number 0; the panes between them alternate between 1
         // and 2.
         if (left < 3 || right < 3) return 0;
         return 1 + ((2 * row + x) / (2 * wide) + (2 * row - x + 10 * wide) / (2 * wide)) % 2;
     }},
    {"Garlands", [](int x, int row, int size) { return (2 * row + 10 - zigzag(x, 5)) / (size + 2) + x / 5; }},
    {"Petals",
     [](int x, int row, int size) {
         // Each band is shifted by half a wave against the one before, and its petals narrow
         // downwards.
         const int high = size + 2, inside = zigzag(x + row / high * high, high) + row % high;
         return (inside < high ? 0 : 1) + row / high * 2;
     }},
    {"Pillars", [](int x, int row, int size) { return x / 4 + (row + x / 4 * 2) / (size + 2) * 2; }},
    {"Beads",
     [](int x, int row, int size) {
         // Odd layers have one number right across, even ones change every four halves.
         const int layer = row / (size + 1);
         return layer % 2 ? layer / 2 : x / 4 + layer / 2 + 1;
     }},
    {"Dots",
     [](int x, int row, int) {
         const int layer = row / 4, middle = layer % 2 ? 0 : 6;
         // A distance below 2 takes in the centre and its direct neighbours.
         return fromCentre(std::abs(x - middle), row % 4, 1) < 2 ? layer + 2 : layer / 2 * 2;
     }},
};

// The number is the edge's height, and `up` must stay below it: shapes drawn as a string have just
// one digit for each row, the greatest `x` still filled. In "swell" row 0 is filled up to 4.
const Edge edgeRows[] = {
    {"", 0, [](int, int) { return true; }},
    {"point", 7, [](int x, int up) { return x <= 2 + up * 2; }},
    {"twin peaks", 6, [](int x, int up) { return std::abs(x - 6) <= 1 + up; }},
    {"gate", 6, [](int x, int up) { return x >= 6 - up * up / 6; }},
    {"curtain", 7, [](int x, int up) { return x >= 9 - up || up > 5; }},
    {"comb", 5, [](int x, int) { return x % 5 != 3 && x % 5 != 2; }},
    {"three towers", 7, [](int x, int up) { return x <= 2 || x >= 7 || up > 5; }},
    {"hourglass", 9, [](int x, int up) { return x <= 3 + std::abs(up - 5) * 2; }},
    {"windows", 8, [](int x, int up) { return up < 2 || up > 5 || x <= 1 || (x >= 5 && x <= 6) || x >= 9; }},
    {"lamp", 8, [](int x, int up) { return up < 5 ? x <= 3 + 2 * std::min(up, 3) : x <= 2 || x >= 9; }},
    {"teeth", 4, [](int x, int up) { return zigzag(x, 3) <= up; }},
    {"bay", 8, [](int x, int up) { return x + up >= 8 || (x <= 2 && up >= 2); }},
    {"pendant", 9, [](int x, int up) { return fromCentre(x, up, 3) <= 3 || (up > 6 && x <= 1); }},
    {"two lanterns", 8,
     [](int x, int up) { return fromCentre(std::abs(x - 6), up, 2) <= 2 || (up > 4 && x >= 5 && x <= 7); }},
    {"ring", 9, [](int x, int up) { return std::abs(2 * fromCentre(x, up, 4) - 7) <= 1 || up > 8; }},
    {"swell", 7, [](int x, int up) { return x <= "4689999"[up] - '0'; }},
    {"chandelier", 9,
     [](int x, int up) { return x <= 1 || up == 3 || up == 4 || (up < 3 && x % 4 < 2 && up >= x / 4); }},
    {"ladder", 9, [](int x, int up) { return x <= 6 && (x >= 4 || up % 4 == 1 || up % 4 == 2); }},
    {"crossing", 10, [](int x, int up) { return std::abs(x - std::abs(2 * up - 9)) <= 2; }},
    {"organ", 8, [](int x, int up) { return x % 5 != 3 && x % 5 != 2 && up >= (x + 1) / 5 * 2; }},
    {"fir", 9, [](int x, int up) { return x <= 1 + 2 * (up % 4) + up / 4; }},
    {"bridge", 7, [](int x, int up) { return up >= 5 || (up >= 3 && x <= 8) || (x >= 5 && x <= 8); }},
    {"anchor", 9, [](int x, int up) { return x <= 1 || (up < 4 && x >= 4 * up - 5 && x <= 2 * up + 4) || up == 6; }},
    {"heart", 8, [](int x, int up) { return x <= up + 1 && x >= 2 * (up - 6); }},
    {"bell", 9, [](int x, int up) { return x <= "187665421"[up] - '0'; }},
    {"goblet", 9, [](int x, int up) { return x <= "542135678"[up] - '0'; }},
    {"mushroom", 9, [](int x, int up) { return x <= "323399875"[up] - '0'; }},
};

// False is the hollow. Portholes have their centres at `x` 5 in rows 3, 10, 17 and so on. The two
// rows without a name leave the board full.
const Cave caveRows[] = {
    {"", [](int, int) { return true; }},
    {"portholes", [](int x, int row) { return fromCentre(std::abs(x - 5), row % 7, 3) > 1; }},
    {"arcades", [](int x, int row) { return std::abs(x - 5) <= std::abs(2 * (row % 8) - 9); }},
    {"pagoda", [](int x, int row) { return x <= 5 + row % 6; }},
    {"river", [](int x, int row) { return std::abs(x - 3 - zigzag(row, 4)) > 1; }},
    {"chains", [](int x, int row) { return row % 9 < 3 || x % 4 < 2; }},
    {"storeys", [](int x, int row) { return row % 6 < 4 || (row / 6 % 2 ? x <= 2 : x >= 8); }},
    {"vase", [](int x, int row) { return x <= 5 + zigzag(row + 5, 5); }},
    {"", [](int, int) { return true; }},
    {"pillars", [](int x, int row) { return row % 8 < 3 || x <= 2 || x >= 6; }},
    {"necklace", [](int x, int row) { return fromCentre(x, row % 8, 3) <= 3 || x >= 9 || x <= 1; }},
};

}  // namespace

const std::span<const Cave> caves = caveRows;
const std::span<const Pattern> patterns = patternRows;
const std::span<const Edge> edges = edgeRows;

}  // namespace levels
