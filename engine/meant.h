// Which touches are meant. Who taps twice, or taps on while a show goes by, does not mean what has come up below his
// finger since.
#pragma once

#include <utility>

namespace engine {
class Node;
}

namespace engine::touch {

// Something has just come or gone, so that something else lies below the finger: for half a second, another finger on
// the same spot feels nothing. What costs waits longer (below). A tap that was refused has changed nothing: whoever
// tells of what a button does asks hasRefused() first.
void holdBack();

// A show has ended, and the screen's buttons are back. If it was hurried, what costs waits, too.
void showEnded();

// Whether the finger that came down last may cost or end something. It may when nothing is new to it; else the faster
// the hand taps, the longer must all have stood there (docs/engine.md). In real time, however much a show is hurried.
bool isMeant();

// Whether it may roll once more: that a show has ended is no reason to wait, and one may tap faster.
bool isInRhythm();

// One of the two has been answered with no since the last finger came down: what it pressed did nothing.
bool hasRefused();

// No finger has come down for so long. What is about to cost or end something, and comes by itself, waits for this.
bool handRests();
bool handRests(float seconds);  // for so long

// Whether the last finger came down on this button while its scene could be seen, but still faded in: there it felt
// nothing.
bool wasMissed(const Node& button);

// All fingers that are down act together, as two that zoom do: one that holds still is not at rest.
void allAct();

// For buttons that take money, coins, stars or tickets, or that end a run or a level.
template <class F>
auto whenMeant(F act) {
    return [act = std::move(act)] {
        if (isMeant()) act();
    };
}

// For dice and the like, which one rolls again and again.
template <class F>
auto inRhythm(F act) {
    return [act = std::move(act)] {
        if (isInRhythm()) act();
    };
}

}  // namespace engine::touch
