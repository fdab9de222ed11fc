/*
 * Builds a cube out of flat nodes and turns it so that a wanted side ends on top. Fixed outer
 * nodes give the tilt towards the player, and only the inner cube moves. Each side hangs at the
 * reverse of the turn that brings it up, so one table serves both building and rolling. A side
 * decides for itself at drawing whether it faces the eye and how bright it is.
 */
#include "game/dice_events/puzzle_die.h"

#include "engine/action.h"
#include "engine/painter.h"
#include "engine/sprite.h"
#include "game/shell/node_helpers.h"

#include <algorithm>
#include <cmath>
#include <string>

using namespace engine;

namespace {

constexpr float kHalf = PuzzleDie::kSize / 2;

struct Point {
    float x, y, z;
};

// Where the eye sees it: what comes nearer grows around the middle of the screen.
Vec2 seen(const Transform& at, Vec2 p) {
    const float height = 1280 + extraHeight(), eye = height * 0.866f;
    const Vec2 flat = at.apply(p), middle{360, height / 2};
    const float grows = eye / (eye - at.depth(p));
    return {(flat.x - middle.x) * grows, (flat.y - middle.y) * grows};
}

// One side. It is drawn only when it faces the player, and the light comes from the top left.
class Side : public Sprite {
public:
    using Sprite::Sprite;
    void draw(Painter& painter, const Transform& at, Color color) const override {
        const Vec2 a = seen(at, {0, 0}), b = seen(at, {size().width, 0}), c = seen(at, {0, size().height});
        // The cross product of two edges is positive while the side faces the eye. Corners at (0,
        // 0), (124, 0) and (0, 124) give 15376; seen from behind the sign flips, and edge on it is
        // 0.
        if ((b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x) <= 0) return;
        Sprite::draw(painter, at, color * lit(at));
    }

private:
    static Color lit(const Transform& at) {
        const float* m = at.m;
        // The cross product of the side's own x and y axes points out of its face. Dividing by its
        // length below leaves the direction alone, and a side scaled to nothing returns before
        // that division.
        const Point out{m[4] * m[9] - m[8] * m[5], m[8] * m[1] - m[0] * m[9], m[0] * m[5] - m[4] * m[1]};
        const float length = std::hypot(out.x, out.y, out.z);
        if (length <= 0) return {};
        const float light = std::clamp((-0.35f * out.x + 0.8f * out.y + 0.48f * out.z) / length, 0.0f, 1.0f);
        // Light 0 leaves the dark tone, light 1 gives white. A side that looks straight at the
        // player gets 0.48, so 196 becomes 224.
        const auto shade = [light](float dark) { return static_cast<std::uint8_t>(dark + (255 - dark) * light); };
        return {shade(196), shade(192), shade(238)};
    }
};

}  // namespace

// All of them turn to the same place, so each side hangs where that turn takes it from.
PuzzleDie::Turned PuzzleDie::endRotations(int face) {
    // The index is not checked: a face has to be 0 to 5.
    constexpr Turned ends[] = {{0, 0, 0}, {0, 90, 0}, {0, 180, 0}, {0, 270, 0}, {0, 0, 270}, {0, 0, 90}};
    return ends[face];
}

PuzzleDie::PuzzleDie() {
    constexpr float towardsThePlayer = 38, aside = 38;
    // One turn per node keeps them in a fixed order, and turn() can set the cube's angles without
    // touching the tilt.
    Node* tipped = make<Node>();
    tipped->setTurn(towardsThePlayer, 0);
    Node* aslant = tipped->make<Node>();
    aslant->setTurn(0, aside);
    Node* upright = aslant->make<Node>();
    upright->setRotation(90);
    cube_ = upright->make<Node>();
    const auto hang = [this](std::unique_ptr<Node> side, int face, float half) {
        const Turned end = endRotations(face);
        Node* hinge = cube_->make<Node>();
        // Face 1 hangs at -90 and is brought up by a turn of +90, so the two cancel out. The same
        // holds for every face.
        hinge->setTurn(0, -end.y);
        hinge->setRotation(-end.z);
        side->setAnchor({0.5f, 0.5f});
        side->setPosition(-half, 0);
        side->setTurn(-90, 0);
        side->setRotation(-90);
        hinge->add(std::move(side));
    };
    // What is seen between the round corners.
    constexpr float inner = kHalf * 0.94f;
    // The plain boxes sit at 58.3 from the centre and the pictures at 62, so the boxes show just
    // where a picture is cut away.
    for (int face = 0; face < 6; ++face)
        hang(std::make_unique<ColorBox>(Color{206, 210, 244}, Size{2 * inner, 2 * inner}), face, inner);
    for (int face = 0; face < 6; ++face) {
        auto side = std::make_unique<Side>("puzzle/side_" + std::to_string(face) + ".png");
        side->setSize({2 * kHalf, 2 * kHalf});
        hang(std::move(side), face, kHalf);
    }
    lie(0);
}

void PuzzleDie::turn(const Turned& to) {
    now_ = to;
    cube_->setTurn(to.x, to.y);
    cube_->setRotation(to.z);
}

void PuzzleDie::lie(int face) {
    // A roll still under way would overwrite the pose at its next step.
    stopActions();
    turn(endRotations(face));
}

void PuzzleDie::roll(int face, float seconds) {
    // Six and four whole turns are added to the end angles, not to the present ones. From face 1
    // to face 3, y runs from 90 to 1710, which looks like 270. Call lie() before the next roll: it
    // brings the angles back to the table, while a start at 1710 would leave hardly any way to go.
    const Turned from = now_, end = endRotations(face), to{end.x + 2160, end.y + 1440, end.z + 1440};
    run(ease(Ease::SineOut, tween(seconds, 0, 1, [=, this](Node&, float part) {
                 turn({std::lerp(from.x, to.x, part), std::lerp(from.y, to.y, part), std::lerp(from.z, to.z, part)});
             })));
}
