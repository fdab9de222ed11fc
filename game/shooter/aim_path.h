// The way that the next shot will fly: from the shooter off the walls to where it stops.
#pragma once

#include "engine/geometry.h"
#include "game/shooter/hex_grid.h"

#include <functional>
#include <vector>

struct AimPath {
    std::vector<engine::Vec2> aimPoints;    // the shot flies from point to point
    PlateIdx targetCell;                    // where it will land; {-1, -1}: nowhere
    engine::Vec2 aimEndPoint{-1000, -100};  // where the path stopped
    bool aimLeavesBottom = false;           // the shot will be lost

    bool canFire() const { return aimPoints.size() >= 2 && (targetCell.row >= 0 || aimLeavesBottom); }
};

// What the path meets in a cell of the board.
enum class AimMeets { Nothing, Free, Solid };

// `towards` is the way from the shooter to the finger; it points up.
AimPath tracePath(const HexGrid& grid, engine::Vec2 from, engine::Vec2 towards,
                  const std::function<AimMeets(PlateIdx)>& meets);
