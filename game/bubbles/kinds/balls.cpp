// Balls with power: those that lie on the board, and those that only fly.
#include "game/bubbles/kinds/themes.h"
#include "game/shell/sound.h"
#include "game/shooter/shooter.h"

namespace {

using B = RelaxBubbleWhen;
using T = BubbleTypes;
using S = LayerWordShooter;

// A second sound for BirdBall, besides the one named in its row, put off through the board's
// `after`. The lambda captures nothing, so it does not matter whether the bubble still exists when
// it runs.
void ribbonFurls(S& board, B&) {
    board.after(2, [] { playSoundHit("ob_sel_cube", false); });
}

// The bottle takes the colour of the shot that touches it.
int touchBottle(S& board, B& bottle, B* shot, bool landed) {
    // The same function answers for a shot that lands and for one that is just aimed, so the
    // bottle's own colour is kept to be put back.
    const int before = bottle.colour;
    // Set before the marking below, which is given the cell and no colour. Without a shot the
    // bottle keeps the colour it has.
    if (shot) bottle.colour = shot->color();
    // The marks are made in the aimed case too; they are what the caller asked for, and only the
    // colour is undone.
    board.plateBottleMarkWonder({bottle.col, bottle.row}, 0);
    // A bottle of colour 0 aimed at with a shot of colour 3 is 3 while the marking runs, and 0
    // again afterwards. After a landing it stays 3 for what follows.
    if (!landed) bottle.colour = before;
    // The bottle goes with what the shot removes, whatever the marking found.
    return 1;
}

// MagicBall, BirdBall and BlueBall have no codes and no `record`, so bubbleAsWritten cannot make
// them. They act through `fired`, when shot, while the balls that lie on the board mostly act
// through `area`. IceBall has neither and does its work in `popped.then`. ColourBottle needs an
// `answer` where others have a plain result of 1, because it must take the shot's colour first.
// Its effect runs 40 frames, two thirds of a second, but `lasts` holds the turn for about 70
// frames. The lambdas capture nothing, which lets them become plain function pointers.
constexpr Kind kRows[] = {
    {
        .type = T::BombBall,
        .look = {"bubbles/bomb.csb", nullptr, 0, 25},
        .keywordLine = {{43}},
        .tagLine = {{8}},
        .record = true,
        .touched = {1},
        .area = by<&S::plateBrazilBallOnlineNeighbours>,
        .popped = {.effect = "bubbles/bomb_blasts.csb", .frames = 40, .sound = "ob_sug_expression"},
    },
    {
        .type = T::FireBall,
        .look = {"bubbles/fire.csb", nullptr, 0, 35},
        .order = 4,
        .tagLine = {{5}},
        .record = true,
        .coloured = true,
        .colour = BubbleColors::Fire,
        .touched = {1},
        .area = by<&S::GuiTravelBallMarkNeighbours>,
        .popped = {.effect = "bubbles/fire_blasts.csb", .frames = 81, .sound = "ob_uni_file"},
    },
    {
        .type = T::MagicBall,
        .look = {"level/ball_magic.png"},
        .coloured = true,
        .fired = [](S& board, PlateIdx cell, float) { board.plateBossBallThickBubbles(cell); },
        .popped = {.effect = "bubbles/magic_blasts.csb", .frames = 81, .sound = "ob_tir_improve"},
    },
    {
        .type = T::RainbowBall,
        .look = {"level/ball_rainbow.png"},
        .keywordLine = {{180}},
        .record = true,
        .coloured = true,
        .colour = BubbleColors::Rainbow,
        .touched = {1},
        .area = by<&S::plateRainbowAssignmentNeighbours>,
        .popped = {.effect = "bubbles/rainbow_blasts.csb", .frames = 40, .sound = "ob_tir_improve"},
    },
    {
        .type = T::WaterBall,
        .look = {"bubbles/water_ball.csb", nullptr, 0, 35},
        .order = 4,
        .keywordLine = {{47}},
        .tagLine = {{6}},
        .record = true,
        .touched = {1},
        .area = by<&S::plateSemaphoreExactlyMarkLine>,
        .popped = {.effect = "parallel/fram_sea.csb", .frames = 90, .sound = "ob_ver_checkpoint"},
    },
    {
        .type = T::GreenBall,
        .look = {"level/ball_green.png"},
        .order = 4,
        .tagLine = {{7}},
        .touched = {1},
        .area = by<&S::SonGreenBallAdapterNeighbours>,
        .popped = {.effect = "bubbles/vine_shoots.csb", .frames = 78, .sound = "ob_map_everybody"},
    },
    {
        .type = T::BirdBall,
        .look = {"level/ball_bird.png"},
        .fired = [](S& board, PlateIdx, float) { board.plateClassificationBallMarkBottomProcedure(); },
        .popped = {.effect = "new_work/new_which/ribbon.skel",
                   .animation = "animation",
                   .frames = 168,
                   .sound = "ob_rus_feature",
                   .then = ribbonFurls},
    },
    {
        .type = T::BlueBall,
        .look = {"level/ball_blue.png"},
        .fired = [](S& board, PlateIdx, float) { board.plateFaxCannonBubbles(board.aimDegrees()); },
    },
    {
        .type = T::ColourBottle,
        .look = {"level/colour_bottle.png"},
        .order = 4,
        .keywordLine = {{6}},
        .record = true,
        .touched = {.answer = touchBottle},
        .area = by<&S::plateBottleMarkWonder>,
        .popped = {.effect = "parallel/bus_table_level.csb",
                   .frames = 40,
                   .sound = "setten",
                   .lasts = 1.1666666f,
                   .then = [](S& board, B& b) { board.plateBottleMistakeBubbles(b); }},
    },
    {
        .type = T::IceBall,
        .look = {"new_work/new_grandma/ice_ball.skel", "idle"},
        .record = true,
        .touched = {1},
        .popped = {.effect = "new_work/new_grandma/ice_ball.skel",
                   .animation = "blast",
                   .frames = 120,
                   .sound = "BubbleTypeRemove3",
                   .lasts = 0.66f,
                   .then = [](S& board, B& b) { board.partner_podRemove3Better(b.position()); }},
    },
    {
        .type = T::BlastShot,
        .look = {"parallel/june/comm_capital.png"},
        .record = true,
        .fired = by<&S::plateErrorMarkBubbles>,
        .popped = {.effect = "new_work/new_grandma/ice_ball.skel",
                   .animation = "change",
                   .frames = 120,
                   .sound = "ob_hea_winter"},
    },
};

}  // namespace

// The table of kinds keeps pointers to these rows, which works because kRows lives as long as the
// program. A const at namespace scope is seen by other files only if it was declared extern
// before.
const std::span<const Kind> kBallKinds = kRows;
