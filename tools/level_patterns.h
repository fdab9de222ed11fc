// What generated boards are made of: ways to colour an area, shapes of its lower edge, and
// hollows. All are symmetric.
#pragma once

#include <span>

namespace levels {

// `x` counts half bubbles from the middle of the board, 0 to 10, and is even in even rows.
struct Pattern {
    const char* name;
    int (*colour)(int x, int row, int size);  // 0 or more; neighbours with the same number belong together
};
extern const std::span<const Pattern> patterns;

struct Edge {
    const char* name;
    int rows;  // how far up it reaches
    bool (*filled)(int x, int fromBelow);
};
extern const std::span<const Edge> edges;

// Hollows between the patterns, so that a board is not always one wall. The first one has none.
struct Cave {
    const char* name;
    bool (*filled)(int x, int row);
};
extern const std::span<const Cave> caves;

}  // namespace levels
