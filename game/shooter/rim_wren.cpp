#include "game/shooter/rim_wren.h"

#include <cmath>

using namespace engine;

RimWren::RimWren() {
    bird_ = add(Skeleton::create("shell/wren.skel"));
    setScale(-1, 1);  // drawn looking to the left
    if (bird_) bird_->setAnimation("idle", true);
}

void RimWren::lookTo(float degrees) {
    constexpr float undecided = 8;  // it does not turn to and fro for a trembling finger
    const bool right = degrees > 0;
    if (right == right_ || std::fabs(degrees) < undecided) return;
    right_ = right;
    stopActions();
    run(ease(Ease::SineInOut, scaleTo(0.16f, (right ? -1.0f : 1.0f) * scaleY(), scaleY())));
}

void RimWren::rejoice(int bubbles) {
    constexpr int many = 10;
    if (!bird_ || bubbles < 3) return;
    bird_->setAnimation(bubbles < many ? "hop" : "sing", false);
    bird_->addAnimation("idle", true);
}
