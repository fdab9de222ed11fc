// What turns when a shot has removed something, and carries those around it on.
#include "game/shooter/shooter.h"

#include "game/shell/sound.h"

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

}  // namespace

bool LayerWordShooter::plateAssociatedGearBubbles() {
    bool turned = false;
    // Where each cell's bubble wants to go. Nobody wants to two places, and no place is wanted twice.
    std::map<std::size_t, PlateIdx> moves;
    std::vector<char> wanted(static_cast<std::size_t>(rowCount * colCount));
    eachBubble([&](B& axle) {
        if (axle.type != T::Spinner) return;
        turned = true;
        axle.bodyNode->run(rotateBy(kTurn, static_cast<float>(60 * axle.turnDir)));
        const auto carries = [&](PlateIdx cell) {
            return plateIdxIsBackward(cell) && AiBubble(cell)->type != axle.type;
        };
        for (int i = 0; i < 6; ++i) {
            const PlateIdx from = step({axle.col, axle.row}, kRing[static_cast<std::size_t>(i)]);
            const PlateIdx to = step({axle.col, axle.row}, kRing[static_cast<std::size_t>((i + axle.turnDir + 6) % 6)]);
            if (!carries(from) || !carries(to) || moves.count(indexOf(from)) || wanted[indexOf(to)]) continue;
            moves[indexOf(from)] = to;
            wanted[indexOf(to)] = 1;
        }
    });
    // Who cannot move keeps his cell, and blocks the one who wants it, and so on around the ring.
    while (std::erase_if(moves, [&](const auto& move) { return !moves.count(indexOf(move.second)); })) {
    }

    const PlateIdx rider = riderTarget;
    std::vector<std::pair<B*, PlateIdx>> carried;
    for (const auto& [from, to] : moves)
        carried.emplace_back(AiBubble({static_cast<int>(from) % colCount, static_cast<int>(from) / colCount}), to);
    for (const auto& [bubble, to] : carried) {
        if (riderNode && PlateIdx{bubble->col, bubble->row} == rider) {
            riderTarget = to;
            riderNode->run(moveTo(kTurn, travel_guiGrand(to)));
        }
        grid[static_cast<std::size_t>(to.row)][static_cast<std::size_t>(to.col)] = bubble;
        bubble->col = to.col;
        bubble->row = to.row;
        bubble->run(moveTo(kTurn, travel_guiGrand(to)));
    }
    if (turned) playSoundHit("ob_ini_clean", false);
    return turned;
}
