// Magic mirrors. A raccoon sits in one of them; when that one is broken he jumps into the next, until none is left.
#include "game/shooter/shooter.h"

#include "engine/skeleton.h"
#include "game/bubbles/kinds.h"
#include "game/levels/current_level.h"
#include "game/shell/sound.h"

#include <algorithm>

using namespace engine;

namespace {

using B = RelaxBubbleWhen;
using T = BubbleTypes;

constexpr char kRaccoon[] = "new_work/new_pot/racoon.skel";

}  // namespace

void LayerWordShooter::plateToKillRowset() {
    if (LevelXmlSyntax::mode != LevelMode::ClearBossMirrors || mirrorBubbles.empty()) return;
    seatRaccoon(*mirrorBubbles[0], mirrorBubbles[0]->position());
}

void LayerWordShooter::seatRaccoon(B& mirror, Vec2 from) {
    mirror.on = true;
    mirror.ScheduleDisplay();
    auto made = Skeleton::create(kRaccoon);
    if (!made) return;
    const Vec2 way = (from - mirror.position()) * (1 / mirror.scaleX());
    Skeleton* raccoon = mirror.bodyNode->add(std::move(made), 3, "raccoon");
    raccoon->setAnimation("Wait", true);
    if (way.length() < 1) return;
    constexpr float seconds = 0.5f;
    mirror.setZ(13);
    raccoon->setPosition(way);
    raccoon->setAnimation("Jump", true);
    raccoon->run(sequence({jumpTo(seconds, {0, 0}, 250, 1), call([raccoon, seated = Handle<B>(&mirror)] {
                               playSoundHit("ob_pep_beatles", false);
                               raccoon->setAnimation("Sneer", false);
                               raccoon->addAnimation("Wait", true, 1.5f);
                               if (seated) seated->ScheduleDisplay();
                           })}));
    holdTurn(seconds);
}

// A mirror is hit wherever its frame is; the frame goes with it.
B* LayerWordShooter::plateMarkCarrotQuiteSurround(const B& frame, float delay, int kind) {
    const auto around = RvalueSurroundBubbles({frame.col, frame.row});
    const auto found = std::find_if(around.begin(), around.end(),
                                    [](const B* one) { return one->type == T::BossMirror && one->markDelay == -1; });
    if (found == around.end()) return nullptr;
    (*found)->mark(delay, kind);
    for (B* part : RvalueSurroundBubbles({(*found)->col, (*found)->row}))
        if (part->type == T::Surround && part->markDelay == -1) part->mark(delay, kind);
    return *found;
}

void LayerWordShooter::plateCrackSomebodyKill(B& mirror, float wait) {
    if (mirror.count <= 0) return;
    --mirror.count;
    for (const B* near : RvalueSurroundBubbles({mirror.col, mirror.row}, 2)) {
        if (!BubbleColors::onPalette(near->color()) || near->color() == mirror.colour) continue;
        mirror.colour = near->color();
        break;
    }
    for (B* part : RvalueSurroundBubbles({mirror.col, mirror.row}))
        if (part->type == T::Surround) part->colour = mirror.colour;
    if (mirror.count == 0) return breakMirror(mirror, wait);
    playSoundHit("ob_con_parentparents", false);
    if (auto* raccoon = mirror.bodyNode->as<Skeleton>("raccoon")) {
        raccoon->setAnimation("Dizzy", false);
        raccoon->addAnimation("Wait", true, 0.8f);
    }
    mirror.run(sequence({delay(wait), call([self = &mirror] { self->ScheduleDisplay(); })}));
}

void LayerWordShooter::breakMirror(B& mirror, float wait) {
    const PlateIdx cell{mirror.col, mirror.row};
    playSoundHit("ob_toe_pot", false);
    for (B* part : RvalueSurroundBubbles(cell))
        if (part->type == T::Surround) plateReplaceHerNervousEmpty({part->col, part->row}, true);
    if (AiBubble(cell) == &mirror) plateReplaceHerNervousEmpty(cell, false);
    mirror.run(sequence({delay(wait), call([this, self = &mirror] {
                             showEffect("bubbles/mirror_breaks.csb", nullptr, 40, self->position());
                         }),
                         removeSelf()}));
    if (!mirror.on) return;
    const Vec2 from = mirror.position();
    const auto next = std::find_if(mirrorBubbles.begin(), mirrorBubbles.end(),
                                   [&](const B* other) { return other != &mirror && onBoard(*other); });
    if (next != mirrorBubbles.end()) {
        playSoundHit("ob_bre_shape", false);
        return seatRaccoon(**next, from);
    }
    playSoundHit("ob_ste_managed", false);
    if (Node* leaving = LandShowSkeletonEffect(kRaccoon, "Over", 2.5f, from))
        leaving->run(sequence({delay(0.8f), tumble(from, 50, getDefinition)}));
}
