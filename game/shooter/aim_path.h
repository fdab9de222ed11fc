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
    std::vector<engine::Vec2> leafPath;     // the way to the first leaf: what lies behind it is a surprise
    PlateIdx leafCell;                      // that leaf
    PlateIdx catcher;                       // who takes the shot out of the air, at the end of the way

    bool canFire() const { return aimPoints.size() >= 2 && (targetCell.row >= 0 || aimLeavesBottom); }
};

// What the path meets in a cell of the board.
enum class AimMeets {
    Nothing,  // and flies on
    Free,     // the shot may land here, and flies on
    Leaf,     // the same, but the player does not see the way behind it
    Here,     // the shot lands here, whatever lies behind
    Solid,    // the shot lands in the last free cell before it
    Carried   // the way is complete: it has been taken along
};

// The state of a path while it is traced. A cell that turns the shot changes it, and calls turnHere().
struct AimWalk {
    AimPath path;
    engine::Vec2 at;
    engine::Vec2 towards;        // only its slope counts
    float signX = 1, signY = 1;  // which way it goes along that slope
    engine::Vec2 lastWall{-1, -1};
    static constexpr int kNoBar = -1;
    int lastBar = kNoBar, missedBars = 0;  // what has thrown it back last, and cells without one since

    void turnHere();  // the path gets a corner
};

struct AimRules {
    std::function<AimMeets(PlateIdx, AimWalk&)> meets;
    bool bounces = true;  // off the side walls; else it ends there
};

// `towards` is the way from the shooter to the finger; it points up.
AimPath tracePath(const HexGrid& grid, engine::Vec2 from, engine::Vec2 towards, const AimRules& rules);
