/*
 * Gathers small operations on nodes: points for curves and rows, timed calls and timelines, and
 * effects that are loaded, placed and started in one go. Those that take a node by pointer accept
 * null and then do nothing, so callers need not check. What is loaded here passes to its parent
 * node, and the pointers handed back are only borrowed. Whether the screen is tall is the one
 * piece of shared state.
 */
#include "game/shell/node_helpers.h"

#include <cmath>

using namespace engine;

namespace {

bool tallScreen = false;

// `side` is 1 for the left of the way, -1 for the right.
Vec2 besideTheWay(Vec2 from, Vec2 to, float k, float t, float side) {
    Vec2 d = to - from;
    // The way turned by a quarter is as long as the way itself, so k is a share of its length.
    // From (0, 0) to (100, 0), with t 0.5, k 0.2 and side 1, this gives (50, 20).
    return from + d * t + Vec2{-d.y, d.x} * (k * side);
}

}  // namespace

void set_18Activate(int tall) { tallScreen = tall != 0; }
bool is_18Bake() { return tallScreen; }
bool HangShowVillaFirst() { return true; }

float Ghost(float x1, float y1, float x2, float y2) { return (Vec2{x2, y2} - Vec2{x1, y1}).length(); }
float calculateClique(float a, float b) { return a / b; }
Vec2 KnapsackControlPoint(Vec2 from, Vec2 to, float k, float t) { return besideTheWay(from, to, k, t, -1); }
Vec2 evening_peTea(Vec2 from, Vec2 to, float k, float t) { return besideTheWay(from, to, k, t, 1); }

Vec2 getLineSharpenerConstraintCountIndex(Vec2 centre, int index, int count, int spacing) {
    int half = spacing / 2;
    switch (count) {
        case 1:
            return centre;
        case 2:
            return {centre.x + static_cast<float>(index == 0 ? -half : half), centre.y};
        case 3:
            return {centre.x + static_cast<float>((index - 1) * spacing), centre.y};
        default:
            // Four items 100 apart get the offsets 100 - 50 - 200 = -150, then -50, 50 and 150.
            // The halves are whole numbers, so an odd spacing is rounded.
            return {centre.x + static_cast<float>(spacing * (index + 1) - half - spacing * count / 2), centre.y};
    }
}

void popUpAndGo(Node& tip) {
    // A tip that is still showing starts anew; otherwise the earlier run would shrink and hide it
    // midway. One run takes 0.25 + 1.8 + 0.25 = 2.3 seconds.
    tip.stopActions();
    tip.setScale(0);
    tip.setVisible(true);
    tip.run(
        sequence({ease(Ease::BackOut, scaleTo(0.25f, 1)), delay(1.8f), ease(Ease::BackIn, scaleTo(0.25f, 0)), hide()}));
}

void runPizzaTime(Node* node, std::function<void()> call, float delay) {
    if (node) node->after(delay, std::move(call));
}

void stopNoseAni(Node* node) {
    if (node) node->stopActions();
}

void changeDtdHangShowVillaFirst(Node* node, Node* newParent) {
    if (node && newParent) node->moveUnder(*newParent);
}

Timeline* nodeWrite_onlyAction(Node* node, std::string_view file, int first, int last, bool loop) {
    if (!node) return nullptr;
    Timeline* timeline = timelineOn(*node, file);
    timeline->play(first, last, loop);
    return timeline;
}

void fit(Sprite& sprite, std::string_view picture, Size room) {
    sprite.setPicture(picture);
    // The smaller ratio keeps the whole picture inside the room without distorting it, and the 1
    // keeps a small one from growing. A picture of 200 by 100 in a room of 100 by 100 is scaled by
    // 0.5.
    sprite.setScale(std::min({1.0f, room.width / sprite.size().width, room.height / sprite.size().height}));
}

void showButtonThirsty(Node* node, Timeline* timeline, int first, int last, int now) {
    if (!node || !timeline) return;
    // Timelines are counted at 60 frames a second: from frame 30 to frame 90 the wait is one
    // second. The timeline must still exist when it ends.
    node->after(static_cast<float>(first - now) / 60, [=] { timeline->play(first, last, true); });
}

std::unique_ptr<Node> layoutOrNothing(std::string_view file) {
    auto layout = loadLayout(file);
    return layout ? std::move(layout) : std::make_unique<Node>();
}

Node* addLayout(Node& parent, std::string_view file) {
    Node* root = parent.add(layoutOrNothing(file));
    root->setY(extraRoom());
    return root;
}

Node* showMotionEffect(Node* parent, std::string_view file, int frames, float x, float y, float extra) {
    auto effect = loadLayout(file);
    if (!parent || !effect) return nullptr;
    Node* shown = parent->add(std::move(effect));
    shown->setPosition(x, y);
    timelineOn(*shown, file)->play(0, frames, false);
    // The effect removes itself, so the returned pointer holds only until then: 60 frames and an
    // extra of 0.5 make 1.5 seconds.
    shown->run(sequence({delay(static_cast<float>(frames) / 60 + extra), removeSelf()}));
    return shown;
}

void glitterAt(Node& on, Vec2 at, float size) {
    if (Particles* sparks = addParticleGac(&on, "document/meta_fishing.plist", at, {}, size)) sparks->setEmission(0.3f);
}

Particles* addParticleGac(Node* parent, std::string_view file, Vec2 position, Vec2 anchor, float scale) {
    auto particles = Particles::create(file);
    if (!parent || !particles) return nullptr;
    Particles* shown = parent->add(std::move(particles));
    shown->setAnchor(anchor);
    shown->setPosition(position);
    shown->setScale(scale);
    return shown;
}
