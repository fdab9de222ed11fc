// Which touches are meant. Who taps twice, or taps on while a show goes by, does not mean what has come up below his
// finger since.
#pragma once

#include <utility>

namespace engine {
class Node;
}

namespace engine::touch {

// Something has just opened, or come below the finger: for half a second, another finger on the same spot feels
// nothing. What costs waits longer (below).
void holdBack();

// The same when something has closed, and what it covered is there again.
void uncovered();

// A show has ended, and the screen's buttons are back. If it was hurried, what costs waits for a hand that has rested.
void showEnded();

// Whether the finger that came down last may cost or end something: since the last change on the screen, it or one
// before it came after a rest of more than 0.6 seconds. In real time, however much a show is hurried.
bool isMeant();

// Whether it may roll once more: a show that was hurried is no reason to wait, and after something has closed only the
// first tap is too early.
bool isInRhythm();

// One of the two has been answered with no since the last finger came down: what it pressed did nothing.
bool hasRefused();

// No finger has come down for so long. What is about to cost or end something, and comes by itself, waits for this.
bool handRests();
bool handRests(float seconds);  // for so long

// Whether the last finger came down on this button while its scene could be seen, but still faded in: there it felt
// nothing.
bool wasMissed(const Node& button);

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
