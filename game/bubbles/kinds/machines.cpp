// What turns, grabs, or stands aslant.
#include "engine/sprite.h"
#include "game/bubbles/kinds/themes.h"

using namespace engine;

namespace {

using B = RelaxBubbleWhen;
using T = BubbleTypes;

void readWall(B& b, const Written& how) {
    constexpr int angles[] = {0, 60, -60, 0};  // from 152 on; the last one is not seen
    b.angle = angles[how.code - 152];
    b.on = how.code != 155;
}

void showWall(B& b, Node& look) {
    look.setRotation(static_cast<float>(b.angle));
    look.setVisible(b.on);
}

void showSpinner(B& b, Node& look) {
    static_cast<Sprite&>(look).setPicture(b.turnDir > 0 ? "level/spinner.png" : "level/spinner_back.png");
}

void showCatcher(B& b, Node& look) { static_cast<Sprite&>(look).setPicture(colourPicture("catcher_", b.colour)); }

constexpr Kind kRows[] = {
    {
        .type = T::Wall,
        .look = {"level/wall.png"},
        .show = showWall,
        .keywordLine = {{152, 155}},
        .read = readWall,
        .removable = false,
    },
    {
        .type = T::Spinner,
        .look = {"level/spinner.png"},
        .show = showSpinner,
        .keywordLine = {{150, 151}},
        .tagLine = {{204, 205}},
        .read = [](B& b, const Written& how) { b.turnDir = how.code == 150 || how.code == 205 ? 1 : -1; },
        .removable = false,
    },
    {
        .type = T::ColourCatcher,
        .look = {"level/catcher_red.png"},
        .show = showCatcher,
        .keywordLine = {{105}},
        .read = [](B& b, const Written& how) { b.colour = how.parameter - 20; },
        .removable = false,
    },
};

}  // namespace

const std::span<const Kind> kMachineKinds = kRows;
