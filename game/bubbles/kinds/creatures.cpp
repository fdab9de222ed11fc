// Creatures and magic. What they do on the board stands in game/shooter/creatures.cpp.
#include "engine/chance.h"
#include "engine/skeleton.h"
#include "game/bubbles/kinds/themes.h"
#include "game/shell/sound.h"
#include "game/shooter/shooter.h"

using namespace engine;

namespace {

using B = RelaxBubbleWhen;
using T = BubbleTypes;
using S = LayerWordShooter;

void readWorm(B& b, const Written& how) {
    const bool faces[] = {false, true};
    b.wormFlipped = how.format == Written::KeywordLine ? how.code == 20
                    : how.parameter == 3               ? true
                                                       : faces[how.parameter == 0 ? 0 : chance::rand() % 2];
}

// A negative width mirrors the picture without a second set of images.
void showWorm(B& b, Node& look) { look.setScale(b.wormFlipped ? -1 : 1, 1); }

// The first shot eaten wakes the idle clip. From the second on the hole is drawn at about half its
// opacity, 128 of 255; below that it is set back to full.
void showHole(B& b, Node& look) {
    if (b.eatenShots == 1) static_cast<Skeleton&>(look).setAnimation("idle", true);
    look.setOpacity(b.eatenShots >= 2 ? 128 : 255);
}

void vanish(S&, B& b) {
    // The scale is read first, so that the swelling is a fifth more than the present size,
    // whatever the board has scaled the bubble to. After 0.6 seconds in all it takes itself away.
    const float scale = b.scaleX();
    b.run(sequence({scaleTo(0.1f, 1.2f * scale), ease(Ease::QuartIn, scaleTo(0.5f, 0)), removeSelf()}));
}

// One to five of them; the first always comes.
void freeFairies(S& board, B& b) {
    // Each round draws anew from 0 to 4. The chances are 5, 4, 3, 2 and 1 in 5, which makes three
    // fairies on average. A round that fails does not end the loop.
    for (int i = 0; i < 5; ++i)
        if (chance::rand() % 5 >= i) board.plateGlobeGlowworm(b.position());
}

// It fills its cheeks for two turns; with the third it opens its mouth.
bool fillCheeks(S& board, B& head) {
    // The look must be there and be a Skeleton: neither is checked here, unlike in playCreature.
    auto& skeleton = static_cast<Skeleton&>(*head.bodyNode->child("look"));
    // The count goes up before it is divided, so a fresh head with 0 gives 1, 2, 0, and then 1
    // again. The count itself is not set back.
    const int turn = ++head.count % 3;
    playSoundHit(turn ? "ob_sol_delegation" : "ob_boo_would", false);
    if (turn) {
        skeleton.setAnimation(turn == 1 ? "idle2" : "idle3", true);
        return false;
    }
    // Turn 0 is the one with the open mouth. The clip plays once, with the first idle queued
    // behind it, so the cheeks are empty again when the next round of three begins.
    playCreature(head, "open_mouth", "idle1", 0.83333f);
    board.SentenceOneEyedSearchingAddBubbles(head);
    return false;
}

// Its way is seen when it is set off, not while the player aims.
template <auto Area>
int setOff(S& board, B& b, B*, bool landed) {
    // The bubble marks itself in both cases, so that aiming shows it as hit. The area is marked
    // just for a shot that has landed, with no wait, starting from the cell of the bubble.
    b.mark(0, BubbleMarkTypes::Blast);
    if (landed) (board.*Area)({b.col, b.row}, 0);
    return 1;
}

// Bee and Broom name the same method twice, once through setOff for a shot and once as their area.
// Change both together, or the cells they take will depend on how they were set off. MonsterHead,
// BlackHole, Cauldron and ManEater differ in what they answer: of these four, only the Cauldron
// has an answer to a touch.
constexpr Kind kRows[] = {
    {
        .type = T::Worm,
        .look = {"new_work/new_delegate/Spin_Worm.skel", "idle"},
        .show = showWorm,
        .keywordLine = {{19, 20}},
        .record = true,
        .read = readWorm,
        .touched = {1},
        .popped = {.effect = "parallel/fram_pick.csb", .sound = "ob_hea_top"},
    },
    {
        .type = T::BlackHole,
        .look = {"new_work/new_frenchman/black_hole.skel", "star_idle"},
        .show = showHole,
        .keywordLine = {{100}},
        .record = true,
        .popped = {.effect = "new_work/new_frenchman/black_hole.skel", .animation = "blast", .frames = 72},
        .fallen = vanish,
    },
    {
        .type = T::Cauldron,
        .look = {"new_work/new_http/cauldron.skel", "idle"},
        .keywordLine = {{157}},
        .record = true,
        .touched = {1},
        .popped =
            {.effect = "new_work/new_http/cauldron.skel", .animation = "blast2", .frames = 120, .sound = "ob_sea_grey"},
    },
    {
        .type = T::FairyBunch,
        .look = {"new_work/new_russian/fairy_bunch.skel", "animation"},
        .record = true,
        .touched = {1},
        .popped = {.effect = "new_work/new_russian/fairy_bunch.skel",
                   .animation = "blast",
                   .frames = 40,
                   .sound = "ob_bit_add_in",
                   .then = freeFairies},
    },
    {
        .type = T::BottleElves,
        .look = {"new_work/new_assert/bottle_elves.skel", "idle"},
        .record = true,
        .touched = {1},
        .popped = {.effect = "new_work/new_assert/bottle_elves.skel",
                   .animation = "blast",
                   .frames = 40,
                   .sound = "ob_bit_add_in",
                   .lasts = 0.6f,
                   .then = [](S& board, B& b) { board.elfToNextShot(b.position()); }},
    },
    {
        .type = T::MonsterHead,
        .look = {"new_work/new_managed/monster_head.skel", "idle1"},
        .record = true,
        .popped = {.effect = "new_work/new_managed/monster_head.skel",
                   .animation = "blast",
                   .frames = 40,
                   .sound = "ob_sea_grey"},
        .turned = {.change = fillCheeks, .everywhere = true},
    },
    {
        .type = T::ManEater,
        .look = {"new_work/new_dialogue/ManEater.skel", "idle"},
        .record = true,
        .popped = {.effect = "new_work/new_dialogue/ManEater.skel",
                   .animation = "blast",
                   .frames = 120,
                   .sound = "ob_sea_grey"},
    },
    {
        .type = T::Bee,
        .look = {"new_work/new_none/bee.skel", "idle"},
        .record = true,
        .touched = {.answer = setOff<&S::plateBeeCompatibleBubbles>},
        .area = by<&S::plateBeeCompatibleBubbles>,
        .popped = {.then = [](S& board, B& b) { board.beeFlies(b); }},
    },
    {
        .type = T::Broom,
        .look = {"new_work/new_handle/broom.skel", "idle"},
        .record = true,
        .touched = {.answer = setOff<&S::plateBroomMarkIntersection>},
        .area = by<&S::plateBroomMarkIntersection>,
        .popped = {.sound = "ob_edi_enumerators", .then = [](S& board, B& b) { board.broomSweeps(b.position()); }},
    },
};

}  // namespace

// Plays the clip once and queues the resting clip behind it as a loop, with the seconds as its
// delay. Without a resting clip nothing is queued. A bubble whose look is no skeleton is left as
// it is, so callers need not ask first.
void playCreature(RelaxBubbleWhen& bubble, const char* clip, const char* rest, float seconds) {
    auto* creature = bubble.bodyNode->as<Skeleton>("look");
    if (!creature) return;
    creature->setAnimation(clip, false);
    if (rest) creature->addAnimation(rest, true, seconds);
}

const std::span<const Kind> kCreatureKinds = kRows;
