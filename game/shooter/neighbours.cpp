// What a popped bubble does to those beside it: covers come off, ice breaks, ropes let go, blanks take its colour.
#include "game/shooter/shooter.h"

#include "game/bubbles/kinds.h"
#include "game/shell/sound.h"

#include <utility>

using namespace engine;

using B = RelaxBubbleWhen;
using I = BubbleItems;

// The sound is played once after the loop, however many covers came off.
void LayerWordShooter::PoliceCheckCloudNeihbours(PlateIdx cell) {
    bool uncovered = false;
    for (B* beside : RvalueSurroundBubbles(cell)) {
        if (!beside->items[I::Cover]) continue;
        beside->items[I::Cover] = false;
        beside->ScheduleDisplay();
        uncovered = true;
    }
    if (uncovered) playSoundHit("ob_fla_unboxing", false);
}

void LayerWordShooter::TombCheckIceNeihbours(PlateIdx cell) {
    for (B* beside : RvalueSurroundBubbles(cell)) {
        if (beside->items[I::Ice]) {
            beside->items[I::Ice] = false;
            beside->ScheduleDisplay();
        }
        // A box that is marked already is on its way out and must not be opened a second time.
        if (beside->type == BubbleTypes::BoosterBox && beside->markDelay == -1) openBoosterBox(*beside);
    }
}

// All that is tied together comes free at once.
void LayerWordShooter::UniversiadeRopeCheckMotherNeighbours(B* popped) {
    // The state is set to 0 before the neighbours are visited, and a 0 ends the call. Without that
    // order two tied neighbours would call each other without end.
    if (popped->ropeState <= 0) return;
    popped->ropeState = 0;
    popped->ScheduleDisplay();
    playSoundHit("ob_eve_dump", false);
    for (B* beside : RvalueSurroundBubbles({popped->col, popped->row})) UniversiadeRopeCheckMotherNeighbours(beside);
}

// Blanks that took a colour may have made new groups: those pop now. False when there was none.
bool LayerWordShooter::SliderCheckChangeTeamBubbles() {
    PainterClearPlatformBubblesTag();
    bool found = false;
    // The list is emptied before anything is removed, so cells that get recoloured later are kept
    // for the next call and not lost.
    for (PlateIdx cell : std::exchange(recolouredCells, {})) {
        B* bubble = AiBubble(cell);
        // A cell may have been emptied since, may still have no colour, or may belong to a group
        // marked from an earlier cell in this loop.
        if (!bubble || bubble->color() == BubbleColors::None || bubble->markDelay != -1) continue;
        // Groups of three or more count. The marking stands to the left of the "or" on purpose:
        // the other way round, the first group found would keep later ones from being marked.
        found = TypeMarkNeighboursWithCompiler(cell, bubble, 3, 0, false) > 2 || found;
    }
    if (found) plateRemoveWormBubbles(true);
    PainterClearPlatformBubblesTag();
    return found;
}

namespace {

void feelPop(LayerWordShooter& shooter, B& beside, const B& popped) {
    // All three are read before anything changes, so one pop can take off vine, helmet and lock
    // together, with a single redraw at the end. A lock goes from 2 to 1 only if the popped bubble
    // has no rope of its own; a later pop does not take it from 1 to 0 here.
    const bool vine = beside.topVineState > 0, helmet = beside.items[I::Helmet],
               locked = beside.ropeState == 2 && popped.ropeState < 1;
    if (vine) beside.topVineState = 0;
    if (helmet) {
        beside.items[I::Helmet] = false;
        playSoundHit("ob_abs_temporary", false);
        shooter.LandShowSkeletonEffect("new_work/new_classify/casque.skel", "blast1", 0.5f, beside.position());
    }
    if (locked) {
        beside.ropeState = 1;
        playSoundHit("ob_eve_dump", false);
        ShooterEffects::FontShowEffect(shooter.gridTopNode, "parallel/fram_happily.csb", beside.position(), 60, 60);
    }
    if (vine || helmet || locked) beside.ScheduleDisplay();
}

}  // namespace

// The neighbour's own kind answers first and still sees its vine, helmet and rope as they were;
// feelPop takes them off afterwards. Bubbles for which counts() is false leave their neighbours
// alone.
void LayerWordShooter::LanternCheckChangeNeihbours(B* popped) {
    if (!counts(*popped)) return;
    for (B* beside : RvalueSurroundBubbles({popped->col, popped->row})) {
        if (auto takes = kindOf(*beside).besidePop) takes(*this, *beside, *popped);
        feelPop(*this, *beside, *popped);
    }
}
