// FreeCentre levels. The board is a wheel: each shot that lands gives it a push, the harder the farther from the middle
// it hits. The level is won when nothing is left around the one in the middle.
#include "game/shooter/shooter.h"

#include "engine/log.h"
#include "game/levels/current_level.h"
#include "game/shell/sound.h"

#include <algorithm>
#include <cmath>
#include <utility>

using namespace engine;

namespace {

constexpr float kBrake = 3;  // the share of its speed that it loses in a second
constexpr float kPushAfter = 0.2f;
constexpr float kRest = 1;  // degrees a second: it stands

}  // namespace

bool LayerWordShooter::setUpWheel() {
    if (LevelXmlSyntax::mode != LevelMode::FreeCentre) return true;
    eachBubble([this](RelaxBubbleWhen& bubble) {
        if (bubble.type == BubbleTypes::Villain) centreBubble = &bubble;
    });
    if (!centreBubble) {
        log::complain("level " + std::to_string(level) + " has a wheel without a middle");
        return false;
    }
    turning = true;
    centreCell = {centreBubble->col, centreBubble->row};
    visibleRowLimit = std::max(visibleRowLimit, centreCell.row + kWheelRadius + 3);  // it stays where it is
    setUpdating(true);
    return true;
}

bool LayerWordShooter::centreFree() const {
    const auto around = plateQuicklyIdxs(centreCell);
    return std::all_of(around.begin(), around.end(), [this](PlateIdx cell) { return AiBubble(cell)->isOdbc(); });
}

// The shot pushes the way it flew, past the middle on one side or the other.
void LayerWordShooter::pushWheel(Vec2 from, Vec2 at) {
    if (turning) pendingSpin = std::remainder(degreesOf(centreBubble->position() - at) - degreesOf(at - from), 360.0f);
}

void LayerWordShooter::turnWheel() {
    const float push = std::exchange(pendingSpin, 0);
    if (!turning || std::fabs(push) <= kRest) return;
    const float frames = std::log(kRest / std::fabs(push)) / std::log(1 - kBrake / 60);
    holdTurn(kPushAfter + (frames + 2) / 60);
    after(kPushAfter, [this, push] {
        spinSpeed = push;
        if (std::fabs(push) > 20) playSoundHit("ob_ini_clean", false);
    });
}

void LayerWordShooter::update(float dt) {
    if (!turning || std::fabs(spinSpeed) <= kRest) return;
    spinAngle += dt * kBrake * spinSpeed;
    spinSpeed -= dt * kBrake * spinSpeed;
    WritingbrushUpdatePosition();
}
