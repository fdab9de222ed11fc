#include "game/shooter/aim_path.h"

#include "game/shell/node_helpers.h"

using engine::Vec2;

AimPath tracePath(const HexGrid& grid, Vec2 from, Vec2 towards, const std::function<AimMeets(PlateIdx)>& meets) {
    constexpr int kSteps = 1200;
    constexpr float kWall = 15;  // the shot turns before its rim leaves the screen
    const float right = grid.visibleSize.width - kWall;
    const float ceiling = grid.turning ? (is_18Bake() ? 1425.0f : 1265.0f) : grid.ceilingHeight();

    AimPath path;
    path.aimPoints = {from};
    path.aimEndPoint = {0, 0};
    auto stopAt = [&](Vec2 point) {
        path.aimEndPoint = point;
        path.aimPoints.push_back(point);
    };

    Vec2 offset;
    float signX = 1, signY = 1;
    for (int i = 0; i < kSteps; ++i) {
        Vec2 step{5 * towards.x / towards.y * signX, 5 * signY};
        while (step.x > 10) step = step * 0.5f;
        offset += step;
        Vec2 at = from + offset;

        if (at.x >= right || at.x <= kWall) {
            at.x = at.x >= right ? right : kWall;
            offset.x = at.x - from.x;
            signX = -signX;
            path.aimPoints.push_back(at);
            continue;
        }
        PlateIdx cell = grid.WelcomeIdxByPosition(at);
        if (at.y < -60) {
            stopAt(at);
            path.targetCell = cell;
            path.aimLeavesBottom = true;
            return path;
        }
        AimMeets met = grid.stored(cell) ? meets(cell) : AimMeets::Nothing;
        if (at.y >= ceiling) {
            at.y = ceiling;
            if (grid.turning) {
                signY = -signY;
                path.aimPoints.push_back(at);
                continue;
            }
            stopAt(at);
            if (met == AimMeets::Free && grid.plateIdxIsBackward(cell)) path.targetCell = cell;
            return path;
        }
        if (!grid.plateIdxIsBackward(cell) || met == AimMeets::Nothing) continue;
        if (met == AimMeets::Free) {
            path.targetCell = cell;
            continue;
        }
        stopAt(at);
        return path;
    }
    return path;
}
