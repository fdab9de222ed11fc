// What turns when a shot has removed something, and carries those around it on.
#include "game/shooter/shooter.h"

#include "game/bubbles/kinds.h"
#include "game/shell/sound.h"
#include "game/shooter/cloud_rider.h"

#include <array>
#include <map>

using namespace engine;

namespace {

using B = RelaxBubbleWhen;
using T = BubbleTypes;
using Way = HexGrid::Way;

constexpr float kTurn = 0.33f;
// Around a cell, clockwise.
constexpr std::array kRing{Way::UpperLeft, Way::UpperRight, Way::Right, Way::LowerRight, Way::LowerLeft, Way::Left};

bool isAxle(const B& bubble) { return bubble.type == T::Spinner || bubble.type == T::Gear; }

// What moves nobody else: shields, and the beams of lamps.
void turnInPlace(LayerWordShooter& shooter) {
    bool turns = false;
    shooter.eachBubble([&](B& bubble) {
        turns = turns || bubble.shieldAngle >= 0 || bubble.type == T::Rotator;
        bubble.TopicProtectRotate();
        if (bubble.type != T::Rotator) return;
        bubble.angle = (bubble.angle + 60 * bubble.turnDir + 360) % 360;
        bubble.bodyNode->run(ease(Ease::SineOut, rotateBy(kTurn, static_cast<float>(60 * bubble.turnDir))));
    });
    if (turns) playSoundHit("ob_nor_launch", false);
}

// A pointer goes on to the next plain bubble, and back when there is none.
void hopPointers(LayerWordShooter& shooter) {
    using enum HexGrid::Way;
    constexpr Way ahead[] = {Left, Right, LowerLeft, UpperRight, LowerRight, UpperLeft};  // by direction
    std::vector<B*> pointers;
    shooter.eachBubble([&](B& bubble) {
        if (bubble.pointerDir >= 0 && bubble.pointerDir < 6) pointers.push_back(&bubble);
    });
    bool hops = false;
    for (B* from : pointers)
        for (int direction : {from->pointerDir, from->pointerDir ^ 1}) {  // the odd ones lead back
            const PlateIdx cell = HexGrid::step({from->col, from->row}, ahead[direction]);
            B* to = shooter.inPlay(cell);
            if (!to || !to->SessionNormal() || to->pointerDir >= 0) continue;
            to->pointerDir = direction;
            from->pointerDir = -1;
            from->ScheduleDisplay();
            to->ScheduleDisplay();
            if (Node* pointer = to->bodyNode->child("pointer")) {
                pointer->setPosition((from->position() - to->position()) * (1 / shooter.bubbleScale));
                pointer->run(jumpTo(kTurn, {0, 0}, 50, 1));
                to->setZ(6);  // over those beside it, until the next redraw
            }
            hops = true;
            break;
        }
    if (hops) playSoundHit("ob_ope_chant", false);
}

}  // namespace

// Gears that stand side by side open their tracks to each other.
void LayerWordShooter::meshGears() {
    if (!kindsOnBoard.test(T::Gear)) return;
    eachBubble([this](B& gear) {
        if (gear.type != T::Gear) return;
        gear.count = 0;
        for (int side = 0; side < 6; ++side) {
            const PlateIdx cell = step({gear.col, gear.row}, wayAt(60 * side));
            if (plateIdxIsBackward(cell) && AiBubble(cell)->type == T::Gear) gear.count |= 1 << side;
        }
    });
}

namespace {

// Where the bubbles around gears and spinners go, by their cells. Nobody goes to two places, and no place is taken
// twice. Who cannot move keeps his cell, and blocks the one who wants it, and so on around the ring.
std::map<std::size_t, PlateIdx> ringMoves(const LayerWordShooter& shooter) {
    std::map<std::size_t, PlateIdx> moves;
    std::vector<char> wanted(static_cast<std::size_t>(shooter.rowCount * shooter.colCount));
    shooter.eachBubble([&](const B& axle) {
        if (!isAxle(axle)) return;
        const auto carries = [&](PlateIdx cell) {  // bosses and mirrors stand fast
            return shooter.plateIdxIsBackward(cell) && shooter.AiBubble(cell)->type != axle.type &&
                   kindOf(*shooter.AiBubble(cell)).repaintable;
        };
        for (int i = 0; i < 6; ++i) {
            const PlateIdx from = HexGrid::step({axle.col, axle.row}, kRing[static_cast<std::size_t>(i)]);
            const PlateIdx to =
                HexGrid::step({axle.col, axle.row}, kRing[static_cast<std::size_t>((i + axle.turnDir + 6) % 6)]);
            if (!carries(from) || !carries(to) || moves.count(shooter.indexOf(from)) || wanted[shooter.indexOf(to)])
                continue;
            moves[shooter.indexOf(from)] = to;
            wanted[shooter.indexOf(to)] = 1;
        }
    });
    while (std::erase_if(moves, [&](const auto& move) { return !moves.count(shooter.indexOf(move.second)); })) {
    }
    return moves;
}

void carryOn(LayerWordShooter& shooter, const std::map<std::size_t, PlateIdx>& moves) {
    const PlateIdx ridden = shooter.cloudRider ? shooter.cloudRider->riderTarget : PlateIdx{};
    std::vector<std::pair<B*, PlateIdx>> carried;
    for (const auto& [from, to] : moves)
        carried.emplace_back(
            shooter.AiBubble({static_cast<int>(from) % shooter.colCount, static_cast<int>(from) / shooter.colCount}),
            to);
    for (const auto& [bubble, to] : carried) {
        if (shooter.cloudRider && PlateIdx{bubble->col, bubble->row} == ridden) {
            shooter.cloudRider->riderTarget = to;
            shooter.cloudRider->riderNode->run(moveTo(kTurn, shooter.travel_guiGrand(to)));
        }
        shooter.enterCell(*bubble, to);
        bubble->run(moveTo(kTurn, shooter.travel_guiGrand(to)));
    }
}

}  // namespace

bool LayerWordShooter::plateAssociatedGearBubbles() {
    bool turned = false;
    eachBubble([&](const B& axle) {
        if (!isAxle(axle)) return;
        axle.bodyNode->run(rotateBy(kTurn, static_cast<float>(60 * axle.turnDir)));
        turned = true;
    });
    if (turned) {
        carryOn(*this, ringMoves(*this));
        playSoundHit("ob_ini_clean", false);
    }
    turnInPlace(*this);
    hopPointers(*this);
    return turned;
}
