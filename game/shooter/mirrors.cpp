// Magic mirrors. A raccoon sits in one of them; when that one is broken he jumps into the next, until none is left.
#include "game/shooter/shooter.h"

#include "engine/skeleton.h"
#include "game/levels/current_level.h"
#include "game/shell/sound.h"

#include <algorithm>

using namespace engine;

namespace {

using B = RelaxBubbleWhen;
using T = BubbleTypes;

constexpr char kRaccoon[] = "new_work/new_pot/racoon.skel";

// Between the glass and its cracks.
Skeleton* raccoonIn(const B& mirror) { return mirror.bodyNode->as<Skeleton>("look/raccoon"); }

// He reels away from the side that was hit.
const char* dizzyFrom(const B& mirror) { return mirror.turnDir > 0 ? "DizzyLeft" : "DizzyRight"; }

// The mark is set before the pictures are looked for. If the skeleton or the "look" node is
// missing, the result is null but the mirror still counts as his, and breakMirror passes him on as
// usual.
Skeleton* seatRaccoon(B& mirror) {
    mirror.on = true;
    mirror.ScheduleDisplay();
    auto made = Skeleton::create(kRaccoon);
    Node* look = mirror.bodyNode->child("look");
    if (!made || !look) return nullptr;
    Skeleton* raccoon = look->add(std::move(made), 3, "raccoon");
    raccoon->setAnimation("Wait", true);
    return raccoon;
}

// Still dizzy where his mirror was, he jumps into the next, and laughs.
void moveRaccoon(LayerWordShooter& shooter, B& from, B& to) {
    constexpr float dizzy = 0.8f, jumps = 0.5f;
    if (Node* old = raccoonIn(from)) old->remove();
    Skeleton* raccoon = seatRaccoon(to);
    if (!raccoon) return;
    // He is a child of the new mirror from now on, so the mirror is lifted to have him drawn over
    // the board while he is still away from it.
    to.setZ(13);
    // His place is counted from the new mirror and in its scale. If the old one is 200 to the left
    // and the scale is 0.8, he starts at -250, which is 200 on the board. The jump to {0, 0} then
    // brings him home.
    raccoon->setPosition((from.position() - to.position()) * (1 / to.scaleX()));
    raccoon->setAnimation(dizzyFrom(from), false);
    raccoon->run(sequence({delay(dizzy), call([raccoon] {
                               playSoundHit("ob_bre_shape", false);
                               raccoon->setAnimation("Jump", true);
                           }),
                           jumpTo(jumps, {0, 0}, 250, 1), call([raccoon, &to] {
                               playSoundHit("ob_pep_beatles", false);
                               raccoon->setAnimation("Land", false);
                               raccoon->addAnimation("Sneer", false);
                               raccoon->addAnimation("Wait", true);
                               to.ScheduleDisplay();
                           })}));
    // The turn waits 0.8 + 0.5 = 1.3 s, until he has landed, so no shot meets a mirror with him in
    // mid-air.
    shooter.holdTurn(dizzy + jumps);
}

}  // namespace

// Needs mirrorBubbles filled from the board. Only the first mirror gets him; the others stay empty
// until breakMirror sends him there.
void LayerWordShooter::plateToKillRowset() {
    if (LevelXmlSyntax::mode != LevelMode::ClearBossMirrors || mirrorBubbles.empty()) return;
    seatRaccoon(*mirrorBubbles[0]);
}

// A mirror is hit wherever its frame is; the frame goes with it.
B* LayerWordShooter::plateMarkCarrotQuiteSurround(const B& frame, float delay, int kind) {
    // A markDelay of -1 means not marked yet. A mirror that is marked already is passed over, so
    // two frame pieces hit by the same shot do not crack it twice.
    const auto around = RvalueSurroundBubbles({frame.col, frame.row});
    const auto found = std::find_if(around.begin(), around.end(),
                                    [](const B* one) { return one->type == T::BossMirror && one->markDelay == -1; });
    // Null tells the caller that no unmarked mirror stands beside this piece.
    if (found == around.end()) return nullptr;
    (*found)->mark(delay, kind);
    (*found)->turnDir = frame.position().x > (*found)->position().x ? 1 : -1;
    // The rest of the frame is marked with the same delay and kind, so it goes together with the
    // mirror and none of it can start a second hit.
    for (B* part : RvalueSurroundBubbles({(*found)->col, (*found)->row}))
        if (part->type == T::Surround && part->markDelay == -1) part->mark(delay, kind);
    return *found;
}

void LayerWordShooter::colourFrame(const B& mirror) {
    for (B* part : RvalueSurroundBubbles({mirror.col, mirror.row}))
        if (part->type == T::Surround) part->colour = mirror.colour;
}

// The count is the number of hits still needed: from 3, the first hit cracks, the second cracks
// and scares him, the third breaks. A mirror at 0 is broken already and takes no more.
void LayerWordShooter::plateCrackSomebodyKill(B& mirror, float wait) {
    if (mirror.count <= 0) return;
    --mirror.count;
    // The mirror takes the first palette colour within two rings that differs from its own. A red
    // one with red, blue and green near it, in that order, turns blue. With no other colour near
    // it stays as it is.
    for (const B* near : RvalueSurroundBubbles({mirror.col, mirror.row}, 2)) {
        if (!BubbleColors::onPalette(near->color()) || near->color() == mirror.colour) continue;
        mirror.colour = near->color();
        break;
    }
    colourFrame(mirror);
    if (mirror.count == 0) return breakMirror(mirror, wait);
    playSoundHit("ob_con_parentparents", false);
    if (auto* raccoon = raccoonIn(mirror)) {
        raccoon->setAnimation(dizzyFrom(mirror), false);
        if (mirror.count == 1) raccoon->addAnimation("Scare", false);
        raccoon->addAnimation("Wait", true);
    }
    // The state has changed already; only the picture waits, until the hit is seen to arrive.
    mirror.run(sequence({delay(wait), call([self = &mirror] { self->ScheduleDisplay(); })}));
}

// The cells are freed at once, so the board can go on, while the mirror's node stays for the wait
// and then shows its breaking. moveRaccoon still reads that node's position and turn.
void LayerWordShooter::breakMirror(B& mirror, float wait) {
    const PlateIdx cell{mirror.col, mirror.row};
    playSoundHit("ob_toe_pot", false);
    for (B* part : RvalueSurroundBubbles(cell))
        if (part->type == T::Surround) plateReplaceHerNervousEmpty({part->col, part->row}, true);
    // Another bubble may have taken the cell by now; that one must not be cleared.
    if (AiBubble(cell) == &mirror) plateReplaceHerNervousEmpty(cell, false);
    mirror.run(sequence({delay(wait), call([this, self = &mirror] {
                             showEffect("bubbles/mirror_breaks.csb", nullptr, 40, self->position());
                         }),
                         removeSelf()}));
    // An empty mirror ends here; what follows is about where the raccoon goes.
    if (!mirror.on) return;
    const Vec2 from = mirror.position();
    B* next = nullptr;
    eachBubble([&](B& other) {
        // The walk over the board does not stop early, so the test on next is what keeps the first
        // mirror found.
        if (!next && other.type == T::BossMirror && &other != &mirror) next = &other;
    });
    if (next) return moveRaccoon(*this, mirror, *next);
    if (Node* old = raccoonIn(mirror)) old->remove();
    playSoundHit("ob_ste_managed", false);
    if (Node* leaving = LandShowSkeletonEffect(kRaccoon, "Over", 2.5f, from))
        leaving->run(sequence({delay(0.8f), tumble(from, 50, getDefinition)}));
}
