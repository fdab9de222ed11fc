// What turns a shot aside: bars that throw it back, fans whose wind carries it, lamps in whose beam nothing is taken.
#include "game/shooter/shooter.h"

#include <cmath>

using namespace engine;

namespace {

using B = RelaxBubbleWhen;
using T = BubbleTypes;

// The slope of a way at this angle, kept from being quite flat or upright.
float slopeAt(float degrees, float height) {
    // Near 0 or 180 degrees the tangent is close to 0 and the sideways part would grow without
    // bound, so the angle is moved 5 degrees away: 3 becomes 8, 357 becomes 352, 178 becomes 173.
    // At 45 degrees a height of 500 gives 500 sideways.
    if (std::fabs(degrees) < 5) degrees += degrees >= 0 ? 5 : -5;
    if (degrees > 355) degrees -= 5;
    if (std::fabs(std::fabs(degrees) - 180) < 5) degrees += degrees < 180 ? -5 : 5;
    return height / std::tan(degrees * kPi / 180);
}

}  // namespace

// --- bars ---

namespace {

// A bar in the cell itself goes first. Otherwise it is the farthest neighbouring bar whose middle
// is still within three quarters of a bubble from the shot, or null.
const B* barNear(const LayerWordShooter& shooter, PlateIdx cell, Vec2 at) {
    if (shooter.AiBubble(cell)->type == T::Bouncer) return shooter.AiBubble(cell);
    const B* found = nullptr;
    float farthest = 0;
    for (const B* next : shooter.RvalueSurroundBubbles(cell)) {
        const float away = (shooter.travel_guiGrand({next->col, next->row}) - at).length();
        if (next->type != T::Bouncer || away >= 0.75f * shooter.bubbleSize || away <= farthest) continue;
        farthest = away;
        found = next;
    }
    return found;
}

}  // namespace

// True is returned only for the two special balls at a bar. An ordinary bounce changes the walk
// and still returns false, so the result does not tell whether the shot has turned.
bool LayerWordShooter::WindowsLineFindCanBounce(PlateIdx cell, AimWalk& walk) const {
    const B* bar = barNear(*this, cell, walk.at);
    if (!bar) {
        if (walk.missedBars++ >= 1) walk.lastBar = AimWalk::kNoBar;
        return false;
    }
    if (loadedKind() == T::BlueBall || loadedKind() == T::BirdBall) return true;
    if (bar->angle == walk.lastBar) return false;  // not twice by the same one
    walk.lastBar = bar->angle;
    const Vec2 middle = travel_guiGrand({bar->col, bar->row});
    float side = degreesOf(walk.at - middle);  // where the shot is, seen from the bar
    // Brings the angle into the range above 0 up to 360; straight to the right is 360, not 0.
    if (side <= 0) side += 360;
    const float way = degreesOf({walk.towards.x * walk.signX, walk.towards.y});
    const bool fromWall = walk.lastWall != Vec2{-1, -1}, leftWall = fromWall && walk.lastWall.x <= middle.x;
    const auto head = [&](Vec2 towards) {
        // The new direction carries its own sign, so the old mirroring is taken off. signY is left
        // as it was.
        walk.signX = 1;
        walk.towards = towards;
    };
    const auto lean = [&](bool right) {
        head({right ? std::fabs(walk.towards.x) : -std::fabs(walk.towards.x), walk.towards.y});
    };
    if (bar->angle == 0) {
        if (bar->size == 1 && side > 110 && side < 250)
            head({-500, 50});
        else if (bar->size == 3 && (side > 290 || side < 70))
            head({1000, 100});
        else
            walk.signY = -walk.signY;
    } else if (bar->angle == 60) {
        if (bar->size == 3 && (side < 10 || (side > 240 && side < 360))) {
            head({50, 500});
            walk.signY = -1;
        } else {
            if (way + 60 > 0 && way + 60 < 90) walk.signY = -1;
            // Mirrors the way in the bar: straight up, 90, becomes 150, and a height of 500 gives
            // about -866 sideways, so the shot leaves to the left.
            const float turned = 240 - way;
            walk.towards.x = slopeAt(turned > 360 ? turned - 360 : turned, walk.towards.y);
            if (side > 90 && side < 260) lean(false);
            if (fromWall && leftWall)
                lean(false);
            else if (fromWall && (side < 120 || side > 300))
                lean(true);
        }
    } else {
        // The other tilt, mirrored in the same manner: 90 gives back 30 and turned 390, which
        // wraps to 30, or about 866 to the right for a height of 500.
        const float back = way - 60 < 0 ? way + 300 : way - 60, turned = 360 - back + 60;
        if (side > 60 && side < 150) {
            walk.towards.y = std::fabs(walk.towards.y);
            walk.signY = 1;
        }
        walk.towards.x = slopeAt(turned > 360 ? turned - 360 : turned, walk.towards.y);
        if (bar->size == 1 && side > 240 && side < 300) {
            walk.signY = -1;
            walk.towards = {50, 500};
        }
        if (side > 90 && side < 150) walk.signY = -walk.signY;
        // The order of these three matters, as the last that applies wins: at side 65 the first
        // leans left and the second right, so the shot goes right.
        if (side > 60 && side < 240) lean(false);
        if (side > 240 || side < 70) lean(true);
        if (fromWall && !leftWall) lean(true);
    }
    walk.turnHere();
    return false;
}

// --- fans ---

void LayerWordShooter::plateFanMarkSchedule() {
    if (!kindsOnBoard.test(T::Fan)) return;
    // All winds are cleared in a pass of their own, since each fan writes into cells away from
    // itself and clearing along the way would wipe out another's.
    eachBubble([](B& bubble) { bubble.wind = -1; });
    eachBubble([this](B& fan) {
        if (fan.type != T::Fan) return;
        constexpr int reach = 20;
        const auto open = [this](PlateIdx cell) { return plateIdxIsBackward(cell) && AiBubble(cell)->isOdbc(); };
        fan.count = 0;
        for (PlateIdx cell = step({fan.col, fan.row}, wayAt(fan.angle)); fan.on && fan.count < reach && open(cell);
             cell = step(cell, wayAt(fan.angle))) {
            ++fan.count;
            // The last open cell before an obstacle is counted but gets no wind: with three open
            // cells the count is 3 and the first two blow. A shot is still carried into the third
            // and comes to rest there.
            if (open(step(cell, wayAt(fan.angle)))) AiBubble(cell)->wind = fan.angle;
        }
        fan.ScheduleDisplay();
    });
}

// The wind takes the shot along to where it ends; where it meets another, the shot goes on with that one.
bool LayerWordShooter::aimLineFindOverloadedFlush(PlateIdx cell, AimWalk& walk) const {
    int wind = AiBubble(cell)->isOdbc() ? AiBubble(cell)->wind : -1;
    if (wind < 0) return false;
    const auto corner = [&](PlateIdx where) {
        walk.at = travel_guiGrand(where);
        walk.turnHere();
    };
    corner(cell);
    // Fans can blow in a ring, so the number of moves is capped.
    for (int moves = 0; moves < 200 && wind >= 0; ++moves) {
        const PlateIdx next = step(cell, wayAt(wind));
        if (!plateIdxIsBackward(next) || !AiBubble(next)->isOdbc()) break;
        cell = next;
        const int there = AiBubble(cell)->wind;
        if (there == wind) continue;
        corner(cell);
        if (there >= 0 && there + wind == 180) break;  // head on
        wind = there;
    }
    // Corners are noted only where the wind changes, so a straight run that was stopped still
    // needs its last point.
    if (walk.at != travel_guiGrand(cell)) corner(cell);
    walk.path.targetCell = cell;
    walk.path.aimEndPoint = walk.at;
    return true;
}

// --- lamps ---

bool LayerWordShooter::online_brazilInPop(const B& bubble) const {
    if (!kindsOnBoard.test(T::Rotator)) return false;
    for (int angle = 0; angle < 360; angle += 60) {
        PlateIdx cell{bubble.col, bubble.row};
        for (int away = 1; away <= 2; ++away) {
            cell = step(cell, wayAt(angle));
            const B* lamp = inPlay(cell);
            // The beam runs both ways from the lamp, hence the remainder by 180: a lamp at 240
            // matches the directions 60 and 240. A bubble between does not shade the one behind
            // it.
            if (lamp && lamp->type == T::Rotator && lamp->angle % 180 == angle % 180) return true;
        }
    }
    return false;
}
