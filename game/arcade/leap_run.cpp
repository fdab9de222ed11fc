/*
 * Moves the ledges and the panda in fixed steps and decides whether he lands or falls. Each step
 * counts time, lets the tower sink, carries a jump on and then tests the next ledge in meet. A
 * ledge's place is worked out from the time until it is caught, and from then on it stays where he
 * caught it.
 */
#include "game/arcade/leap_run.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr float kFrom = -470, kSpeed = 235, kApart = 1.5f;  // where ledges set off, points a second, seconds
constexpr int kSinks = 16;                                  // steps
constexpr float kTakeOff = 0.4f, kReach = 24;

// What touches what: his box is 60 wide and high, a ledge's 174 wide and 108 high.
constexpr float kMeetsAt = -110, kWobblesBefore = -107, kTouchAcross = 117;
constexpr float kFeetOverLedge = 60, kTouchUp = 84;

}  // namespace

float LeapRun::ledgeX(int ledge) const {
    if (ledge <= ledge_) return landedAt_[static_cast<std::size_t>(std::max(ledge, 0))];
    // From ledge 12, ledge 13 sets off when play begins and needs 470 / 235 = 2 seconds to the
    // middle; ledge 14 sets off 1.5 seconds after it.
    const float since = playing() - kStep * static_cast<float>(late_) - kApart * static_cast<float>(ledge - from_ - 1);
    return std::clamp(kFrom + kSpeed * since, kFrom, 0.0f);
}

float LeapRun::sinks() const { return kHigher * static_cast<float>(sinking_) / kSinks; }

bool LeapRun::jump() {
    if (state_ != Playing || jumping_ || sinking_ > 0) return false;
    jumping_ = true;
    speed_ = kTakeOff;
    return true;
}

void LeapRun::goesOn() {
    if (state_ != Playing || jumping_ || ledge_ == kTop) return;
    const float away = (kMeetsAt - ledgeX(ledge_ + 1)) / kSpeed;
    // With the next ledge half a second away, late_ grows by 1.0 / 0.009 = 111 steps. That puts
    // back all ledges still to come, while caught ones keep their stored place.
    if (away < kApart) late_ += static_cast<int>((kApart - away) / kStep);
}

bool LeapRun::wantsLesson() const {
    constexpr float justBefore = 1.404f;  // a jump in this very moment lands
    return state_ == Playing && ledge_ == from_ && !jumping_ && playing() >= justBefore;
}

LeapRun::Event LeapRun::step() {
    if (state_ == Fallen) return Nothing;
    ++steps_;
    if (state_ == Starting && playing() >= 0) state_ = Playing;
    if (sinking_ > 0) {
        --sinking_;
        height_ = sinks();
    }
    if (jumping_) {
        speed_ -= kStep;
        height_ += kReach * speed_;
        jumping_ = height_ > 0 || speed_ > 0;
    }
    return state_ == Playing && ledge_ < kTop ? meet() : Nothing;
}

LeapRun::Event LeapRun::meet() {
    const float x = ledgeX(ledge_ + 1);
    if (x <= kMeetsAt || std::fabs(x) > kTouchAcross) return Nothing;
    // While he stands, height_ equals sinks(), so this is -20 and the ledge hits him. In the air
    // he touches it up to a height of 104 and lands from 80 upwards.
    const float above = height_ + kFeetOverLedge - kHigher - sinks();  // his middle over that of the ledge
    if (std::fabs(above) > kTouchUp) return Nothing;
    if (height_ < kHigher) {
        state_ = Fallen;
        jumping_ = false;
        return Fell;
    }
    if (!jumping_) return Nothing;
    jumping_ = false;
    landedAt_[static_cast<std::size_t>(++ledge_)] = x;
    sinking_ = kSinks;
    height_ = kHigher;
    if (ledge_ == kTop) state_ = Arrived;
    return x < kWobblesBefore ? Wobbled : Landed;
}
