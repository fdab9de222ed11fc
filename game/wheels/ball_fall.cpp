/*
 * Works out a whole fall ahead of time, from letting the ball go until 1.6 seconds after it has a
 * slot. compute() moves a Ball in small fixed steps against a board of lines and pins, and notes
 * its positions, its hits and the slot. Cross and box give their angle for a moment of the clock,
 * in the fall as on the screen. Nothing is drawn by chance: the same moment gives the same fall.
 */
#include "game/wheels/ball_fall.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>

using engine::Vec2;

namespace {

// Falling 500 units brings the ball to about 700 a second, or 1.5 units a step. That is far less
// than its radius, so falling alone does not carry it through a line between two steps.
constexpr int kSteps = 480;  // a second
constexpr float kStep = 1.0f / kSteps, kRadius = 10.8f, kGravity = 500, kBounce = 1.1f * 0.8f, kFriction = 0.5f;
constexpr float kRests = 10;  // slower than that it does not bounce

struct Shape {  // a line, or with one point a pin
    std::vector<Vec2> points;
    int pin = -1;
    bool silent = false;
    float thick = 0;
    Vec2 centre = {};
    float (*turn)(double moment) = nullptr;  // it turns around its centre
};

constexpr float kMiddle = 360;

std::vector<Vec2> mirrored(std::vector<Vec2> points, float around) {
    for (Vec2& point : points) point.x = 2 * around - point.x;
    return points;
}

// The slots' dividers, each a fence with a sloping floor.
std::vector<Vec2> divider(int index) {
    static const std::vector<Vec2> kinds[] = {
        {{2.8f, 191.82f}, {2.8f, 66.82f}, {44.5f, 1.82f}, {44.5f, 118.82f}, {47.5f, 123.82f}, {50.5f, 118.82f}},
        {{3.22f, 158.5f}, {3.22f, 32.5f}, {44.22f, 0.5f}, {44.22f, 119.5f}, {47.22f, 124.5f}, {50.22f, 119.5f}},
        {{2.63f, 141.27f}, {2.63f, 18.27f}, {43.63f, 1.27f}, {43.63f, 120.27f}, {47, 125.27f}, {50.5f, 120.27f}},
        {{2.49f, 133.05f}, {2, 12.04f}, {44, 2.04f}, {44, 122.04f}, {46.2f, 127.04f}, {48.5f, 122.04f}},
        {{0.94f, 204.29f}, {0.94f, -19}, {42.94f, -19}, {42.94f, 204.3f}, {45.94f, 209.3f}, {48.94f, 204.3f}},
    };
    constexpr Vec2 places[] = {{206, 577.6f},    {240, 552.9f},    {272.8f, 538.3f}, {307, 529.1f}, {344, 485.9f},
                               {412.8f, 529.1f}, {446.8f, 538.3f}, {479.9f, 552.9f}, {513, 577.6f}};
    const bool right = index > 4;
    // Dividers 5 to 8 are 3 to 0 seen in a mirror: index 6 takes kind 2 and counts its x to the
    // left from its own place.
    std::vector<Vec2> points = kinds[right ? 8 - index : index];
    for (Vec2& point : points) point = places[index] + Vec2{right ? -point.x : point.x, point.y} * 0.72f;
    return points;
}

std::vector<Shape> build() {
    std::vector<Shape> all;
    for (int pin = 0; pin < Fall::kPins; ++pin) all.push_back({.points = {Fall::pin(pin)}, .pin = pin, .thick = 4});

    // The last point repeats the first, because meets() walks from point to point and does not
    // close a shape by itself.
    std::vector<Vec2> arm{{-16.26f, 32.14f}, {-10.85f, 31.14f},  {18.99f, 0.7f},     {19.99f, -2.3f},
                          {19.59f, -5.1f},   {-11.26f, -34.74f}, {-16.27f, -34.94f}, {-19.07f, -31.73f},
                          {-19.07f, 27.96f}, {-16.26f, 32.14f}};
    // Points of a turning shape are relative to its centre. This sets the arm beside it, and the
    // mirror image around 0 makes the other half.
    for (Vec2& point : arm) point = point + Vec2{21, 1.4f};
    for (const auto& points : {arm, mirrored(arm, 0)})
        all.push_back({.points = points, .centre = Fall::cross, .turn = Fall::crossTurn});
    constexpr float half = 11;
    all.push_back({.points = {{-half, -half}, {half, -half}, {half, half}, {-half, half}, {-half, -half}},
                   .centre = Fall::box,
                   .turn = Fall::boxTurn});

    const std::vector<Vec2> wall{{360, 1022}, {534, 1022}, {534, 961}, {510, 920}, {527, 884}, {510, 849},
                                 {527, 812},  {510, 773},  {527, 739}, {510, 703}, {513, 690}, {512, 626}};
    for (const auto& points : {wall, mirrored(wall, kMiddle)}) all.push_back({.points = points});
    for (int i = 0; i < 9; ++i) all.push_back({.points = divider(i), .silent = true});
    return all;
}

Vec2 turned(Vec2 point, float degrees) {  // clockwise
    // The y axis points up, so clockwise is a negative angle: 90 degrees take (0, 1) to (1, 0).
    const float angle = -degrees * std::numbers::pi_v<float> / 180, c = std::cos(angle), s = std::sin(angle);
    return {point.x * c - point.y * s, point.x * s + point.y * c};
}

float dot(Vec2 a, Vec2 b) { return a.x * b.x + a.y * b.y; }

Vec2 nearest(Vec2 from, Vec2 to, Vec2 point) {
    const Vec2 along = to - from;
    const float length = dot(along, along);
    // The clamp keeps the point between both ends. Two equal points have no direction and would
    // divide by zero.
    return length > 0 ? from + along * std::clamp(dot(point - from, along) / length, 0.0f, 1.0f) : from;
}

struct Ball {
    Vec2 at = Fall::start, speed = {};
    float spin = 0;  // radians a second, to the left

    // Pushed out of what it overlaps, and thrown back. False: it does not touch.
    bool meets(const Shape& shape, double moment) {
        const float reach = kRadius + shape.thick;
        const float angle = shape.turn ? shape.turn(moment) : 0;
        // The ball is turned back into the shape's own frame instead of turning all the shape's
        // points.
        const Vec2 seen = shape.turn ? turned(at - shape.centre, -angle) : at;
        Vec2 touch = shape.points.front();
        float best = dot(seen - touch, seen - touch);
        for (std::size_t i = 1; i < shape.points.size(); ++i) {
            const Vec2 point = nearest(shape.points[i - 1], shape.points[i], seen);
            const float distance = dot(seen - point, seen - point);
            if (distance < best) {
                best = distance;
                touch = point;
            }
        }
        // A centre exactly on the line gives no direction to push in, so it counts as no touch.
        if (best >= reach * reach || best == 0) return false;
        const float distance = std::sqrt(best);
        Vec2 away = (seen - touch) * (1 / distance), surface{};
        if (shape.turn) {
            // The degrees of the last step become radians a second. The sign changes because
            // turned() counts clockwise, while the surface speed below is built counterclockwise.
            const float turns =
                (shape.turn(moment) - shape.turn(moment - kStep)) * -std::numbers::pi_v<float> / 180 * kSteps;
            const Vec2 arm = turned(touch, angle);
            surface = Vec2{-arm.y, arm.x} * turns;
            away = turned(away, angle);
        }
        // The place is corrected even when the ball is already leaving; bounce() then decides
        // about the speed alone.
        at = at + away * (reach - distance);
        bounce(away, surface);
        return true;
    }

    void bounce(Vec2 away, Vec2 surface) {
        const Vec2 relative = speed - surface, along{-away.y, away.x};
        const float into = -dot(relative, away);
        if (into <= 0) return;
        // Meeting at 100 gives a push of 188, and the ball leaves at 88; meeting at 5 it just
        // stops. Gravity adds about 1 a step, so a ball at rest stays below the limit and does not
        // tremble.
        const float push = into > kRests ? into * (1 + kBounce) : into;
        const float slips = dot(relative, along) - spin * kRadius;  // a disc: a third of it stops the sliding
        // Sliding at 30 gives a grip of 10: the ball loses 10 and its rim gains 20, which ends the
        // sliding. A light push allows less, half of itself at most.
        const float grip = std::clamp(slips / 3, -kFriction * push, kFriction * push);
        speed = speed + away * push - along * grip;
        spin += 2 * grip / kRadius;
    }
};

int slotAt(Vec2 ball) {
    constexpr Vec2 corners[] = {{207, 599},         {241, 559},   {273.69f, 538.45f},
                                {307.91f, 526.87f}, {-100, -100}, {379.85f, 526.87f},
                                {413.85f, 538.45f}, {447, 559},   {480.16f, 599}};
    constexpr float size = 32;
    for (int slot = 0; slot < 9; ++slot) {
        const Vec2 in = ball - corners[slot];
        if (in.x >= 0 && in.x <= size && in.y >= 0 && in.y <= size) return slot;
    }
    return -1;
}

// The middle floor lies at 485.9 - 19 * 0.72 = 472.2, so a ball of radius 10.8 touches it at 483.
// The limit of 485 is just above that.
bool inMiddleSlot(Vec2 ball) { return ball.y <= 485 && ball.x > 348 && ball.x < 373; }

Fall compute(double moment) {
    static const std::vector<Shape> board = build();
    constexpr float longest = 20;
    Fall fall;
    Ball ball;
    std::vector<bool> touching(board.size());
    float ends = longest;
    for (int step = 0; static_cast<float>(step) * kStep < ends; ++step) {
        const float now = static_cast<float>(step) * kStep;
        // Every eighth step is kept, which makes 60 positions a second.
        if (step % (kSteps / 60) == 0) fall.way.push_back(ball.at);
        ball.speed.y -= kGravity * kStep;
        ball.at = ball.at + ball.speed * kStep;
        if (fall.slot == Fall::kMiddleSlot) continue;  // nothing is below it but the cup
        for (std::size_t i = 0; i < board.size(); ++i) {
            const bool touched = touching[i];
            touching[i] = ball.meets(board[i], moment + now);
            // A touch counts in its first step only; else a ball that lies on something would add
            // a hit 480 times a second.
            if (!touching[i] || touched) continue;
            if (!board[i].silent) fall.hits.push_back({board[i].pin, now});
            if (fall.slot < 0) fall.slot = slotAt(ball.at);
        }
        if (fall.slot < 0 && inMiddleSlot(ball.at)) fall.slot = Fall::kMiddleSlot;
        // ends still has its first value only until the slot is known, so landed is set once.
        if (fall.slot >= 0 && ends == longest) {
            fall.landed = now;
            ends = now + Fall::settles;
        }
    }
    return fall;
}

float there(double moment, double seconds) {  // 0 to 1 and back again, each in so many seconds
    const double phase = std::fmod(moment, 2 * seconds) / seconds;
    // The way back also counts from 0 to 1. The callers ask back() and turn the value round, which
    // keeps the angle free of jumps.
    return static_cast<float>(phase < 1 ? phase : phase - 1);
}
bool back(double moment, double seconds) { return std::fmod(moment, 2 * seconds) >= seconds; }

}  // namespace

Vec2 Fall::pin(int index) {
    const int row = index / 6, column = index % 6;
    // Rows are shifted by half a gap to either side of 360: pin 0 is at (239, 852), pin 7 in the
    // second row at (305, 825).
    return {(row % 2 ? 371.0f : 349.0f) + (static_cast<float>(column) - 2.5f) * 44, 852 - 27 * static_cast<float>(row)};
}

float Fall::crossTurn(double moment) {
    constexpr double seconds = 3.5;
    // Slow at both ends: a quarter of the way through, 4 * 0.25 cubed is 0.0625, or 11.25 degrees.
    const float t = there(moment, seconds), half = t < 0.5f ? 4 * t * t * t : 1 - 4 * (1 - t) * (1 - t) * (1 - t);
    return 180 * (back(moment, seconds) ? 1 - half : half);
}

float Fall::boxTurn(double moment) {
    constexpr double seconds = 4;
    const float eased = (1 - std::cos(there(moment, seconds) * std::numbers::pi_v<float>)) / 2;
    return 720 * (back(moment, seconds) ? 1 - eased : eased);
}

// Where no slot is found, a sixtieth of a second later: nobody sees that, and every tap has a result.
Fall Fall::from(double moment) {
    Fall fall = compute(moment);
    // The cross repeats after 7 s and the box after 8, so 56 s of tries cover every position they
    // have together.
    for (int more = 1; fall.slot < 0 && more < 60 * kRepeats; ++more) fall = compute(moment + more / 60.0);
    return fall;
}
