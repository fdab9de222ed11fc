/*
 * Moves an inner area behind a clipped box, following a finger and gliding on after it. The
 * position is one number, way_, 0 at the start and range() at the end; all scrolling goes through
 * place(), which also accepts values beyond these ends. While the view is held, dragged() moves it
 * at once and gathers the distance in pulled_, from which update() makes a speed. After
 * released(), update() lets that speed run out, draws the view back inside its ends and switches
 * itself off.
 */
#include "engine/widgets.h"

#include "engine/painter.h"
#include "engine/stage.h"

#include <algorithm>

namespace engine {

namespace {

constexpr float kFastest = 5000;    // design points a second
constexpr float kFriction = 0.95f;  // of the speed is left after a step
constexpr float kOverhang = 100;    // what a row may draw outside of its box

Rect boxInWorld(const Transform& placed, Size box) {
    // Minimum and absolute difference keep the sizes positive when a negative scale mirrors the
    // box.
    const Vec2 a = placed.apply({0, 0}), b = placed.apply({box.width, box.height});
    return {std::min(a.x, b.x), std::min(a.y, b.y), std::fabs(a.x - b.x), std::fabs(a.y - b.y)};
}

// Holds the rows, and draws only those in sight.
class InnerArea : public Node {
    void visit(Painter& painter, const Transform& parent, Color parentTint) const override {
        const Transform own = parent * local();
        const Color tint = parentTint * color();
        for (const Node* child : drawOrder()) {
            const Size box = child->size();
            Rect seen = boxInWorld(own * child->local(), box);
            seen = {seen.x - kOverhang, seen.y - kOverhang, seen.width + 2 * kOverhang, seen.height + 2 * kOverhang};
            // A child without a size has no box to test, so it is not skipped.
            if (box == Size{} || painter.sees(seen)) child->visit(painter, own, tint);
        }
    }
};

}  // namespace

ScrollView::ScrollView() : inner_(make<InnerArea>()) {
    setHome(*inner_);
    setTouchEnabled(true);
}

void ScrollView::setSize(Size size) {
    Node::setSize(size);
    arrange();
}

void ScrollView::setInnerSize(Size size) {
    // Kept apart from the filled-up inner size, so that a view made smaller later can fall back to
    // it.
    wanted_ = size;
    arrange();
}

void ScrollView::setHorizontal(bool horizontal) {
    horizontal_ = horizontal;
    arrange();
}

// The inner area fills the view at least, so that a short list starts at the top.
void ScrollView::arrange() {
    inner_->setSize({std::max(wanted_.width, size().width), std::max(wanted_.height, size().height)});
    place(std::clamp(way_, 0.0f, range()));
}

void ScrollView::place(float way) {
    const bool moves = way != way_;
    way_ = way;
    // Set even when way is unchanged, since arrange() may have changed the sizes it depends on.
    inner_->setPosition(horizontal_ ? Vec2{-way, size().height - inner_->size().height} : Vec2{0, way - range()});
    const auto moved = moved_;  // it may put another in its place
    if (moves && moved && *moved) (*moved)();
}

Vec2 ScrollView::scrolled() const { return horizontal_ ? Vec2{way_, 0} : Vec2{0, way_}; }

float ScrollView::percent() const { return range() > 0 ? std::clamp(way_ / range(), 0.0f, 1.0f) * 100 : 0; }

void ScrollView::jumpToPercent(float percent) {
    speed_ = 0;
    place(std::clamp(percent, 0.0f, 100.0f) / 100 * range());
}

Action ScrollView::scrollToPercent(float seconds, float percent, bool eased) const {
    Action way = change(seconds, [percent](Node& node) {
        auto* view = dynamic_cast<ScrollView*>(&node);
        // Steps are left out while a finger holds the view, but part is not held back: from 20 to
        // 80, a step at part 0.5 goes to 50, wherever the finger left it.
        return [view, percent, from = view ? view->percent() : 0](Node&, float part) {
            if (view && !view->held_) view->jumpToPercent(from + (percent - from) * part);
        };
    });
    return eased ? ease(Ease::CubicOut, way) : way;
}

void ScrollView::onScroll(std::function<void()> moved) {
    moved_ = std::make_shared<const std::function<void()>>(std::move(moved));
}

float ScrollView::beyond() const { return way_ - std::clamp(way_, 0.0f, range()); }

void ScrollView::grabbed() {
    held_ = true;
    speed_ = pulled_ = 0;
    setUpdating(true);
}

void ScrollView::dragged(Vec2 by) {
    const Transform view = world();
    const float stretch = horizontal_ ? view.m[0] : view.m[5];
    float way = horizontal_ ? -by.x : by.y;
    if (stretch != 0) way /= stretch;
    pulled_ += way;
    // At a scale of 2, a drag of 30 makes a way of 15, or 7.5 if the view is already beyond an
    // end. pulled_ gets the full 15 either way.
    place(way_ + (beyond() != 0 ? way / 2 : way));  // the ends give way softly
}

void ScrollView::released() {
    if (pulled_ != 0) follow(stage::kStep);
    held_ = false;
}

// The speed of the finger, smoothed: its last event may be a tiny one.
void ScrollView::follow(float dt) {
    // With dt 1/60, a pull of 10 is 600 a second: from rest the speed becomes 360, and after a
    // step without movement 144.
    speed_ = std::clamp(speed_ * 0.4f + pulled_ / dt * 0.6f, -kFastest, kFastest);
    pulled_ = 0;
}

void ScrollView::update(float dt) {
    if (held_) return follow(dt);
    speed_ *= beyond() != 0 ? 0.7f : kFriction;
    float way = way_ + speed_ * dt;
    const float end = std::clamp(way, 0.0f, range());
    // Each step keeps 85 percent of what is beyond the end: with range() 300 and no speed, 340
    // becomes 334. Below half a point and at low speed it snaps to the end, as the shrinking alone
    // would go on very long.
    if (way != end) way = end + (way - end) * 0.85f;
    if (std::fabs(speed_) < 10 && std::fabs(way - end) < 0.5f) {
        speed_ = 0;
        way = end;
        setUpdating(false);
    }
    place(way);
}

void ScrollView::visit(Painter& painter, const Transform& parent, Color parentTint) const {
    if (!visible()) return;
    painter.pushClip(boxInWorld(parent * local(), size()));
    Node::visit(painter, parent, parentTint);
    painter.popClip();
}

}  // namespace engine
