// The player's fingers. A mouse is a finger while its button is down; with Ctrl held it is two, the second one opposite
// the first around the middle of the window, for the gestures that need both hands.
#pragma once

#include "engine/geometry.h"
#include "engine/touch.h"

#include <SDL.h>

#include <functional>
#include <vector>

namespace host {

class Fingers {
public:
    using Felt = std::function<void(engine::TouchKind, int id, engine::Vec2 at)>;
    explicit Fingers(Felt felt = {}) : felt_(std::move(felt)) {}  // `felt` hears of each touch before the game does

    // From any thread: the phone took this finger for a gesture of its own, or for a palm. To be called before SDL
    // hears of it, who tells that it was lifted.
    static void takeBack(int finger);

    void feel(const SDL_Event& event);
    void deliverMoves();  // one for each finger that moved since the last time
    void forget();        // the system took the screen away

private:
    struct Finger {
        SDL_FingerID from = 0;
        engine::Vec2 at;
        bool down = false, moved = false;
    };

    void press(SDL_FingerID from, engine::Vec2 at);
    void move(SDL_FingerID from, engine::Vec2 at);
    void lift(SDL_FingerID from, engine::Vec2 at);
    void cancel(SDL_FingerID from);
    Finger* find(SDL_FingerID from);
    void deliver(Finger& finger);
    void touch(engine::TouchKind kind, const Finger& finger);
    int id(const Finger& finger) const { return static_cast<int>(&finger - fingers_.data()); }

    Felt felt_;
    std::vector<Finger> fingers_;  // the game knows them by their place here
};

}  // namespace host
