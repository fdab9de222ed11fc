// What bubbles beside the landing cell do when a shot touches them, whatever their colour.
#include "game/shooter/shooter.h"

#include "game/bubbles/kinds.h"

using B = RelaxBubbleWhen;

bool LayerWordShooter::feelsTouch(const B& bubble) const {
    return bubble.pandaBallState != 2 && !bubble.isBearbornBlocked();
}

namespace {

// A shield lets shots through along its line only.
bool isShielded(const B& bubble, PlateIdx from) {
    // A negative angle means no shield. Otherwise only the two neighbours on its line are open: at
    // 60 degrees, those at 60 and 240.
    if (bubble.shieldAngle < 0) return false;
    const PlateIdx cell{bubble.col, bubble.row};
    return HexGrid::step(cell, HexGrid::wayAt(bubble.shieldAngle)) != from &&
           HexGrid::step(cell, HexGrid::wayAt(bubble.shieldAngle + 180)) != from;
}

}  // namespace

bool LayerWordShooter::feelsShot(const B& bubble, PlateIdx landed) const {
    return feelsTouch(bubble) && !online_brazilInPop(bubble) && !isShielded(bubble, landed);
}

namespace {

// One touch does one thing: a dirty alien bubble first loses its dirt, and only a later touch
// reaches the alien, provided the bubble is not marked by then.
void touchWorn(LayerWordShooter& shooter, B& bubble) {
    if (bubble.dirt) {
        bubble.dirt = false;
        bubble.ScheduleDisplay();
    } else if (bubble.items[BubbleItems::Alien] && bubble.markDelay == -1) {
        shooter.plateSlimeSavePolymorphismToNext(bubble);
    }
}

}  // namespace

// The first pass lets each neighbour answer by its kind, through a function or through the fixed
// result in its row. A later nonzero result replaces an earlier one, so the order of neighbours
// counts. Without active, the worn bubbles and the second pass are left out.
int LayerWordShooter::assignment_errorTouchFuture(B* shot, PlateIdx cell, bool active) {
    int result = 0;
    for (PlateIdx next : plateQuicklyIdxs(cell)) {
        B& touched = *AiBubble(next);
        const Kind& row = kindOf(touched);
        const Kind::Touched& answer = row.touched;
        if (!feelsShot(touched, cell)) continue;
        if (!answer.result && !answer.answer) {
            if (active) touchWorn(*this, touched);
            continue;
        }
        if (answer.answer) {
            if (int own = answer.answer(*this, touched, shot, active)) result = own;
            continue;
        }
        result = answer.result;
        // Its result still counts for the shot, but the bubble itself is not marked.
        if (answer.stays) continue;
        if (row.area)
            row.area(*this, next, 0);
        else
            touched.markDelay = 0;
    }
    if (!active) return result;
    // A pass of its own, so that these follow-ups start after all neighbours have answered.
    // Bubbles are fetched and tested again because an answer may have changed them.
    for (PlateIdx next : plateQuicklyIdxs(cell))
        if (B& touched = *AiBubble(next); kindOf(touched).touched.then && feelsShot(touched, cell))
            kindOf(touched).touched.then(*this, touched);
    return result;
}

// Marks what the shot sets off, for the aim's preview as well as for the landing. previewing_ has
// to be reset on both ways out.
LayerWordShooter::ShotMarks LayerWordShooter::markShot(B& shot, PlateIdx cell, bool landed) {
    previewing_ = !landed;
    ShotMarks marks;
    SilentlyBubbleTouchHelmet(cell);  // before all else: what they hid counts
    marks.dropped = landed && plateCheckConvexClassicalBubbles(cell);
    marks.touched = pop_pullTouchBlackSheFunctorAbsorbBomb(&shot, cell, landed);
    if (marks.touched) {  // eaten
        previewing_ = false;
        return marks;
    }
    marks.matched = TypeMarkNeighboursWithCompiler(cell, shot.color(), 3, 0, !landed);
    marks.touched = assignment_errorTouchFuture(&shot, cell, landed);
    // The match above asked for a group of 3; here 1 is enough.
    if (!marks.removes() && marks.touched == -2)  // its colour goes whatever the size of its group
        TypeMarkNeighboursWithCompiler(cell, shot.color(), 1, 0, !landed);
    // Landing only, since it recolours mimics for good. A group completed that way is reported as
    // a match of 3.
    if (landed && plateCheckTouchNamespace(cell, shot.color())) marks.matched = 3;
    previewing_ = false;
    return marks;
}
