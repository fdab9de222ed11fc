/*
 * Turns SDL's events into touches, told first to the listener and then to the game. Each finger
 * has a place in one list, and that place is the id the game sees until it is lifted. Down and up
 * are passed on at once, while motions are only noted until deliverMoves() or the lift sends them.
 * A press outside the picture is not taken in, so its later motions and lift find no finger and
 * are dropped.
 */
#include "host/fingers.h"

#include "engine/screen.h"
#include "engine/stage.h"

#include <algorithm>

using namespace engine;

namespace host {

namespace {

constexpr SDL_FingerID kMouse = -1, kOpposite = -2;

Vec2 mouseAt(Uint32 window, int x, int y) {
    // Starting at 1 and taking at least 1 keeps the division from zero when the window is gone or
    // has no size. 200 in a window 400 wide gives 0.5, the same measure SDL uses for fingers.
    int width = 1, height = 1;
    SDL_GetWindowSize(SDL_GetWindowFromID(window), &width, &height);
    return screen::designPoint(static_cast<float>(x) / static_cast<float>(std::max(width, 1)),
                               static_cast<float>(y) / static_cast<float>(std::max(height, 1)));
}

// Not beside the picture, where things wait to come in.
bool isSeen(Vec2 at) {
    const Size size = stage::designSize();
    return at.x >= 0 && at.y >= 0 && at.x <= size.width && at.y <= size.height;
}

// In a picture of 600 by 1000, (100, 200) gives (500, 800). If one is inside, so is the other.
Vec2 opposite(Vec2 at) {
    const Size size = stage::designSize();
    return {size.width - at.x, size.height - at.y};
}

}  // namespace

// SDL copies the event into its queue, so a local one will do. It comes back in feel() as a
// cancel, and the lift that follows finds the finger gone.
void Fingers::takeBack(int finger) {
    SDL_Event event{};
    event.type = SDL_USEREVENT;
    event.user.code = finger;
    SDL_PushEvent(&event);
}

void Fingers::feel(const SDL_Event& event) {
    const SDL_TouchFingerEvent& finger = event.tfinger;
    switch (event.type) {
        case SDL_FINGERDOWN:
            return press(finger.fingerId, screen::designPoint(finger.x, finger.y));
        case SDL_FINGERMOTION:
            return move(finger.fingerId, screen::designPoint(finger.x, finger.y));
        case SDL_FINGERUP:
            return lift(finger.fingerId, screen::designPoint(finger.x, finger.y));
        case SDL_USEREVENT:
            return cancel(event.user.code);
        case SDL_MOUSEBUTTONDOWN: {
            // SDL also makes mouse events out of touches; without this a finger would press twice.
            if (event.button.which == SDL_TOUCH_MOUSEID || event.button.button != SDL_BUTTON_LEFT) return;
            const Vec2 at = mouseAt(event.button.windowID, event.button.x, event.button.y);
            press(kMouse, at);
            if (SDL_GetModState() & KMOD_CTRL) press(kOpposite, opposite(at));
            return;
        }
        case SDL_MOUSEMOTION: {
            if (event.motion.which == SDL_TOUCH_MOUSEID) return;
            const Vec2 at = mouseAt(event.motion.windowID, event.motion.x, event.motion.y);
            move(kMouse, at);
            // Ctrl matters only at the press. Without a second finger this finds none and does
            // nothing, so the key may be let go during the gesture.
            return move(kOpposite, opposite(at));
        }
        case SDL_MOUSEBUTTONUP: {
            if (event.button.which == SDL_TOUCH_MOUSEID || event.button.button != SDL_BUTTON_LEFT) return;
            const Vec2 at = mouseAt(event.button.windowID, event.button.x, event.button.y);
            lift(kMouse, at);
            return lift(kOpposite, opposite(at));
        }
        default:
            return;
    }
}

// Five motions since the last call become one, with the last place.
void Fingers::deliverMoves() {
    for (Finger& finger : fingers_) deliver(finger);
}

void Fingers::forget() { fingers_.clear(); }

void Fingers::press(SDL_FingerID from, Vec2 at) {
    if (find(from) || !isSeen(at)) return;
    auto free = std::find_if(fingers_.begin(), fingers_.end(), [](const Finger& finger) { return !finger.down; });
    // Growing may move the list, so `free` must be what emplace() returns. A free place is taken
    // first: when 0 is lifted while 1 is down, the next finger is 0, and 1 keeps its id.
    if (free == fingers_.end()) free = fingers_.emplace(free);
    *free = {from, at, true, false};
    touch(TouchKind::Began, *free);
}

void Fingers::move(SDL_FingerID from, Vec2 at) {
    Finger* finger = find(from);
    if (!finger) return;
    finger->at = at;
    finger->moved = true;
}

void Fingers::lift(SDL_FingerID from, Vec2 at) {
    Finger* finger = find(from);
    if (!finger) return;
    // A motion still waiting is sent before the end, as a finger that is up gets no more moves.
    deliver(*finger);
    finger->at = at;
    finger->down = false;
    touch(TouchKind::Ended, *finger);
}

// A motion still waiting is not sent as a move; its place goes along with the cancel.
void Fingers::cancel(SDL_FingerID from) {
    Finger* finger = find(from);
    if (!finger) return;
    finger->down = false;
    touch(TouchKind::Cancelled, *finger);
}

Fingers::Finger* Fingers::find(SDL_FingerID from) {
    auto found = std::find_if(fingers_.begin(), fingers_.end(),
                              [&](const Finger& finger) { return finger.down && finger.from == from; });
    return found == fingers_.end() ? nullptr : &*found;
}

void Fingers::deliver(Finger& finger) {
    if (!finger.down || !finger.moved) return;
    finger.moved = false;
    touch(TouchKind::Moved, finger);
}

// `finger` must be the one in the list, not a copy: id() reckons its place from its address.
void Fingers::touch(TouchKind kind, const Finger& finger) {
    if (felt_) felt_(kind, id(finger), finger.at);
    engine::touch::dispatch(kind, id(finger), finger.at);
}

}  // namespace host
