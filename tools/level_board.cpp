/*
 * Measures and searches a level's staggered board. around turns a spot into its neighbours inside
 * the board, and areaAt and linked spread outwards through it, while twoStepsFrom finds its cells
 * by arithmetic. Apart from cutEmptyRows, these functions leave the board as it was.
 */
#include "tools/level_board.h"

#include <algorithm>
#include <cstdlib>

namespace levels {

// Stops at the lowest row that holds something: empty rows further up stay, so the remaining rows
// keep their numbers and with them their half-bubble shift.
void Board::cutEmptyRows() {
    auto empty = [](const auto& row) {
        for (const Cell& cell : row)
            if (cell.kind != Empty) return false;
        return true;
    };
    while (!rows.empty() && empty(rows.back())) rows.pop_back();
}

int Board::bubbles() const {
    int found = 0;
    for (const auto& row : rows)
        for (const Cell& cell : row) found += cell.kind != Empty;
    return found;
}

int Board::gems() const {
    int found = 0;
    for (const auto& row : rows)
        for (const Cell& cell : row) found += (cell.items & Gem) != 0;
    return found;
}

std::vector<int> Board::coloursUsed() const {
    // Indexed by colour number, so none may exceed Cyan. Slot 0 gathers the marks of None, which
    // the loop from Red on skips.
    std::array<bool, Cyan + 1> seen{};
    for (const auto& row : rows)
        for (const Cell& cell : row) seen[cell.colour] = seen[cell.second] = true;
    std::vector<int> used;
    for (int colour = Red; colour <= Cyan; ++colour)
        if (seen[static_cast<std::size_t>(colour)]) used.push_back(colour);
    return used;
}

Around around(const Board& board, Spot at) {
    const int shift = at.row & 1;  // the rows above and below lie half a bubble to the left or to the right
    // From column 4, the row above is met at 3 and 4 if the own row is even, at 4 and 5 if it is
    // odd.
    const Spot candidates[] = {{at.column - 1, at.row},
                               {at.column + 1, at.row},
                               {at.column - 1 + shift, at.row - 1},
                               {at.column + shift, at.row - 1},
                               {at.column - 1 + shift, at.row + 1},
                               {at.column + shift, at.row + 1}};
    Around found;
    for (Spot spot : candidates)
        if (board.inside(spot)) found.cells[static_cast<std::size_t>(found.count++)] = spot;
    return found;
}

std::vector<Spot> twoStepsFrom(const Board& board, Spot at) {
    std::vector<Spot> found;
    for (int row = at.row - 2; row <= at.row + 2; ++row)
        for (int column = at.column - 2; column <= at.column + 2; ++column) {
            const int down = std::abs(row - at.row);
            const int aside = std::abs(2 * (column - at.column) + (row & 1) - (at.row & 1));  // half bubbles
            // A step up or down also moves half a bubble aside, so just the rest costs more. From
            // {4, 2} to {5, 1}: down 1, aside 3, hence 1 + (3 - 1) / 2 = 2.
            const int steps = down + std::max(0, (aside - down) / 2);
            if (steps == 2 && board.inside({column, row})) found.push_back({column, row});
        }
    return found;
}

int areaAt(const Board& board, Spot start) {
    std::vector<Spot> area{start};
    // The list is queue and result in one; an index stays valid when push_back moves the vector,
    // an iterator would not.
    for (std::size_t i = 0; i < area.size(); ++i)
        for (Spot next : around(board, area[i]))
            if (board.at(next).colour == board.at(start).colour &&
                std::find(area.begin(), area.end(), next) == area.end())
                area.push_back(next);
    return static_cast<int>(area.size());
}

std::vector<std::array<bool, Board::columns>> linked(const Board& board) {
    std::vector<std::array<bool, Board::columns>> held(board.rows.size());
    std::vector<Spot> open;
    auto hold = [&](Spot spot) {
        bool& mark = held[static_cast<std::size_t>(spot.row)][static_cast<std::size_t>(spot.column)];
        if (mark || board.at(spot).kind == Empty) return;
        // Marked before its neighbours are searched, so that no cell is pushed twice and the loop
        // below ends.
        mark = true;
        open.push_back(spot);
    };
    for (int column = 0; column < Board::columns && board.height() > 0; ++column) hold({column, 0});
    while (!open.empty()) {
        Spot spot = open.back();
        open.pop_back();
        for (Spot near : around(board, spot)) hold(near);
    }
    return held;
}

}  // namespace levels
