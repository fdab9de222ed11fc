// Fingers on the screen, in design points, delivered in the order of drawing: what is drawn last gets them first.
#pragma once

#include "engine/geometry.h"

#include <functional>

namespace engine {

class Node;

enum class TouchKind { Began, Moved, Ended, Cancelled };

struct Touch {
    int id = 0;
    Vec2 at, before, start;
};

// Raw touches for a node that is more than a button (the aim, a drag, a map). `began` returns whether the finger is
// claimed: only the claimer gets the rest. A claim that swallows hides the finger from all that is drawn earlier.
// `ended` also comes for a finger that has left the node. Empty functions are skipped. The listener hears of fingers
// anywhere on the screen; one that cares for its node's box asks Node::hit().
struct TouchListener {
    std::function<bool(const Touch&)> began = {};
    std::function<void(const Touch&)> moved = {}, ended = {}, cancelled = {};
    bool swallows = true;
    // Sees every finger come down, before all others and whatever claims it; claims nothing itself.
    bool onlyWatches = false;
};

}  // namespace engine

namespace engine::touch {

// One event of one finger. May be called from inside a handler (the tutorials tap for the player).
void dispatch(TouchKind kind, int id, Vec2 at);
void tap(Vec2 at, int id = 0);  // Began and Ended at once
bool isDown();                  // a finger is on the screen, and has not lain still for ten seconds
void cancelAll();               // the system took the screen away
void setEnabled(bool enabled);  // off while scenes change; fingers that are down are cancelled
void forgetAll();               // fingers go without a word; the stage starts afresh

}  // namespace engine::touch
