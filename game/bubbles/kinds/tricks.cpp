// Odd fellows: traps, disguises, and what grows or ticks.
#include "engine/chance.h"
#include "engine/label.h"
#include "engine/sprite.h"
#include "game/bubbles/kinds/themes.h"
#include "game/bubbles/normal.h"
#include "game/level_flow/colour_meters.h"
#include "game/level_flow/special_ball_panel.h"
#include "game/levels/current_level.h"
#include "game/shell/sound.h"
#include "game/shooter/shooter.h"

#include <string>

using namespace engine;

namespace {

using B = RelaxBubbleWhen;
using T = BubbleTypes;
using S = LayerWordShooter;

// The look must be a Sprite, which showColour takes for granted. The names go from red to pink,
// and the first is the picture in the row.
void showMimic(B& b, Node& look) {
    showColour(look, b.colour, "abst_", {"hers", "snowy", "pepper", "boxing", "healthy", "pda"});
}
void showCrystal(B& b, Node& look) {
    showColour(look, b.colour, "abst_", {"improve", "abstract", "gatekeeper", "item", "eat", "bird"});
}

// Unlike a blank it does not go with the colour that it takes.
void thaw(S& board, B& frozen, B& popped) {
    const int colour = popped.color();
    // A neighbour without a colour does not thaw it, whereas takeColour would draw a colour for a
    // blank. One that has a colour off the palette does thaw it, with a colour drawn by the board.
    if (colour == BubbleColors::None || frozen.pandaBallState == 2) return;
    frozen.type = T::Normal;
    frozen.colour = BubbleColors::onPalette(colour) ? colour : board.plateCoffeeColor();
    playSoundHit("ob_hea_winter", false);
    frozen.ScheduleDisplay();
    S::FontShowEffect(frozen.bodyNode, "bubbles/ice_breaks.csb", {0, 0}, 33, 60);
}

// --- traps ---

bool openBox(S& board, B& box, float wait) {
    // The box stays in its cell while it waits, so whether it is still on the board can be asked
    // only when the time has come, not now.
    box.run(sequence({delay(wait), call([&board, self = &box] {
                          if (board.onBoard(*self)) board.openBoosterBox(*self);  // else it has fallen
                      })}));
    return true;
}

void endShots(S& board, B& skull) {
    // A skull that is switched off does nothing. The second test keeps several skulls from playing
    // the sound and the effect more than once when the shots have already been ended.
    if (!skull.on || board.outOfShots) return;
    board.outOfShots = true;
    playSoundHit("ob_els_flood", false);
    board.showEffect("bubbles/skull_snaps.csb", nullptr, 40, skull.position());
}

void drainMeters(S& board, B& tap) {
    if (tap.on) board.chargeMeters->clearHardlyBalls();
}

void fillMeter(S& board, B& orb) { board.chargeMeters->fillBallFull(orb.colour, orb.position()); }

void showOrb(B& b, Node& look) {
    static_cast<Sprite&>(look).setPicture(b.colour == BubbleColors::Red ? "parallel/june/comm_asynchronous.png"
                                                                        : "parallel/june/comm_qualifier.png");
}

// --- thorn and black cloud: they change with each turn ---

void showThorn(B& b, Node& look) {
    // The body changes its picture at once, while the spikes grow or shrink over a quarter of a
    // second.
    if (auto* body = look.as<Sprite>("body")) body->setPicture(b.on ? "level/thorn.png" : "level/thorn_asleep.png");
    Node* spikes = look.child("spikes");
    const float size = b.on ? 1 : 0.6f;
    // Spikes that have the right size or are still moving are left alone, so that a redraw does
    // not start the movement again.
    if (spikes && spikes->scaleX() != size && !spikes->hasActions())
        spikes->run(ease(Ease::BackOut, scaleTo(0.25f, size)));
}

// Shared by Thorn and BlackCloud. What the switch means is up to each: for a thorn it decides the
// answer to a shot, -1 when awake and 0 when asleep.
bool switchOver(S&, B& b) {
    b.on = !b.on;
    b.ScheduleDisplay();
    return true;
}

// 72 and 73 are of size 3, 76 and 77 of size 2. The first of each pair starts switched on.
void readCloud(B& b, const Written& how) {
    b.size = how.code <= 73 ? 3 : 2;
    b.on = how.code == 72 || how.code == 76;
}

// --- clock ---

void showClock(B& b, Node& look) {
    if (Node* rings = look.child("rings")) rings->setVisible(b.on);
    auto* count = look.as<Label>("count");
    if (!count) return;
    count->setText(std::to_string(b.count));
    // Grey goes before red: a clock that is off is grey even with a count below 4. The row reads
    // 124 to 129 as 9 down to 4, so a new clock is not red yet.
    count->setTextColor(!b.on ? Color{150, 150, 160} : b.count < 4 ? Color{255, 90, 80} : Color{255, 255, 255});
    // The shaking never ends by itself, so it is started only if nothing runs on the look;
    // otherwise each redraw would lay another loop on top.
    if (b.on && b.count < 4 && !look.hasActions())
        look.run(forever(sequence({rotateTo(0.05f, 6), rotateTo(0.1f, -6), rotateTo(0.05f, 0), delay(0.5f)})));
}

// --- crystal and glass ---

// A shot of its colour freezes all around it; another one makes it choose a new colour.
int touchCrystal(S& board, B& crystal, B* shot, bool landed) {
    // What comes without a shot has no colour to compare and leaves the crystal alone.
    if (!shot) return 0;
    if (shot->color() == crystal.colour || shot->type == T::RainbowBall) {
        // The mark is set while aiming too, so that the player sees the hit. The shot itself goes,
        // and the neighbours freeze, only after landing.
        crystal.markDelay = 0;
        if (!landed) return 1;
        shot->markDelay = 0;
        board.plateCrystalUnaryBubbles({crystal.col, crystal.row});
        return 1;
    }
    // A wrong colour must change nothing before the shot has landed, or the crystal would flicker
    // through colours as the player aims.
    if (!landed) return 0;
    const int before = crystal.colour;
    // If the board has no other colour to give, the loop ends after 100 tries and the crystal
    // keeps the one it had.
    for (int tries = 0; tries < 100 && crystal.colour == before; ++tries) crystal.colour = board.plateCoffeeColor();
    playSoundHit("ob_new_work", false);
    crystal.ScheduleDisplay();
    return 0;
}

// Takes the whole cluster, pane by pane, while aiming as well as after landing. The mark also
// tells which panes have been met: without it two neighbours would add each other without end.
int breakGlass(S& board, B& glass, B*, bool) {
    std::vector<B*> group{&glass};
    glass.markDelay = 0;
    // Counted by index, because the group grows during the walk and an iterator would not survive
    // push_back.
    for (std::size_t i = 0; i < group.size(); ++i)
        for (B* next : board.RvalueSurroundBubbles({group[i]->col, group[i]->row})) {
            if (next->type != T::GlassCluster || next->markDelay != -1) continue;
            next->markDelay = 0;
            group.push_back(next);
        }
    return 1;
}

// --- vine ---

constexpr int kWithered = -2;  // turns until it grows again

// High up it sleeps until the board has come down.
void readBulb(B& b, const Written& how) {
    constexpr int awake = 8;  // rows from below
    // With 20 rows, row 12 has 8 below its count and is awake, while row 11 has 9 and sleeps.
    b.count = LevelXmlSyntax::cy - how.row > awake ? kWithered : 1;
}

void showBulb(B& b, Node& look) {
    static_cast<Sprite&>(look).setPicture(b.count > 0 ? "level/vine_bulb.png" : "level/vine_bulb_asleep.png");
}

// A pop beside the bulb sets it back to -2, even if it was awake. spreadVine then counts -1, 0, 1,
// so it passes two turns and can grow in the third.
void wither(S&, B& bulb, B&) {
    bulb.count = kWithered;
    bulb.ScheduleDisplay();
}

// It lets a young vine beside it grow over its bubble, or starts another one.
bool spreadVine(S& board, B& bulb) {
    // Out of sight the count is held at -2, so the waiting begins only when the bulb comes into
    // view. In sight it rises by one each turn until it is 1.
    const bool seen = board.filledRows - bulb.row < board.visibleRowLimit;
    if (!seen)
        bulb.count = kWithered;
    else if (bulb.count <= 0)
        ++bulb.count;
    B *young = nullptr, *bare = nullptr;
    for (B* next : board.RvalueSurroundBubbles({bulb.col, bulb.row})) {
        if (!next->SessionNormal()) continue;
        // Takes the first young vine and the first bare bubble in the order of the neighbours, in
        // one pass. Bubbles that are not SessionNormal are left out of both.
        if (!young && next->topVineState == 1) young = next;
        if (!bare && next->canUmlTickect()) bare = next;
    }
    // A young vine comes first and goes on to state 2; only without one does a bare bubble get
    // state 1. So the bulb finishes one vine before it starts the next.
    const bool grows = bulb.count > 0 && (young || bare);
    if (grows)
        (young ? young : bare)->setDna(young ? 2 : 1);
    else if (bulb.count > 0)
        bulb.count = kWithered;
    // Redrawn in every case, for the count may have crossed zero without any growth: a bulb that
    // is awake but finds no place goes back to -2.
    bulb.ScheduleDisplay();
    return grows;
}

// Frees just the bubbles next to the bulb, whether their vine is young or grown. A vine farther
// away stays.
void freeFromVines(S& board, B& bulb) {
    for (B* next : board.RvalueSurroundBubbles({bulb.col, bulb.row})) {
        if (next->topVineState <= 0) continue;
        next->topVineState = 0;
        next->ScheduleDisplay();
    }
}

// --- cannon ---

void showCannon(B& b, Node& look) {
    // Ready is shown one step ahead: with a period of 3 from a count of 2, with a period of 2 from
    // a count of 1. So the player is warned in the turn before the count is full.
    const bool ready = b.count + 1 >= b.period;
    if (auto* barrel = look.as<Sprite>("barrel"))
        barrel->setPicture(ready ? "level/cannon_barrel_ready.png" : "level/cannon_barrel.png");
}

// Thorn and GlassCluster answer a touch by a function, as does Shifter, because what happens
// depends on their state or neighbours. The others that can be touched have a fixed result in the
// row. BlackCloud and Thorn share switchOver, so a change there reaches both.
constexpr Kind kRows[] = {
    {
        .type = T::FrostBlank,
        .look = {"level/blank_frosted.png"},
        .make = []() -> B::Ptr { return std::make_unique<DepartmentBubbleNormal>(T::FrostBlank); },
        .tagLine = {{12}},
        .coloured = true,
        .popped = {.effect = "bubbles/ice_breaks.csb", .frames = 32},
        .besidePop = thaw,
    },
    {
        .type = T::Paint,
        .look = {"level/paint_pot.png"},
        .tagLine = {{206}},
        .touched = {1},
        .popped = {.effect = "bubbles/paint_splashes.csb",
                   .frames = 40,
                   .sound = "ob_man_present",
                   .then =
                       [](S& board, B& b) {
                           if (!LayerEnemydcomIncremental::isThird())
                               board.flyBallToCup(T::RainbowBall, LayerEnemydcomIncremental::Rainbow, b.position());
                       }},
    },
    {
        .type = T::BoosterBox,
        .look = {"level/booster_box.png"},
        .tagLine = {{65, 68}},
        .popped = {.stays = openBox},
    },
    {
        .type = T::MatchTrigger,
        .look = {"level/skull_trap.png"},
        .tagLine = {{13}},
        .touched = {-2},
        .popped = {.then = endShots},
    },
    {
        .type = T::Cloud,
        .look = {"level/cloud_white.png"},
        .tagLine = {{63}},
        .hold = Hold::AnyOtherKind,
        .touched = {1},
        .popped = {.effect = "bubbles/cloud_melts.csb", .frames = 32, .sound = "ob_hun_environment"},
        .fallen = [](S& board, B& b) { board.popAway(b, 0); },
    },
    {
        .type = T::MeterDrain,
        .look = {"level/drain_tap.png"},
        .tagLine = {{64}},
        .touched = {1},
        .popped = {.effect = "bubbles/tap_breaks.csb", .frames = 32, .sound = "ob_sin_russian", .then = drainMeters},
    },
    {
        .type = T::ChargeOrb,
        .look = {"parallel/june/comm_qualifier.png"},
        .show = showOrb,
        .tagLine = {{208}},
        .read = [](B& b, const Written&) { b.colour = chance::rand() % 2 ? BubbleColors::Green : BubbleColors::Red; },
        .colour = BubbleColors::Green,
        .touched = {-1},
        .popped = {.effect = "parallel/fram_specification.csb", .sound = "mouththem", .then = fillMeter},
    },
    {
        .type = T::BlackCloud,
        .look = {"level/cloud_black.png"},
        .tagLine = {{72, 73}, {76, 77}},
        .read = readCloud,
        .touched = {1},
        .popped = {.effect = "bubbles/black_cloud_melts.csb", .frames = 32, .sound = "ob_dev_independent"},
        .turned = {switchOver, "ob_fie_roof", true},
    },
    {
        .type = T::Thorn,
        .look = {"bubbles/thorn.csb"},
        .show = showThorn,
        .tagLine = {{84, 85}},
        .read = [](B& b, const Written& how) { b.on = how.code == 84; },
        .touched = {.answer = [](S&, B& thorn, B*, bool) { return thorn.on ? -1 : 0; }},
        .popped = {.effect = "parallel/fram_shared.csb", .sound = "ob_dev_independent"},
        .turned = {switchOver, "ob_app_dataset"},
    },
    {
        .type = T::CountDown,
        .look = {"bubbles/clock.csb"},
        .show = showClock,
        .tagLine = {{124, 129}},
        .read = [](B& b, const Written& how) { b.count = 133 - how.code; },
        .popped = {.effect = "bubbles/clock_breaks.csb", .frames = 32, .sound = "ob_rel_when"},
    },
    {
        .type = T::Mimic,
        .look = {"parallel/june/abst_hers.png"},
        .show = showMimic,
        .coloured = true,
        .colour = BubbleColors::Red,
    },
    {
        .type = T::Shifter,
        .look = {"parallel/june/abst_improve.png"},
        .show = showCrystal,
        .colour = BubbleColors::Red,
        .removable = false,
        .touched = {.answer = touchCrystal},
        .popped = {.lasts = 1.25f},  // all around is glass before anything falls
    },
    {
        .type = T::GlassCluster,
        .look = {"level/glass_pane.png"},
        .tagLine = {{75}},
        .touched = {.answer = breakGlass},
        .popped = {.effect = "bubbles/glass_breaks.csb", .frames = 32, .sound = "ob_ice_facility"},
    },
    {
        .type = T::VineSpreader,
        .look = {"level/vine_bulb.png"},
        .show = showBulb,
        .tagLine = {{115}},
        .read = readBulb,
        .touched = {1},
        .popped = {.effect = "bubbles/bulb_breaks.csb", .frames = 32, .sound = "ob_non_battery", .then = freeFromVines},
        .besidePop = wither,
        .turned = {spreadVine, "ob_cla_subtype"},
    },
    {
        .type = T::Cannon,
        .look = {"bubbles/cannon.csb"},
        .show = showCannon,
        .tagLine = {{78, 83}},
        .read = [](B& b, const Written& how) { b.period = how.code == 78 ? 3 : 2; },
        .popped = {.effect = "bubbles/cannon_breaks.csb", .frames = 32, .sound = "ob_dev_independent"},
    },
};

}  // namespace

const std::span<const Kind> kTrickKinds = kRows;
