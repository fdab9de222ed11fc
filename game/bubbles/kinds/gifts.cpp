// What gives or takes something when it is popped.
#include "engine/chance.h"
#include "engine/sprite.h"
#include "game/bubbles/kinds/themes.h"
#include "game/shooter/shooter.h"

#include <string>

using namespace engine;

namespace {

using B = RelaxBubbleWhen;
using T = BubbleTypes;
using S = LayerWordShooter;

// Zero counts as one less, but readers and turns give just 1 and -1.
void showSign(B& b, Node& look) {
    static_cast<Sprite&>(look).setPicture(b.shotSign > 0 ? "level/one_more.png" : "level/one_less.png");
}

// One more becomes one less, and the other way round.
bool changeSerial(S&, B& b) {
    // The sign is turned first, because the effect and the new picture both go by it: from 1 it
    // becomes -1, and the effect for one less is shown.
    b.shotSign = -b.shotSign;
    S::FontShowEffect(b.bodyNode, b.shotSign > 0 ? "parallel/fram_associated.csb" : "parallel/fram_definition.csb",
                      {0, 0}, 29, 60);
    b.ScheduleDisplay();
    return false;
}

// There are pictures for 1 to 5 only. With any other number the look keeps the picture it has,
// which is at first the one of five from the row.
void showBonus(B& b, Node& look) {
    if (b.bonusShots >= 1 && b.bonusShots <= 5)
        static_cast<Sprite&>(look).setPicture("level/bonus_" + std::to_string(b.bonusShots) + ".png");
}

// Leaves as if it had been popped, with what it gives.
void popsInFlight(S& board, B& b) { board.popAway(b, 0); }

// The number is a template argument, so that freeWorms<1> and freeWorms<3> are plain functions
// that fit into the constant table, where a lambda with a captured number would not. Unlike the
// fairies, the worms come in a fixed number.
template <int Most>
void freeWorms(S& board, B& b) {
    for (int i = 0; i < Most; ++i) board.plateGlobeGlowworm(b.position());
}

// Kinds with popsInFlight give their gift when they fall, too, since it sends them through popAway
// with no wait. RewardEgg and PlusMinus do not name it. PlusThree has its 3 written in the row,
// while PlusFive takes the number from the bubble, and so needs a picture that follows it.
constexpr Kind kRows[] = {
    {
        .type = T::RewardEgg,
        .look = {"bubbles/egg.csb", nullptr, 0, 600},
        .keywordLine = {{96}},
        .touched = {1},
        .popped = {.effect = "parallel/fram_pound.csb",
                   .frames = 60,
                   .sound = "ob_you_classroom",
                   .then = [](S& board, B& b) { board.plateEasterComboOpen(b.position()); }},
    },
    {
        .type = T::PlusMinus,
        .look = {"level/one_more.png"},
        .show = showSign,
        .keywordLine = {{25}, {27}},
        .record = true,
        .read =
            [](B& b, const Written& how) {
                const bool minus = how.format == Written::KeywordLine ? how.code == 27 : how.choice(2) == 1;
                // The sign is also the number of shots: flyShots gets it as it is, so it has to
                // stay 1 or -1.
                b.shotSign = minus ? -1 : 1;
            },
        .touched = {1},
        .popped = {.then = [](S& board, B& b) { board.flyShots(b.position(), b.shotSign); }},
        .turned = {changeSerial},
    },
    {
        .type = T::PlusFive,
        .look = {"level/bonus_5.png"},
        .show = showBonus,
        .keywordLine = {{26}},
        .record = true,
        .touched = {1},
        .popped = {.then = [](S& board, B& b) { board.flyShots(b.position(), b.bonusShots); }},
        .fallen = popsInFlight,
    },
    {
        .type = T::PlusThree,
        .look = {"level/bonus_3.png"},
        .keywordLine = {{156}},
        .touched = {1},
        .popped = {.then = [](S& board, B& b) { board.flyShots(b.position(), 3); }},
        .fallen = popsInFlight,
    },
    {
        .type = T::GlowwormBox,
        .look = {"level/worm_box.png"},
        .keywordLine = {{106}},
        .touched = {1},
        .popped = {.effect = "parallel/fram_pile.csb", .frames = 32, .sound = "ob_bit_add_in", .then = freeWorms<1>},
        .fallen = popsInFlight,
    },
    {
        .type = T::GlowwormBoxTriple,
        .look = {"level/worm_box_three.png"},
        .keywordLine = {{97}},
        .tagLine = {{207}},
        .touched = {1},
        .popped = {.effect = "parallel/fram_pile.csb", .frames = 32, .sound = "ob_bit_add_in", .then = freeWorms<3>},
        .fallen = popsInFlight,
    },
};

}  // namespace

const std::span<const Kind> kGiftKinds = kRows;
