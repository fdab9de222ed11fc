#include "game/shell/press.h"

using namespace engine;

void onPress(Node& button, std::function<void()> released) {
    constexpr float pressed = 0.95f;
    constexpr Color dark{180, 180, 180}, white;
    Vec2 rest{button.scaleX(), button.scaleY()};  // a layout may show it smaller or mirrored
    button.onTouch([=, released = std::move(released)](Node& self, TouchKind kind) {
        if (kind == TouchKind::Moved) return;
        bool down = kind == TouchKind::Began;
        if (down) self.setScale(rest.x * pressed, rest.y * pressed);
        else self.setScale(rest.x, rest.y);
        self.setColor(down ? dark : white);
        if (kind == TouchKind::Ended) released();
    });
}
