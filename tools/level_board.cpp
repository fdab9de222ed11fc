#include "tools/level_board.h"

namespace levels {

// XML has no purple and JSON no pink; the one stands in for the other, so a level for both uses one of them.
const std::array<ColourRow, 9> colours = {{
    {'.', 0, 0, 0, 0, 0, 0x000000},
    {'r', 1, 11, 1, 'A', 1, 0xF4433C},
    {'y', 2, 12, 3, 'E', 2, 0xFFC42E},
    {'g', 3, 13, 4, 'B', 3, 0x4FC23C},
    {'b', 4, 14, 2, 'C', 0, 0x2F96F7},
    {'p', 5, 15, 5, 'D', 69, 0x9A4FEA},
    {'k', 62, 93, 5, 'D', 70, 0xFF6FB5},
    {'o', 63, 94, 0, 0, 0, 0xFF8A1F},
    {'c', 64, 95, 0, 0, 0, 0x27CFD3},
}};

namespace {
const KindRow kindRows[] = {
    {"empty cell", '.', false, false, false, "0", "", "0", "", Place::Body, 1, 0},
    {"bubble", 0, true, false, false, "$", R"({"id":0,"p":{"c":$}})", "$", "$/0/-1/-1/-1", Place::Body, 1, 0},
    {"gem", 0, true, false, true, "#", R"({"id":0,"p":{"c":$}},{"id":19})", "$2", "$/51/-1/-1/-1", Place::Goal, 1, 0},
    {"surprise", '?', false, true, false, "7", R"({"id":0})", "@", "27/0/-1/-1/-1", Place::Sprinkle, 60, 6},
    {"surprise gem", '!', false, true, true, "107", R"({"id":0},{"id":19})", "@2", "27/51/-1/-1/-1", Place::Goal, 1, 0},
};
}  // namespace
const std::span<const KindRow> kinds = kindRows;

void Board::cutEmptyRows() {
    auto empty = [](const auto& row) {
        for (const Cell& cell : row)
            if (cell.kind != Empty) return false;
        return true;
    };
    while (!rows.empty() && empty(rows.back())) rows.pop_back();
}

int Board::count(Kind kind) const {
    int found = 0;
    for (const auto& row : rows)
        for (const Cell& cell : row) found += cell.kind == kind;
    return found;
}

int Board::bubbles() const { return height() * columns - count(Empty); }

std::vector<int> Board::coloursUsed() const {
    std::array<bool, 9> seen{};
    for (const auto& row : rows)
        for (const Cell& cell : row) seen[cell.colour] = true;
    std::vector<int> used;
    for (int colour = Red; colour <= Cyan; ++colour)
        if (seen[static_cast<std::size_t>(colour)]) used.push_back(colour);
    return used;
}

Around around(const Board& board, Spot at) {
    const int shift = at.row & 1;  // the rows above and below lie half a bubble to the left or to the right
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

std::vector<std::array<bool, Board::columns>> linked(const Board& board) {
    std::vector<std::array<bool, Board::columns>> held(board.rows.size());
    std::vector<Spot> open;
    auto hold = [&](Spot spot) {
        bool& mark = held[static_cast<std::size_t>(spot.row)][static_cast<std::size_t>(spot.column)];
        if (mark || board.at(spot).kind == Empty) return;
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
