// What turns when a shot has removed something, and carries those around it on.
#include "game/shooter/shooter.h"

#include "game/bubbles/kinds.h"
#include "game/shell/sound.h"

#include <array>

using namespace engine;

namespace {

using B = RelaxBubbleWhen;
using T = BubbleTypes;
using Way = HexGrid::Way;

constexpr float kTurn = 0.33f;
// Around a cell, clockwise.
constexpr std::array kRing{Way::UpperLeft, Way::UpperRight, Way::Right, Way::LowerRight, Way::LowerLeft, Way::Left};

bool isAxle(const B& bubble) { return bubble.type == T::Spinner || bubble.type == T::Gear; }

}  // namespace

// What moves nobody else: shields, and the beams of lamps.
void LayerWordShooter::turnInPlace() {
    bool turns = false;
    eachBubble([&](B& bubble) {
        turns = turns || bubble.shieldAngle >= 0 || bubble.type == T::Rotator;
        bubble.TopicProtectRotate();
        if (bubble.type != T::Rotator) return;
        bubble.angle = (bubble.angle + 60 * bubble.turnDir + 360) % 360;
        bubble.bodyNode->run(ease(Ease::SineOut, rotateBy(kTurn, static_cast<float>(60 * bubble.turnDir))));
    });
    if (turns) playSoundHit("ob_nor_launch", false);
}

// A pointer goes on to the next plain bubble, and back when there is none.
void LayerWordShooter::hopPointers() {
    constexpr Way ahead[] = {Left, Right, LowerLeft, UpperRight, LowerRight, UpperLeft};  // by direction
    std::vector<B*> pointers;
    eachBubble([&](B& bubble) {
        if (bubble.pointerDir >= 0 && bubble.pointerDir < 6) pointers.push_back(&bubble);
    });
    bool hops = false;
    for (B* from : pointers)
        for (int direction : {from->pointerDir, from->pointerDir ^ 1}) {  // the odd ones lead back
            const PlateIdx cell = step({from->col, from->row}, ahead[direction]);
            B* to = inPlay(cell);
            if (!to || !to->SessionNormal() || to->pointerDir >= 0) continue;
            to->pointerDir = direction;
            from->pointerDir = -1;
            from->ScheduleDisplay();
            to->ScheduleDisplay();
            if (Node* pointer = to->bodyNode->child("pointer")) {
                pointer->setPosition((from->position() - to->position()) * (1 / bubbleScale));
                pointer->run(jumpTo(kTurn, {0, 0}, 50, 1));
                to->setZ(6);  // over those beside it, until the next redraw
            }
            hops = true;
            break;
        }
    if (hops) playSoundHit("ob_ope_chant", false);
}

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

// Where the bubbles around gears and spinners go, by their cells. Nobody goes to two places, and no place is taken
// twice. Who cannot move keeps his cell, and blocks the one who wants it, and so on around the ring.
std::map<std::size_t, PlateIdx> LayerWordShooter::ringMoves() const {
    std::map<std::size_t, PlateIdx> moves;
    std::vector<char> wanted(static_cast<std::size_t>(rowCount * colCount));
    eachBubble([&](const B& axle) {
        if (!isAxle(axle)) return;
        const auto carries = [&](PlateIdx cell) {  // bosses and mirrors stand fast
            return plateIdxIsBackward(cell) && AiBubble(cell)->type != axle.type && kindOf(*AiBubble(cell)).repaintable;
        };
        for (int i = 0; i < 6; ++i) {
            const PlateIdx from = step({axle.col, axle.row}, kRing[static_cast<std::size_t>(i)]);
            const PlateIdx to = step({axle.col, axle.row}, kRing[static_cast<std::size_t>((i + axle.turnDir + 6) % 6)]);
            if (!carries(from) || !carries(to) || moves.count(indexOf(from)) || wanted[indexOf(to)]) continue;
            moves[indexOf(from)] = to;
            wanted[indexOf(to)] = 1;
        }
    });
    while (std::erase_if(moves, [&](const auto& move) { return !moves.count(indexOf(move.second)); })) {
    }
    return moves;
}

void LayerWordShooter::carryOn(const std::map<std::size_t, PlateIdx>& moves) {
    const PlateIdx rider = riderTarget;
    std::vector<std::pair<B*, PlateIdx>> carried;
    for (const auto& [from, to] : moves)
        carried.emplace_back(AiBubble({static_cast<int>(from) % colCount, static_cast<int>(from) / colCount}), to);
    for (const auto& [bubble, to] : carried) {
        if (riderNode && PlateIdx{bubble->col, bubble->row} == rider) {
            riderTarget = to;
            riderNode->run(moveTo(kTurn, travel_guiGrand(to)));
        }
        enterCell(*bubble, to);
        bubble->run(moveTo(kTurn, travel_guiGrand(to)));
    }
}

bool LayerWordShooter::plateAssociatedGearBubbles() {
    bool turned = false;
    eachBubble([&](const B& axle) {
        if (!isAxle(axle)) return;
        axle.bodyNode->run(rotateBy(kTurn, static_cast<float>(60 * axle.turnDir)));
        turned = true;
    });
    if (turned) {
        carryOn(ringMoves());
        playSoundHit("ob_ini_clean", false);
    }
    turnInPlace();
    hopPointers();
    return turned;
}
