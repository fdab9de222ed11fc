/*
 * Shows a land larger than the screen, which fingers slide, pinch and tap. press() records each
 * finger and perhaps a button under it, move() turns its way into a slide, a zoom or the carrying
 * of a button's thing, and lift() acts or lets the land glide on in update(). Each change of place
 * goes through slideTo(), which keeps it within bounds and reports the visible part to seen(). The
 * windows also form a chain from newest_ down through below_, and share mapShows.
 */
#include "game/shell/land_window.h"

#include "engine/layout.h"
#include "engine/meant.h"
#include "game/shell/free_hand.h"
#include "game/shell/sound.h"

#include <algorithm>
#include <utility>

using namespace engine;

void LandWindow::showPress(Node& button, bool down) {
    button.setSqueeze(down ? 0.95f : 1);
    button.setColor(down ? Color{180, 180, 180} : Color{});
}

LandWindow::LandWindow(float smallest, float largest) : smallest_(smallest), largest_(largest) {
    below_ = std::exchange(newest_, this);
    zoom_ = content_ = make<Node>();
    // While mapShows is set, this child keeps back what waits for a free hand elsewhere in the
    // scene.
    make<Engages>([] { return mapShows; });
    zoom_->setPosition({360, kLayoutHeight / 2 + extraRoom()});
    zoom_->setScale(smallest);
    listen({.began =
                [this](const Touch& touch) {
                    press(touch);
                    return true;
                },
            .moved = [this](const Touch& touch) { move(touch); },
            .ended = [this](const Touch& touch) { lift(touch, true); },
            .cancelled = [this](const Touch& touch) { lift(touch, false); }});
}

// A new map is built before the old one goes, so the block may be the new one's already; or that of a land which comes
// to sight again.
LandWindow::~LandWindow() {
    // A window that is no longer the newest leaves the chain's head and mapShows as they are. The
    // newest gives its place back to the one below, and clears mapShows when there is none.
    if (newest_ != this) return;
    newest_ = static_cast<LandWindow*>(below_.get());
    if (!newest_) mapShows = false;
}

Size LandWindow::screenSize() { return {720, kLayoutHeight + 2 * extraRoom()}; }

// Limits a place so that the screen stays over the land and the room around it. A land 1440 wide
// at scale 1 allows x from -360 to 360, and at scale 2 from -540 to 540, as half as much is seen;
// roomBeside_ widens that. std::clamp needs ordered bounds, so land and rooms together must not be
// smaller than what the screen shows.
Vec2 LandWindow::reachable(Vec2 place, float scale) const {
    const float x = (landSize_.width - screenSize().width / scale) / 2 + roomBeside_ / scale,
                y = (landSize_.height - screenSize().height / scale) / 2;
    return {std::clamp(place.x, -x, x), std::clamp(place.y, -y - roomAbove_ / scale, y + roomBelow_ / scale)};
}

void LandWindow::slideTo(Vec2 place) {
    content_->setPosition(reachable(place));
    const float scale = zoom_->scaleX();
    const Size size{screenSize().width / scale, screenSize().height / scale};
    // Sliding the land right shows more of its left: with a width of 1440, scale 1 and x at 360,
    // the middle is 360 and the visible part begins at 0.
    const Vec2 middle = Vec2{landSize_.width / 2, landSize_.height / 2} - content_->position();
    seen({middle.x - size.width / 2, middle.y - size.height / 2, size.width, size.height});
}

// Buttons cover much of the land. A finger that moves on takes its press back, and moves the land.
void LandWindow::press(const Touch& touch) {
    // A finger whose end was never reported is dropped when its id begins again, so each id stands
    // in the list once.
    std::erase_if(fingers_, [&](const Finger& finger) { return finger.id == touch.id; });
    fingers_.push_back({touch.id, touch.at, touch.at});
    speed_ = {};
    // A second finger also ends the press of the first one, and after it no button is pressed: two
    // fingers zoom.
    letGo();
    pressed_ = fingers_.size() == 1 && !mapShows ? buttonAt(touch.at) : nullptr;
    if (pressed_) showPress(*pressed_.get(), true);
}

void LandWindow::move(const Touch& touch) {
    constexpr float slip = 20;
    const auto finger = std::ranges::find(fingers_, touch.id, &Finger::id);
    if (finger == fingers_.end()) return;
    // The place is noted before the check for holdsStill(), so the land does not leap by the
    // missed way when it may move again.
    const Vec2 before = std::exchange(finger->at, touch.at);
    // Once past 20 the finger counts as moved until it lifts, even if it comes back to where it
    // began.
    if ((touch.at - finger->start).length() > slip) finger->moved = true;
    if (holdsStill()) return;
    if (finger->moved) {
        // The first call hands over the whole way from the start, including the slip, and later
        // ones just the last step. At scale 0.5 a finger going from 100 to 125 gives 50, and then
        // to 130 gives 10.
        if (const Pressed* row = pressedRow(); row && row->carried)
            return row->carried((touch.at - (std::exchange(carries_, true) ? before : finger->start)) *
                                (1 / zoom_->scaleX()));
        // A button that cannot be carried loses its press here, so the same movement already
        // slides the land below.
        letGo();
    }
    if (fingers_.size() == 1 && !pressed_) {
        // Divided by the scale, a step on the screen becomes one on the land. The last step is
        // kept as the speed for the glide.
        speed_ = (touch.at - before) * (1 / zoom_->scaleX());
        slideTo(content_->position() + speed_);
    } else if (fingers_.size() == 2) {
        const Vec2 other = fingers_[finger == fingers_.begin() ? 1 : 0].at;
        const float was = (before - other).length();
        // Fingers on the same spot would mean dividing by 0.
        if (was <= 0) return;
        touch::allAct();
        // Fingers that go from 200 apart to 220 make the land 1.1 times as large, within smallest_
        // and largest_.
        zoom_->setScale(std::clamp(zoom_->scaleX() * (touch.at - other).length() / was, smallest_, largest_));
        // Another scale means other bounds, so the old place is fitted into them.
        slideTo(content_->position());
    }
}

void LandWindow::lift(const Touch& touch, bool acts) {
    const auto finger = std::ranges::find(fingers_, touch.id, &Finger::id);
    const bool tapped = acts && finger != fingers_.end() && !finger->moved;
    if (finger != fingers_.end()) fingers_.erase(finger);
    // Button, action and carrying are read before letGo(), which clears them. The action is a copy
    // because running it may change the list it comes from.
    const Node* button = pressed_.get();
    const Pressed* row = pressedRow();
    const auto act = row ? row->act : nullptr;  // it may bind others
    const bool carried = carries_;
    letGo();
    if (mapShows && tapped) return hurried();
    if (mapShows || carried) return;
    if (!button) {
        if (tapped) tappedBeside();
        // Starts update(), which uses up the speed that the last move left.
        return setUpdating(true);
    }
    // A cancelled touch, or a finger that has left the button when it lifts, sets nothing off.
    if (!acts || !act || !button->hit(touch.at)) return;
    playSoundHit("ob_inf_nearly", false);
    act();
    if (!touch::hasRefused()) touch::holdBack();
}

// Gives null when nothing is pressed or when the pressed node is no longer among the buttons. The
// pointer leads into buttons_, so it must not be used after that list has changed.
const LandWindow::Pressed* LandWindow::pressedRow() const {
    const auto row = std::ranges::find(buttons_, pressed_.get(), &Pressed::node);
    return pressed_ && row != buttons_.end() ? &*row : nullptr;
}

// What was pressed looks as before; what was carried is put down.
void LandWindow::letGo() {
    const Pressed* row = pressedRow();
    const auto dropped = row && carries_ ? row->dropped : nullptr;
    if (pressed_) showPress(*pressed_.get(), false);
    pressed_ = {};
    carries_ = false;
    // Called last, when the press is already cleared, so a letGo() from inside it finds nothing
    // left to drop.
    if (dropped) dropped();
}

Node* LandWindow::buttonAt(Vec2 point) {
    // The first visible button hit decides. If it has no action the answer is null, and buttons
    // later in the list are not tried.
    for (const Pressed& button : buttons_)
        if (button.node->visibleInTree() && button.node->hit(point)) return button.act ? button.node : nullptr;
    return nullptr;
}

// It glides on when the finger has gone.
void LandWindow::update(float) {
    constexpr float friction = 0.95f, slowest = 0.1f;
    // A finger on the screen or a land that has to hold still ends the glide at once: speed 0 is
    // below the slowest.
    if (holdsStill() || !fingers_.empty()) speed_ = {};
    speed_ = speed_ * friction;
    // A speed of 10 goes to 9.5, then 9.025, and falls below 0.1 after 90 updates. The updating
    // then stops until a finger lifts again.
    if (speed_.length() < slowest) return setUpdating(false);
    slideTo(content_->position() + speed_);
}
