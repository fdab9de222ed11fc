// What turns, grabs, or stands aslant.
#include "engine/sprite.h"
#include "game/bubbles/kinds/themes.h"
#include "game/shell/sound.h"
#include "game/shooter/shooter.h"

#include <algorithm>
#include <string>

using namespace engine;

namespace {

using B = RelaxBubbleWhen;
using T = BubbleTypes;
using S = LayerWordShooter;

// The code less 152 is the place in the list, so 154 gives -60. The row lets in 152 to 155 and no
// more; a wider range there would read past the end of the list.
void readWall(B& b, const Written& how) {
    constexpr int angles[] = {0, 60, -60, 0};  // from 152 on; the last one is not seen
    b.angle = angles[how.code - 152];
    b.on = how.code != 155;
}

void showWall(B& b, Node& look) {
    look.setRotation(static_cast<float>(b.angle));
    look.setVisible(b.on);
}

// A direction above zero shows the forward picture, anything else the one that turns back.
void showSpinner(B& b, Node& look) {
    static_cast<Sprite&>(look).setPicture(b.turnDir > 0 ? "level/spinner.png" : "level/spinner_back.png");
}

void showCatcher(B& b, Node& look) { static_cast<Sprite&>(look).setPicture(colourPicture("catcher_", b.colour)); }

// Drawn with its nose to the right; to the left, its light must stay on top.
void showRocket(B& b, Node& look) {
    look.setRotation(static_cast<float>(b.angle));
    // At 180 the turned picture would stand on its head; flipping its height puts the light on top
    // again. Of the six angles that the row reads, 120, 180 and 240 are flipped.
    look.setScale(1, b.angle >= 120 && b.angle <= 240 ? -1 : 1);
}

// A new rocket flies, not the bubble, which is on its way out. The goal and the time of the flight
// must stand in the bubble before this runs.
void flyRocket(S& board, B& b) {
    auto* rocket = board.gridTopNode->add(makeLook({"bubbles/rocket.csb"}));
    showRocket(b, *rocket);
    // showRocket may have made the height negative, so it is multiplied here. Setting it to the
    // plain scale would lose the flip.
    rocket->setScale(board.bubbleScale, rocket->scaleY() * board.bubbleScale);
    rocket->setPosition(b.position());
    // The goal is copied into the call, because the bubble may no longer be there when the rocket
    // arrives.
    rocket->run(sequence({moveTo(b.flyTime, b.flyTo),
                          call([&board, to = b.flyTo] { board.showEffect("bubbles/keg_blasts.csb", nullptr, 40, to); }),
                          removeSelf()}));
    // The turn waits as long as the flight takes, so that the blast comes before the game goes on.
    board.holdTurn(b.flyTime);
}

// The picture of three has the upper one in its own cell.
void showKegs(B& b, Node& look) {
    auto& picture = static_cast<Sprite&>(look);
    picture.setPicture(b.size == 3 ? "level/kegs_three.png" : "level/keg.png");
    // 172 / 232 is about 0.74 of the height. The single keg sets the middle again, for the same
    // look may have shown three before.
    picture.setAnchor(b.size == 3 ? Vec2{0.5f, 172 / 232.0f} : Vec2{0.5f, 0.5f});
}

// Only the one that the raccoon sits in shines.
void showMirror(B& b, Node& look) {
    // The list goes by what is left: 2 shows the light crack, 1 and 0 the heavy ones. A whole
    // mirror has 3 and hides the cracks.
    constexpr const char* cracks[] = {"level/mirror_cracks.png", "level/mirror_cracks.png", "level/mirror_crack.png"};
    if (auto* glass = look.as<Sprite>("glass"))
        glass->setPicture(b.on ? colourPicture("mirror_", b.colour) : "level/mirror.png");
    auto* crack = look.as<Sprite>("cracks");
    if (!crack) return;
    crack->setVisible(b.count < 3);
    if (b.count >= 0 && b.count < 3) crack->setPicture(cracks[b.count]);
}

// Blue turns clockwise, orange back. Between two others it is only their hub.
void showGear(B& b, Node& look) {
    // Each bit is one of six sides. Two bits that lie three apart are opposite sides, as 0 and 3
    // in 0b001001; just these pairs make a hub, not two neighbours side by side.
    const bool hub = b.count == 0b001001 || b.count == 0b010010 || b.count == 0b100100;
    static_cast<Sprite&>(look).setPicture(hub             ? "level/gear_hub.png"
                                          : b.turnDir < 0 ? "level/gear_back.png"
                                                          : "level/gear.png");
}

// --- a pole of bamboo: it cracks as a whole ---

void showPole(B& b, Node& look) {
    constexpr const char* pictures[] = {"level/bamboo.png", "level/bamboo_cracked.png", "level/bamboo_breaking.png"};
    // A pole that breaks has a count of 3 and is still drawn once, so the count is held within the
    // three pictures.
    static_cast<Sprite&>(look).setPicture(pictures[std::clamp(b.count, 0, 2)]);
    look.setRotation(static_cast<float>(b.angle));
}

// From 0 the first two blows show cracks and the third breaks it. A mark of 0 means that it goes
// without delay; -1 means that it is not marked. Tells whether it broke.
bool crack(B& pole) {
    const bool breaks = ++pole.count > 2;
    pole.ScheduleDisplay();
    if (breaks) pole.markDelay = 0;
    return breaks;
}

int crackPiece(S&, B& hit, B*, bool landed) {
    // While the player aims nothing may crack, since aiming asks again and again. A piece already
    // marked is on its way out and takes no second blow.
    if (!landed || hit.markDelay != -1) return 0;
    if (crack(hit)) return 1;
    playSoundHit("ob_lov_become", false);
    return 0;
}

// All of the pole catches up with the piece that was hit.
void crackPole(S& board, B& hit) {
    // Walks from the piece that was hit to both ends of its line, so it needs the count that
    // crackPiece has already raised. If the hit piece goes from 1 to 2, a neighbour with 1 goes to
    // 2 as well, and one with 2 is left alone. Each piece moves by one step at most for a blow.
    for (HexGrid::Way way : {HexGrid::wayAt(hit.angle), HexGrid::wayAt(hit.angle + 180)})
        for (PlateIdx cell = HexGrid::step({hit.col, hit.row}, way); board.plateIdxIsBackward(cell);
             cell = HexGrid::step(cell, way)) {
            // The cell has been checked by the loop before the bubble is taken from it. Anything
            // but bamboo ends the walk; bamboo at another angle is passed over without ending it.
            B& piece = *board.AiBubble(cell);
            if (piece.type != T::CrackBlock) break;
            if (piece.angle == hit.angle && piece.count < hit.count) crack(piece);
        }
}

// --- a lamp, a bar, a fan ---

void readLamp(B& b, const Written& how) {
    // 149 to 151 turn one way and 152 to 154 the other, three angles each. 154 gives 300 and -1.
    // The list has six places, as many as the row has codes.
    constexpr int angles[] = {0, 60, 120, 0, 60, 300};
    b.angle = angles[how.code - 149];
    b.turnDir = how.code <= 151 ? 1 : -1;
}

void showLamp(B& b, Node& look) {
    // A lamp in the middle of a turn is left to its action, or it would jump. The angle belongs to
    // the body and the mirroring to the look, so the two do not get in each other's way.
    if (!b.bodyNode->hasActions()) b.bodyNode->setRotation(static_cast<float>(b.angle));
    look.setScale(b.turnDir, 1);
}

// The codes follow no sum, hence the table. The size is used as the number of the piece: 1 left, 2
// middle, 3 right. So 34 is a left end at -60. A code that is not listed changes nothing.
void readBar(B& b, const Written& how) {
    constexpr struct {
        int code, piece, angle;
    } bars[] = {{22, 2, 0},   {23, 1, 0}, {29, 2, 60}, {30, 2, -60}, {33, 1, 60},
                {34, 1, -60}, {41, 3, 0}, {42, 3, 60}, {43, 3, -60}};
    for (const auto& bar : bars) {
        if (bar.code != how.code) continue;
        b.size = bar.piece;
        b.angle = bar.angle;
    }
}

void showBar(B& b, Node& look) {
    constexpr const char* pieces[] = {"level/bouncer_left.png", "level/bouncer.png", "level/bouncer_right.png"};
    static_cast<Sprite&>(look).setPicture(pieces[std::clamp(b.size, 1, 3) - 1]);
    look.setRotation(static_cast<float>(b.angle));
}

constexpr float kCell = 120;  // from one to the next, as layouts measure

// Three groups of four codes, each with the same angles. 173 to 176 begin switched on and 177 to
// 180 switched off, both changing with the turns; 181 to 184 blow all the time. For 178 the rest
// of 5 by 4 is 1, so it stands at 300 and starts off.
void readFan(B& b, const Written& how) {
    constexpr int angles[] = {0, 300, 240, 180};
    b.angle = angles[(how.code - 173) % 4];
    b.on = how.code < 177 || how.code > 180;
    b.period = how.code > 180 ? 1 : 2;  // 1: it never stops
}

// Brighter and paler again, one piece after the other: so the wind is seen to blow.
Action gust(float after) {
    // The two delays add up to one second whatever the start, so each piece has a cycle of 1.6
    // seconds and the pieces keep their distance in time. The start must not go above 1, or the
    // last delay would be negative.
    return forever(sequence({delay(after), fadeTo(0.15f, 255), fadeTo(0.45f, 140), delay(1 - after)}));
}

// A piece of wind for each free cell that it reaches.
void showFan(B& b, Node& look) {
    look.setRotation(static_cast<float>(b.angle));
    look.setScale(1, b.angle == 180 || b.angle == 240 ? -1 : 1);
    Timeline* blades = timelineOn(look, "bubbles/fan.csb");
    // The blades are started only when they stand still; this runs with each redraw and would
    // otherwise throw them back to the first frame.
    if (!b.on)
        blades->stop();
    else if (!blades->playing())
        blades->play(0, 60, true);
    if (Node* breeze = look.child("breeze")) breeze->setVisible(b.on);
    Node* wind = look.child("wind");
    const int pieces = b.on ? b.count : 0;
    // With the right number of pieces there is nothing to build, and the gusts go on undisturbed.
    // A fan that is off wants none, so its wind is cleared here as well.
    if (!wind || static_cast<int>(wind->children().size()) == pieces) return;
    wind->removeChildren();
    for (int i = 1; i <= pieces; ++i) {
        auto* piece = wind->make<Sprite>(i == pieces ? "level/wind_end.png" : "level/wind.png");
        piece->setAnchor({0.5f, 0.5f});
        // Piece 1 lies one cell in front of the fan, piece 3 at 360. Each is stretched to the
        // width of a cell, so that they join without gaps; the turning of the look carries them
        // all along.
        piece->setPosition(kCell * static_cast<float>(i), 0);
        piece->setScale(kCell / piece->size().width, 1);
        // The rest by 10 keeps the start between 0 and 0.9, as gust needs it. The eleventh piece
        // beats with the first.
        piece->run(gust(0.1f * static_cast<float>(i % 10)));
    }
}

void showBalloon(B& b, Node& look) {
    showColour(look, b.colour, "comm_", {"sealed", "grade", "datagram", "idle", "polarregion", "getter"});
}

// Several readers take the code as a place in a short list, without a check of their own: walls,
// rockets, lamps and bamboo. The ranges in these rows are what keeps them inside, so change range
// and list together.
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
                // Three is a whole mirror, and nobody sits in it yet; showMirror reads both values
                // and then shows the empty glass without cracks. Its colour is seen only once it
                // is on.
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
        .type = T::Gear,
        .look = {"level/gear.png"},
        .show = showGear,
        .tagLine = {{134, 135}},
        .read = [](B& b, const Written& how) { b.turnDir = how.code == 135 ? 1 : -1; },
        .removable = false,
        .hold = Hold::WhatCanGo,
        .fallen =
            [](S& board, B& b) {
                board.showEffect("bubbles/gear_breaks.csb", nullptr, 33, b.position());
                b.remove();
            },
    },
    {
        .type = T::CrackBlock,
        .look = {"level/bamboo.png"},
        .show = showPole,
        .tagLine = {{137, 145}},
        .read =
            [](B& b, const Written& how) {
                // The codes come in threes, one three for each angle, and within it from most
                // cracked to whole. 137 is -60 with 2 cracks, 141 is 0 with 1, and 145 is 60 with
                // none.
                constexpr int angles[] = {-60, 0, 60};
                b.angle = angles[(how.code - 137) / 3];
                b.count = 2 - (how.code - 137) % 3;
            },
        .touched = {.answer = crackPiece, .then = crackPole},
        .popped = {.effect = "bubbles/bamboo_breaks.csb", .frames = 32, .sound = "ob_par_pda"},
    },
    {
        .type = T::Rotator,
        .look = {"bubbles/lamp.csb"},
        .show = showLamp,
        .above = 9,
        .tagLine = {{149, 154}},
        .read = readLamp,
        .touched = {1},
        .popped = {.effect = "bubbles/lamp_breaks.csb", .frames = 32, .sound = "ob_rel_when"},
    },
    {
        .type = T::Bouncer,
        .look = {"level/bouncer.png"},
        .show = showBar,
        .tagLine = {{22, 23}, {29, 30}, {33, 34}, {41, 43}},
        .read = readBar,
        .removable = false,
    },
    {
        .type = T::Fan,
        .look = {"bubbles/fan.csb", nullptr, 0, 60},
        .show = showFan,
        .tagLine = {{173, 184}},
        .read = readFan,
        .touched = {.result = -1, .stays = true},
        .popped = {.effect = "bubbles/fan_breaks.csb", .frames = 32, .sound = "ob_dev_independent"},
        .turned = {[](S&, B& b) {
            // With a period of 1 the fan is left as it is; with 2 it goes on and off by turns.
            if (b.period == 2) b.on = !b.on;
            return false;
        }},
    },
    {
        .type = T::Balloon,
        .look = {"parallel/june/comm_sealed.png"},
        .show = showBalloon,
        .colour = BubbleColors::Red,
        .removable = false,
        .free = true,
        .landing = true,
        .hold = Hold::Itself,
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
