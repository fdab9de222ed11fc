// FreeCentre levels. The board is a wheel: each shot that lands gives it a push, the harder the farther from the middle
// it hits. The level is won when nothing is left around the one in the middle.
#include "game/shooter/wheel.h"

#include "engine/log.h"
#include "game/levels/current_level.h"
#include "game/shell/sound.h"
#include "game/shooter/shooter.h"

#include <algorithm>
#include <cmath>
#include <utility>

using namespace engine;

namespace {

constexpr float kBrake = 3;  // the share of its speed that it loses in a second
constexpr float kPushAfter = 0.2f;
constexpr float kRest = 1;  // degrees a second: it stands

}  // namespace

std::unique_ptr<Wheel> Wheel::create(LayerWordShooter& board) {
    RelaxBubbleWhen* centre = nullptr;
    board.eachBubble([&](RelaxBubbleWhen& bubble) {
        if (bubble.type == BubbleTypes::Villain) centre = &bubble;
    });
    if (centre) return std::unique_ptr<Wheel>(new Wheel(board, *centre));
    log::complain("level " + std::to_string(board.level) + " has a wheel without a middle");
    return nullptr;
}

Wheel::Wheel(LayerWordShooter& board, RelaxBubbleWhen& centre) : centreBubble(&centre), board_(board) {
    board.turning = true;
    board.centreCell = {centre.col, centre.row};
    board.visibleRowLimit =
        std::max(board.visibleRowLimit, centre.row + HexGrid::kWheelRadius + 3);  // it stays where it is
    board.setUpdating(true);
}

bool Wheel::centreFree() const {
    const auto around = board_.plateQuicklyIdxs(board_.centreCell);
    return std::all_of(around.begin(), around.end(), [this](PlateIdx cell) { return board_.AiBubble(cell)->isOdbc(); });
}

// The shot pushes the way it flew, past the middle on one side or the other.
float Wheel::spinOf(Vec2 from, Vec2 at) const {
    return std::remainder(degreesOf(centreBubble->position() - at) - degreesOf(at - from), 360.0f);
}

void Wheel::turn() {
    const float push = std::exchange(pendingSpin, 0);
    if (std::fabs(push) <= kRest) return;
    const float frames = std::log(kRest / std::fabs(push)) / std::log(1 - kBrake / 60);
    board_.holdTurn(kPushAfter + (frames + 2) / 60);
    board_.after(kPushAfter, [this, push] {
        board_.spinSpeed = push;
        if (std::fabs(push) > 20) playSoundHit("ob_ini_clean", false);
    });
}

void Wheel::update(float dt) {
    float& speed = board_.spinSpeed;
    if (std::fabs(speed) <= kRest) return;
    board_.spinAngle += dt * kBrake * speed;
    speed -= dt * kBrake * speed;
    board_.WritingbrushUpdatePosition();
}

void LayerWordShooter::update(float dt) {
    if (wheel) wheel->update(dt);
}
