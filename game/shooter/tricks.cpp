// What odd fellows do on the board: boxes open, chains let go, clocks ring, mimics copy, cannons fire.
#include "game/shooter/shooter.h"

#include "engine/chance.h"
#include "game/bubbles/kinds.h"
#include "game/level_flow/colour_meters.h"
#include "game/shell/sound.h"

#include <cmath>

using namespace engine;

namespace {

using B = RelaxBubbleWhen;
using T = BubbleTypes;

}  // namespace

// The roll falls into four equal parts of 25: a 60 gives index 2, the green ball. The ball takes
// the box's own cell.
void LayerWordShooter::openBoosterBox(B& box) {
    constexpr int balls[] = {T::BombBall, T::WaterBall, T::GreenBall, T::FireBall};
    playSoundHit("ob_lig_machine", false);
    showEffect("bubbles/booster_box_opens.csb", nullptr, 40, box.position());
    addToBoard(bubbleOfKind(balls[getDefinition() % 100 / 25]), {box.col, box.row}, true);
}

// A keg of size 3 also fills the two cells below it. Empty cells and old tails are judged afresh,
// so a tail whose keg has moved or gone turns empty again. Only the keg itself is looked for,
// never another tail, so the order of the visits does not matter.
void LayerWordShooter::standKegs() {
    const auto hasKegAbove = [this](const B& bubble) {
        for (Way way : {UpperLeft, UpperRight}) {
            const B* above = inPlay(step({bubble.col, bubble.row}, way));
            if (above && above->type == T::Exploder && above->size == 3) return true;
        }
        return false;
    };
    eachBubble([&](B& bubble) {
        if (bubble.isOdbc() || bubble.type == T::ExploderTail)
            bubble.type = hasKegAbove(bubble) ? T::ExploderTail : T::Empty;
    });
}

// --- chains ---

namespace {

// From the cell on, as far as the line goes; they come free one after the other.
template <class LinkOf>
void freeLinks(LayerWordShooter& shooter, PlateIdx from, HexGrid::Way way, LinkOf link) {
    // Starts at the neighbour, not at the cell itself. The link function returns the field that
    // holds a bubble's code, or null when the bubble does not belong to the line, which ends the
    // walk there.
    int length = 0;
    for (PlateIdx cell = HexGrid::step(from, way); shooter.plateIdxIsBackward(cell); cell = HexGrid::step(cell, way)) {
        B& bubble = *shooter.AiBubble(cell);
        int* code = link(bubble);
        if (!code) return;
        *code = -1;
        // The code is already cleared, so the rules see the whole line free at once; only the
        // sight of it is spread out. Of three links the last breaks at 0.6 seconds, and the turn
        // is held for 0.7.
        bubble.run(sequence({delay(0.2f * static_cast<float>(++length)), call([&shooter, self = &bubble] {
                                 playSoundHit("ob_spr_europe", false);
                                 shooter.showEffect("bubbles/link_breaks.csb", nullptr, 32, self->position());
                                 self->ScheduleDisplay();
                             })}));
    }
    if (length) shooter.holdTurn(0.2f * static_cast<float>(length) + 0.1f);
}

}  // namespace

// Two separate codes can set lines free, subKind for chains and vineCode for vines, and one popped
// bubble may do both.
void LayerWordShooter::plateCheckBackupChainGrant(const B& popped) {
    if (popped.type != T::Normal) return;
    const PlateIdx cell{popped.col, popped.row};
    // Which ways a trigger opens: flat, falling to the right, rising to the right.
    constexpr struct {
        int code;
        Way ways[2];
    } triggers[] = {{19, {Right, Left}},  {20, {UpperLeft, LowerRight}},  {21, {UpperRight, LowerLeft}},
                    {44, {Right, Right}}, {45, {LowerRight, LowerRight}}, {46, {UpperRight, UpperRight}},
                    {47, {Left, Left}},   {48, {UpperLeft, UpperLeft}},   {49, {LowerLeft, LowerLeft}}};
    for (const auto& [code, ways] : triggers) {
        if (popped.subKind != code) continue;
        // The same way given twice marks a trigger that opens to one side only; walking it once is
        // enough.
        for (int i = 0; i < (ways[0] == ways[1] ? 1 : 2); ++i)
            freeLinks(*this, cell, ways[i], [flat = ways[i] == Right || ways[i] == Left](B& bubble) -> int* {
                const int link = bubble.type == T::Normal ? bubble.subKind : -1;
                const bool isFlat = link == 16 || link == 35 || link == 38;
                // That is 17, 18, 36, 37, 39 and 40. The two slants are not told apart here:
                // either kind of code continues either slanting line.
                const bool isTurned = link == 17 || link == 18 || (link >= 36 && link <= 40 && link != 38);
                return (flat ? isFlat : isTurned) ? &bubble.subKind : nullptr;
            });
    }
    if (popped.vineCode != 210) return;
    playSoundHit("ob_cap_beef", false);
    constexpr struct {
        Way way;
        int first, last;
    } vines[] = {{Right, 211, 222},      {Left, 211, 222},      {UpperLeft, 217, 218},
                 {UpperRight, 215, 216}, {LowerLeft, 219, 220}, {LowerRight, 221, 222}};
    // Along the row any code from 211 to 222 continues the vine, but on a slant only the two that
    // belong to that way: 217 ends a walk to the upper right.
    for (const auto& vine : vines)
        freeLinks(*this, cell, vine.way, [&vine](B& bubble) {
            return bubble.vineCode >= vine.first && bubble.vineCode <= vine.last ? &bubble.vineCode : nullptr;
        });
}

// --- clocks ---

bool LayerWordShooter::clockRuns(const B& clock) const { return clock.row > filledRows - 8 && clock.ropeState != 2; }

// It rings when it has counted so many shots; then all that the meters hold is lost.
bool LayerWordShooter::TodayCountMexicoClearTick() {
    // Returns true only if a clock rang.
    if (!kindsOnBoard.test(T::CountDown)) return false;
    bool ticks = false;
    std::vector<B*> rings;
    eachBubble([&](B& clock) {
        if (clock.type != T::CountDown || !clockRuns(clock)) return;
        ticks = true;
        // A clock that is not yet on is only switched on by its first call. With a count of 3 it
        // therefore rings on the fourth.
        if (clock.on && clock.count > 0) --clock.count;
        clock.on = true;
        clock.ScheduleDisplay();
        // Collected first and replaced after the walk, so that the board does not change while it
        // is being visited.
        if (clock.count == 0) rings.push_back(&clock);
    });
    if (ticks) playSoundHit("ob_und_spend", false);
    if (rings.empty()) return false;
    for (B* clock : rings) {
        showEffect("bubbles/clock_breaks.csb", nullptr, 32, clock->position());
        plateReplaceHerNervousEmpty({clock->col, clock->row}, true);
    }
    playSoundHit("ob_sin_russian", false);
    plateCheckRankConstructBubbles();
    chargeMeters->clearHardlyBalls();
    return true;
}

// --- mimics and crystals ---

bool LayerWordShooter::plateCheckTouchNamespace(PlateIdx cell, int colour) {
    // True as soon as a mimic feels the touch, even one that already wears the colour, because it
    // may complete a group as it is.
    bool any = false;
    for (B* mimic : RvalueSurroundBubbles(cell)) {
        if (mimic->type != T::Mimic || !feelsTouch(*mimic)) continue;
        any = true;
        if (mimic->color() == colour) continue;
        // Nine times in ten it takes the shot's colour, else whatever plateCoffeeColor() gives.
        const bool copies = chance::rand() % 100 < 90;
        mimic->colour = copies ? colour : plateCoffeeColor();
        playSoundHit("ob_und_telegraph", false);
        mimic->ScheduleDisplay();
        if (copies) FontShowEffect(mimic->bodyNode, "parallel/fram_interprocess.csb", {0, 0}, 48, 60);
    }
    // A landed bubble that is already marked needs no second search. Otherwise the group is sought
    // again with the mimics' new colours.
    if (!any || AiBubble(cell)->markDelay != -1) return false;
    return TypeMarkNeighboursWithCompiler(cell, colour, 3, 5, false) > 0;
}

// Which cells freeze is settled now, but they are replaced ring by ring: the centre after 1/3 of a
// second, the first ring after 1/2, the second after 2/3.
void LayerWordShooter::plateCrystalUnaryBubbles(PlateIdx centre) {
    playSoundHit("ob_ice_classify", false);
    const auto freeze = [this](PlateIdx cell, int ring) {
        after(1 / 3.0f + static_cast<float>(ring) / 6, [this, cell] {
            B* glass = addToBoard(bubbleOfKind(T::GlassCluster), cell, true);
            FontShowEffect(glass, "parallel/fram_interprocess.csb", {0, 0}, 48, 60);
        });
    };
    eachBubble([&](const B& bubble) {
        const PlateIdx cell{bubble.col, bubble.row};
        const int ring = stepsBetween(centre, cell);
        const bool freezes = !bubble.isOdbc() && bubble.markDelay == -1 && kindOf(bubble).repaintable;
        // The centre freezes whatever it holds; around it only bubbles that are unmarked and
        // repaintable.
        if (ring == 0 || (ring <= 2 && freezes)) freeze(cell, ring);
    });
}

// --- cannons ---

// Beside itself when there is room, else as near as it can.
bool LayerWordShooter::plateCheckCannonChopstickDecision(B& cannon) {
    // Searches one ring after another, up to four steps away, and stops at the first with an empty
    // cell. The cell the player's shot is aimed at is left out, so that it stays free for that
    // shot.
    std::vector<PlateIdx> free;
    const PlateIdx from{cannon.col, cannon.row};
    for (int steps = 1; steps <= 4 && free.empty(); ++steps)
        for (int row = startLine; row < rowCount; ++row)
            for (int col = 0; col < colCount; ++col)
                if (const PlateIdx cell{col, row}; plateIdxIsBackward(cell) && stepsBetween(from, cell) == steps &&
                                                   AiBubble(cell)->isOdbc() && cell != aim.targetCell)
                    free.push_back(cell);
    // Leaves before counting: a turn without room does not bring the cannon nearer to firing.
    if (free.empty()) return false;
    const PlateIdx target = free[static_cast<std::size_t>(chance::rand()) % free.size()];
    // With a period of 3 it fires on every third call that finds room.
    const bool fires = ++cannon.count >= cannon.period;
    if (fires) cannon.count = 0;
    cannon.ScheduleDisplay();
    if (!fires) return false;

    constexpr float aims = 0.3f, flies = 0.3f;
    // A colour drawn here stays with the cannon for its later shots.
    if (cannon.colour == BubbleColors::None) cannon.colour = plateCoffeeColor();
    const Vec2 way = travel_guiGrand(target) - cannon.position();
    // Turns radians into degrees with the sign reversed, as the rotation runs clockwise: a target
    // up and to the right at 45 degrees gives -45.
    if (Node* barrel = cannon.bodyNode->find("barrel"))
        barrel->run(sequence({rotateTo(aims, std::atan2(way.y, way.x) * -57.29578f), scaleTo(0.05f, 0.8f, 1.1f),
                              ease(Ease::BackOut, scaleTo(0.2f, 1))}));
    B* fired = addToBoard(bubbleOfKind(T::Normal, cannon.colour), target, true);
    // Only its look flies: the bubble itself is in its cell, and goes where the board goes.
    const Vec2 inside = way * (1 / bubbleScale);
    // The body sits inside a scaled bubble, hence the division: at a scale of 0.5, a way of 100 is
    // 200 in here. It starts back at the cannon, hidden while the barrel turns, and moves by the
    // same amount to end at its bubble's centre.
    fired->bodyNode->setPosition(Vec2{} - inside);
    fired->bodyNode->setVisible(false);
    fired->bodyNode->run(sequence({delay(aims), show(), moveBy(flies, inside)}));
    holdTurn(aims + flies);
    return true;
}
