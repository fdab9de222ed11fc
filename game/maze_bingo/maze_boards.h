// The five gardens of the maze, and what lies in each of their cells.
#pragma once

#include <array>

struct MazeCell {
    int column = -1, row = -1;  // from the left, from the top; below 0: none
    bool operator==(const MazeCell&) const = default;
};

enum class MazeKind { Path, Hedge, Stone, Trunk, Gift, Moves, Card, Pumpkin, Start, Gate, Any };

constexpr bool isWall(MazeKind kind) { return kind >= MazeKind::Hedge && kind <= MazeKind::Trunk; }
constexpr bool isFind(MazeKind kind) { return kind >= MazeKind::Gift && kind <= MazeKind::Pumpkin; }

// A garden as it was dealt: it stays the same until the panda has left it, or the screen has. Of all places where the
// panda may start, and where the gate may stand, one is chosen.
struct MazeBoard {
    static constexpr int kColumns = 7, kRows = 10, kCells = kColumns * kRows;

    std::array<MazeKind, kCells> kinds{};
    MazeCell panda, gate;

    static bool holds(MazeCell cell) {
        return cell.column >= 0 && cell.column < kColumns && cell.row >= 0 && cell.row < kRows;
    }
    static int index(MazeCell cell) { return cell.column * kRows + cell.row; }
    static MazeCell cell(int index) { return {index / kRows, index % kRows}; }
    MazeKind at(MazeCell cell) const { return kinds[static_cast<std::size_t>(index(cell))]; }
    MazeKind& at(MazeCell cell) { return kinds[static_cast<std::size_t>(index(cell))]; }
    bool walkable(MazeCell cell) const { return holds(cell) && !isWall(at(cell)); }
};

constexpr int kMazes = 5;
// Panda and gate as given, where they can stand; else where chance puts them.
MazeBoard dealMaze(int maze, MazeCell panda, MazeCell gate);
