/*
 * Darkens a node and shrinks it to 0.95 while a finger holds it. Movement changes nothing, and
 * whatever else finishes the press restores the look, but only Ended calls back.
 */
#include "game/shell/press.h"

using namespace engine;

void onPress(Node& button, std::function<void()> released) {
    button.onTouch([released = std::move(released)](Node& self, TouchKind kind) {
        if (kind == TouchKind::Moved) return;
        constexpr Color dark{180, 180, 180}, white;
        const bool down = kind == TouchKind::Began;
        self.setSqueeze(down ? 0.95f : 1);
        self.setColor(down ? dark : white);
        if (kind == TouchKind::Ended) released();
    });
}
