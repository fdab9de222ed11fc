/*
 * Turns a wheel face to a segment chosen beforehand; chance plays no part here. turnTo() fixes the
 * starting angle and the distance, and turn() then sets the angle from the time gone by until it
 * lights the win and calls back. runBulbs() keeps its own beat and picks its pattern from turns_
 * and the visibility of the win light.
 */
#include "game/wheels/prize_wheel.h"

#include "game/shell/sound.h"

#include <algorithm>
#include <cmath>
#include <utility>

using namespace engine;

namespace {
constexpr float kSegment = 45;
}

void PrizeWheel::init() {
    face_ = part("face");
    pointer_ = part("pointer");
    for (int i = 0; look().find(numbered("bulb", i)); ++i) bulbs_.push_back(part(numbered("bulb", i) + "/on"));
    every(0.1f, "bulbs", [this](float) { runBulbs(); });
    watchFingers([this] { hurry(); });
}

float PrizeWheel::turnOf(int segment) const { return -kSegment * static_cast<float>(segment * kind_.way); }

void PrizeWheel::stand(int segment) { face_->setRotation(turnOf(segment)); }

// On from where it stands, twelve rounds and the rest.
void PrizeWheel::turnTo(int segment, std::function<void()> stopped) {
    constexpr float round = 360, rounds = 12 * round;
    light(false);
    playSoundHit(kind_.starts, false);
    stopped_ = std::move(stopped);
    from_ = std::fmod(face_->rotation(), round);
    // Three rounds are added because fmod keeps the sign and the difference can fall to almost
    // -675. From 0 to segment 3 with way 1: -135 + 1080 = 945, the rest is 225, so it turns 4545
    // degrees and ends at 225, the same as -135.
    by_ = rounds + std::fmod(turnOf(segment) - from_ + 3 * round, round);
    time_ = sinceTick_ = 0;
    speed_ = 1;
    turns_ = true;
    every(0, "turn", [this](float dt) { turn(dt); });
}

void PrizeWheel::turn(float dt) {
    time_ = std::min(time_ + dt * speed_, kind_.seconds);
    sinceTick_ += dt;
    // The middle of a segment lies at 0, so its edges are half a segment away.
    const auto edges = [this] { return std::floor((face_->rotation() + kSegment / 2) / kSegment); };
    const float before = edges();
    face_->setRotation(from_ + by_ * eased(Ease::SineOut, eased(Ease::SineOut, time_ / kind_.seconds)));
    if (edges() != before) tick();
    if (time_ < kind_.seconds) return;
    unschedule("turn");
    turns_ = false;
    playSoundHit(kind_.stops, false);
    light(true);
    // Emptied before the call, so that the callback can start another turn and set stopped_ anew.
    if (auto stopped = std::exchange(stopped_, {})) stopped();
}

// The flap of the pointer is pushed aside by each edge.
void PrizeWheel::tick() {
    constexpr float shortest = 0.06f;
    if (sinceTick_ < shortest) return;
    sinceTick_ = 0;
    playSoundHit("wheel_tick", false);
    pointer_->stopActions();
    pointer_->setRotation(-20);
    pointer_->run(ease(Ease::BackOut, rotateTo(0.16f, 0)));
}

void PrizeWheel::light(bool on) {
    Node* won = part("win");
    won->stopActions();
    won->setVisible(on);
    won->setOpacity(255);
    if (on) won->run(forever(sequence({fadeTo(0.25f, 140), fadeTo(0.25f, 255)})));
}

// While it turns, two of three run ahead; else every other one shines in turn. When somebody has won, all flash.
void PrizeWheel::runBulbs() {
    ++phase_;
    const bool won = part("win")->visible();
    for (int i = 0; i < static_cast<int>(bulbs_.size()); ++i) {
        // 99 is a multiple of 3: it only keeps the sum from going below zero.
        const bool on = turns_ ? (i + 99 - phase_ % 3) % 3 != 0 : won ? phase_ / 2 % 2 == 0 : (i + phase_ / 5) % 2 == 0;
        bulbs_[static_cast<std::size_t>(i)]->setVisible(on);
    }
}

// Not the second tap of those who tap twice.
void PrizeWheel::hurry() {
    constexpr float atLeast = 1, rest = 0.5f;
    // At second 2 of 6 the speed becomes 8, so the other 4 seconds pass in half a second. A later
    // tap works out less, and max keeps it from slowing the wheel.
    if (turns_ && time_ > atLeast) speed_ = std::max(speed_, (kind_.seconds - time_) / rest);
}
