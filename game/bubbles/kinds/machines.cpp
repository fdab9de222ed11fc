// What turns, grabs, or stands aslant.
#include "engine/sprite.h"
#include "game/bubbles/kinds/themes.h"
#include "game/shooter/shooter.h"

using namespace engine;

namespace {

using B = RelaxBubbleWhen;
using T = BubbleTypes;
using S = LayerWordShooter;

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

// Drawn with its nose to the right; to the left, its light must stay on top.
void showRocket(B& b, Node& look) {
    look.setRotation(static_cast<float>(b.angle));
    look.setScale(1, b.angle >= 120 && b.angle <= 240 ? -1 : 1);
}

void flyRocket(S& board, B& b) {
    auto* rocket = board.gridTopNode->add(makeLook({"bubbles/rocket.csb"}));
    showRocket(b, *rocket);
    rocket->setScale(board.bubbleScale, rocket->scaleY() * board.bubbleScale);
    rocket->setPosition(b.position());
    rocket->run(sequence({moveTo(b.flyTime, b.flyTo),
                          call([&board, to = b.flyTo] { board.showEffect("bubbles/keg_blasts.csb", nullptr, 40, to); }),
                          removeSelf()}));
    board.holdTurn(b.flyTime);
}

// The picture of three has the upper one in its own cell.
void showKegs(B& b, Node& look) {
    auto& picture = static_cast<Sprite&>(look);
    picture.setPicture(b.size == 3 ? "level/kegs_three.png" : "level/keg.png");
    picture.setAnchor(b.size == 3 ? Vec2{0.5f, 172 / 232.0f} : Vec2{0.5f, 0.5f});
}

// Only the one that the raccoon sits in shines.
void showMirror(B& b, Node& look) {
    constexpr const char* cracks[] = {"level/mirror_cracks.png", "level/mirror_cracks.png", "level/mirror_crack.png"};
    if (auto* glass = look.as<Sprite>("glass"))
        glass->setPicture(b.on ? colourPicture("mirror_", b.colour) : "level/mirror.png");
    auto* crack = look.as<Sprite>("cracks");
    if (!crack) return;
    crack->setVisible(b.count < 3);
    if (b.count >= 0 && b.count < 3) crack->setPicture(cracks[b.count]);
}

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
        .type = T::Rocket,
        .look = {"bubbles/rocket.csb"},
        .show = showRocket,
        .tagLine = {{185, 190}},
        .read =
            [](B& b, const Written& how) {
                constexpr int angles[] = {240, 180, 120, 60, 0, 300};
                b.angle = angles[how.code - 185];
            },
        .touched = {1},
        .area = by<&S::markRocket>,
        .popped = {.sound = "ob_age_qualified", .then = flyRocket},
    },
    {
        .type = T::Exploder,
        .look = {"level/keg.png"},
        .show = showKegs,
        .tagLine = {{191, 192}},
        .read = [](B& b, const Written& how) { b.size = how.code == 192 ? 3 : 1; },
        .hold = Hold::Itself,
        .area = by<&S::markKegs>,
        .popped = {.effect = "bubbles/keg_blasts.csb", .frames = 40, .sound = "ob_fla_passport"},
    },
    {
        .type = T::ExploderTail,
        .hold = Hold::Itself,
        .area = by<&S::markKegs>,
    },
    {
        .type = T::BossMirror,
        .look = {"bubbles/mirror.csb"},
        .show = showMirror,
        .above = 8,
        .tagLine = {{202}},
        .read =
            [](B& b, const Written& how) {
                b.colour = how.colour;
                b.count = 3;
                b.on = false;
            },
        .repaintable = false,
        .popped = {.stays =
                       [](S& board, B& b, float wait) {
                           board.plateCrackSomebodyKill(b, wait);
                           return true;
                       }},
        .fallen = [](S& board, B& b) { board.breakMirror(b, 0); },
    },
    {
        // The frame of a mirror, which is larger than its cell. It is not seen.
        .type = T::Surround,
        .tagLine = {{203}},
        .read = [](B& b, const Written& how) { b.colour = how.colour; },
        .coloured = true,
        .repaintable = false,
        .popped = {.stays = [](S&, B&, float) { return true; }},
        .fallen = [](S&, B& b) { b.remove(); },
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
