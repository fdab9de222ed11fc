/*
 * Traces a shot in small steps, from the shooter to where it stops, and collects the corners on
 * the way. At each step the walls come first, then the lower edge, the ceiling and at last the
 * cell, whose content the caller's rules judge. The rules get the AimWalk itself, so a cell can
 * turn the shot, and pass() turns their answer into a landing cell or an end. On a turning grid
 * the ceiling throws the shot back too, and landBeside() may correct the landing cell.
 */
#include "game/shooter/aim_path.h"

#include <algorithm>

using engine::Vec2;

namespace {

constexpr int kSteps = 1200;
constexpr float kWall = 15;  // the shot turns before its rim leaves the screen

// The slope is `towards.x` over `towards.y`, so `towards.y` must not be 0: {100, 200} gives a step
// of {2.5, 5}.
Vec2 stepOf(const AimWalk& walk) {
    Vec2 step{5 * walk.towards.x / walk.towards.y * walk.signX, 5 * walk.signY};
    while (step.x > 10) step = step * 0.5f;
    return step;
}

void stop(AimWalk& walk) {
    walk.path.aimEndPoint = walk.at;
    walk.path.aimPoints.push_back(walk.at);
}

// False when the path ends here.
bool pass(AimWalk& walk, PlateIdx cell, AimMeets met) {
    if (met == AimMeets::Nothing) return true;
    // No end point is added here: whoever answers Carried has already completed the path.
    if (met == AimMeets::Carried) return false;
    // A solid cell leaves the target alone, so it still names the last cell where the shot could
    // land.
    if (met != AimMeets::Solid) walk.path.targetCell = cell;
    if (met == AimMeets::Leaf && walk.path.leafCell.row < 0) {
        walk.path.leafPath.push_back(walk.at);
        walk.path.leafCell = cell;
    }
    if (met == AimMeets::Free || met == AimMeets::Leaf) return true;
    stop(walk);
    return false;
}

// On a wheel the way may lead past the outermost cells: the shot lands beside what it has hit, not where it came in.
void landBeside(const HexGrid& grid, const AimRules& rules, PlateIdx hit, AimWalk& walk) {
    const auto around = grid.plateQuicklyIdxs(hit);
    if (std::find(around.begin(), around.end(), walk.path.targetCell) != around.end()) return;
    walk.path.targetCell = {};
    float nearest = 1e6f;
    for (PlateIdx cell : around) {
        // The rules may change the walk they are given, so each neighbour is tried on a copy. If
        // none is free, the target stays nowhere.
        AimWalk other = walk;
        const float away = (grid.travel_guiGrand(cell) - walk.at).length();
        if (away >= nearest || rules.meets(cell, other) != AimMeets::Free) continue;
        nearest = away;
        walk.path.targetCell = cell;
    }
}

}  // namespace

void AimWalk::turnHere() {
    path.aimPoints.push_back(at);
    if (path.leafCell.row < 0) path.leafPath.push_back(at);
}

AimPath tracePath(const HexGrid& grid, Vec2 from, Vec2 towards, const AimRules& rules) {
    const float right = grid.visibleSize.width - kWall;
    const float ceiling = grid.turning ? grid.visibleSize.height - 15 : grid.ceilingHeight();

    AimWalk walk;
    walk.towards = towards;
    walk.at = from;
    // The start is the first point of both paths.
    walk.turnHere();
    walk.path.aimEndPoint = {0, 0};
    Vec2 offset;
    // The limit ends a path that would bounce forever. Such a path returns with aimEndPoint still
    // at {0, 0}.
    for (int i = 0; i < kSteps; ++i) {
        offset += stepOf(walk);
        Vec2& at = walk.at = from + offset;

        if (at.x >= right || at.x <= kWall) {
            walk.lastBar = AimWalk::kNoBar;
            at.x = at.x >= right ? right : kWall;
            if (!rules.bounces) {
                walk.path.targetCell = grid.WelcomeIdxByPosition(at);
                stop(walk);
                return walk.path;
            }
            // The offset must follow the corrected position, or the next step would still count
            // from beyond the wall. From x 320 with the wall at 625, it becomes 305.
            offset.x = at.x - from.x;
            walk.signX = -walk.signX;
            walk.lastWall = at;
            walk.turnHere();
            continue;
        }
        PlateIdx cell = grid.WelcomeIdxByPosition(at);
        if (at.y < -60) {
            stop(walk);
            walk.path.targetCell = cell;
            walk.path.aimLeavesBottom = true;
            return walk.path;
        }
        const bool stored = grid.stored(cell), inPlay = grid.plateIdxIsBackward(cell);
        if (at.y >= ceiling) {
            const AimMeets met = stored ? rules.meets(cell, walk) : AimMeets::Nothing;
            at.y = ceiling;
            if (grid.turning) {
                walk.signY = -walk.signY;
                walk.lastWall = at;
                walk.turnHere();
                continue;
            }
            stop(walk);
            // The ceiling cell is taken only when the shot may land there; otherwise the last free
            // cell on the way remains the target.
            if (inPlay && (met == AimMeets::Free || met == AimMeets::Leaf)) walk.path.targetCell = cell;
            return walk.path;
        }
        if (!inPlay || !stored) continue;
        const AimMeets met = rules.meets(cell, walk);
        if (pass(walk, cell, met)) continue;
        if (grid.turning && met == AimMeets::Solid) landBeside(grid, rules, cell, walk);
        return walk.path;
    }
    return walk.path;
}
