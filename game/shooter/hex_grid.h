// The shape of the board: cells, rows and points. Odd rows are shifted half a bubble to the right and hold one cell
// less. Row 0 is the top row of the level; play begins at `startLine`.
#pragma once

#include "engine/geometry.h"

#include <algorithm>
#include <array>

// A cell of the board.
struct PlateIdx {
    int col = -1, row = -1;
    bool operator==(const PlateIdx&) const = default;
    PlateIdx operator+(PlateIdx o) const { return {col + o.col, row + o.row}; }
};

float degreesOf(engine::Vec2 way);  // counter-clockwise from the right

class HexGrid {
public:
    // Up to six cells around one, in the order left, right, upper left, upper right, lower left, lower right.
    class Cells {
    public:
        void add(PlateIdx cell) { cells_[static_cast<std::size_t>(count_++)] = cell; }
        const PlateIdx* begin() const { return cells_.data(); }
        const PlateIdx* end() const { return cells_.data() + count_; }
        int size() const { return count_; }

    private:
        std::array<PlateIdx, 6> cells_;
        int count_ = 0;
    };

    int colCount = 0, rowCount = 0;
    int startLine = 0;
    int visibleRowLimit = 0;  // startLine and the rows that fit on the screen
    int filledRows = 0;       // 1 + the lowest row with a bubble
    bool sinks = false;       // the board comes lower while few rows are filled (cloud path levels)
    float bubbleSize = 0;
    float bubbleScale = 1;  // of the 120 point pictures
    engine::Size visibleSize;

    bool turning = false;  // the board turns about centreCell (free centre levels)
    float spinAngle = 0;   // degrees
    float spinSpeed = 0;
    PlateIdx centreCell;

    void setUp(int columns, int rows, engine::Size screen);

    int pitch() const { return pitch_; }  // from one row to the next, in whole points
    bool stored(PlateIdx cell) const {
        return cell.col >= 0 && cell.row >= 0 && cell.col < colCount && cell.row < rowCount;
    }
    std::size_t indexOf(PlateIdx cell) const { return static_cast<std::size_t>(cell.row * colCount + cell.col); }
    bool plateIdxIsBackward(PlateIdx cell) const {  // a cell that takes part in play
        return cell.col >= 0 && cell.row >= startLine && cell.row < rowCount && cell.col < colCount - (cell.row & 1);
    }
    // The next cell on one of the six lines through a cell, on the board or not.
    enum Way { Left, Right, UpperLeft, UpperRight, LowerLeft, LowerRight };
    static PlateIdx step(PlateIdx cell, Way way);
    static Way wayAt(int degrees) {  // clockwise from the right, in steps of 60
        constexpr Way ways[] = {Right, LowerRight, LowerLeft, Left, UpperLeft, UpperRight};
        return ways[(degrees / 60 % 6 + 6) % 6];
    }
    static int stepsBetween(PlateIdx from, PlateIdx to);
    Cells plateQuicklyIdxs(PlateIdx cell) const;        // the neighbours that take part in play
    engine::Vec2 travel_guiGrand(PlateIdx cell) const;  // the centre of a cell
    // The cell under a point; may lie outside the board. Inline: to see what shots can reach, the game asks for
    // thousands of points in one step.
    PlateIdx WelcomeIdxByPosition(engine::Vec2 point) const {
        if (turning) point = turnedBack(point);
        const auto step = static_cast<float>(pitch());
        const float depth =
            visibleSize.height - kTouchTop - point.y + static_cast<float>(startLine + rowShift()) * step;
        const int row = static_cast<int>(depth / step);
        const float left = kLeft + (row & 1 ? bubbleSize / 2 : 0);
        return {static_cast<int>((point.x - left) / bubbleSize), row};
    }
    engine::Vec2 plateTopPickPositon() const;  // of the ceiling
    float ceilingHeight() const;               // where a shot stops under it

    // Cells between the middle of a wheel and another cell; half ones, too.
    float fromCentre(PlateIdx cell) const { return (unturned(cell) - unturned(centreCell)).length() / bubbleSize; }
    static constexpr int kWheelRadius = 5;  // what is farther away flies off
    bool thrownOff(PlateIdx cell) const { return turning && fromCentre(cell) > kWheelRadius + 0.1f; }

private:
    static constexpr float kLeft = 2;        // beside the first bubble
    static constexpr float kTouchTop = 100;  // the bands that a point falls into lie a little higher than the bubbles

    engine::Vec2 unturned(PlateIdx cell) const;
    engine::Vec2 turned(engine::Vec2 offset, float way) const;  // 1: with the wheel, -1: back
    engine::Vec2 turnedBack(engine::Vec2 point) const;
    int rowShift() const {
        if (filledRows > visibleRowLimit) return filledRows - visibleRowLimit;
        return sinks ? -std::min(visibleRowLimit - filledRows, 5) : 0;
    }

    int pitch_ = 0;
    mutable float knownAngle_ = 0, cos_ = 1, sin_ = 0;  // an aim asks thousands of times for the same one
};
