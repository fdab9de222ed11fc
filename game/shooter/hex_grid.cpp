/*
 * Turns cells into points on the screen and answers which cells are neighbours and how far apart
 * they lie. setUp has to come first, as positions rest on its sizes. A cell's point is worked out
 * for a still board and then, if the board turns, rotated about centreCell; turnedBack undoes this
 * for points that come from the screen.
 */
#include "game/shooter/hex_grid.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

using engine::Vec2;

namespace {

constexpr float kTop = 102;  // above the first row
// To the next cell on each way, from even rows and from odd ones.
constexpr PlateIdx kSteps[2][6] = {{{-1, 0}, {1, 0}, {-1, -1}, {0, -1}, {-1, 1}, {0, 1}},
                                   {{-1, 0}, {1, 0}, {0, -1}, {1, -1}, {0, 1}, {1, 1}}};

}  // namespace

float degreesOf(Vec2 way) { return std::atan2(way.y, way.x) * 180 / engine::kPi; }

void HexGrid::setUp(int columns, int rows, engine::Size screen) {
    colCount = columns;
    rowCount = rows;
    visibleSize = screen;
    bubbleSize = (screen.width - 4) / static_cast<float>(columns);
    bubbleScale = bubbleSize / 120;
    // Cut to whole points: a width of 720 with 11 columns gives bubbles of 65.09 and a pitch of
    // 56.
    pitch_ = static_cast<int>(static_cast<double>(bubbleSize) * 1.732050807569 * 0.5);
}

PlateIdx HexGrid::step(PlateIdx cell, Way way) { return cell + kSteps[cell.row & 1][way]; }

// Columns count double so that the half shift of odd rows stays whole. Each row step also covers
// one half: from (0, 0) to (3, 2) is 2 + (6 - 2) / 2 = 4.
int HexGrid::stepsBetween(PlateIdx from, PlateIdx to) {
    const auto halves = [](PlateIdx cell) { return 2 * cell.col + (cell.row & 1); };
    const int rows = std::abs(to.row - from.row), aside = std::abs(halves(to) - halves(from));
    return rows + std::max(0, aside - rows) / 2;
}

HexGrid::Cells HexGrid::plateQuicklyIdxs(PlateIdx cell) const {
    Cells cells;
    for (PlateIdx way : kSteps[cell.row & 1])
        if (plateIdxIsBackward(cell + way)) cells.add(cell + way);
    return cells;
}

Vec2 HexGrid::unturned(PlateIdx cell) const {
    float half = bubbleSize / 2;
    float x = static_cast<float>(cell.col) * bubbleSize + (cell.row & 1 ? bubbleSize : half) + kLeft;
    // A larger rowShift lifts the whole board, which brings lower rows into view.
    float y = visibleSize.height - kTop - half - static_cast<float>((cell.row - startLine - rowShift()) * pitch());
    return {x, y};
}

Vec2 HexGrid::travel_guiGrand(PlateIdx cell) const {
    Vec2 point = unturned(cell);
    if (!turning) return point;
    const Vec2 centre = unturned(centreCell);
    return centre + turned(point - centre, 1);
}

Vec2 HexGrid::turned(Vec2 offset, float way) const {
    // Sine and cosine are worked out again only when the angle has changed.
    if (knownAngle_ != spinAngle) {
        knownAngle_ = spinAngle;
        cos_ = std::cos(spinAngle / 180 * engine::kPi);
        sin_ = std::sin(spinAngle / 180 * engine::kPi);
    }
    return {offset.x * cos_ - offset.y * sin_ * way, offset.x * sin_ * way + offset.y * cos_};
}

Vec2 HexGrid::turnedBack(Vec2 point) const {
    const Vec2 centre = unturned(centreCell);
    return centre + turned(point - centre, -1);
}

float HexGrid::ceilingHeight() const { return travel_guiGrand({0, startLine}).y + 60 * bubbleScale - 3; }

Vec2 HexGrid::plateTopPickPositon() const {
    if (turning) return {360, 5500};  // there is no ceiling: it is parked out of sight
    return {static_cast<float>(360 + 30 * startLine), ceilingHeight()};
}
