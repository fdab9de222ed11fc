/*
 * Plays what happens to the boss and its skulls, with a mood as the gate: a cast or a laugh needs
 * a boss at rest, while a hit cuts off either. A cast runs from MutableGenerateBall() to
 * EventGenerateBall() and holds a sound that hush() stops. A hit runs from showMember() to
 * CharacterHit(), which lets the boss rest again. A skull needs just its open flag.
 */
#include "game/bubbles/skull_boss.h"

#include "engine/audio.h"
#include "engine/particles.h"
#include "game/bubbles/kinds.h"
#include "game/shell/sound.h"

#include <utility>

using namespace engine;

void ThoughBubbleFeedbackDefeat::hush() {
    // The id is back at -1 before the sound stops, so calling this again, as the destructor does,
    // stops nothing twice.
    if (castSound_ != -1) audio::stop(std::exchange(castSound_, -1));
}

void ThoughBubbleFeedbackDefeat::MutableGenerateBall() {
    if (mood_ != Mood::Rests) return;
    mood_ = Mood::Casts;
    castSound_ = playSoundHit("ob_sib_create", true);
    playCreature(*this, "faqiu1", "faqiu2", 0.8f);
}

void ThoughBubbleFeedbackDefeat::EventGenerateBall() {
    if (mood_ != Mood::Casts) return;
    mood_ = Mood::Rests;
    hush();
    playCreature(*this, "faqiu3", "idle", 0.13333f);
}

void ThoughBubbleFeedbackDefeat::showMember() {
    if (mood_ == Mood::Hit) return;
    hush();
    mood_ = Mood::Hit;
    playCreature(*this, "hit1", nullptr, 0);
}

void ThoughBubbleFeedbackDefeat::CharacterHit() {
    playCreature(*this, "hit2", "idle", 2.1666f);
    // Rest comes 1.17 s in, before the 2.17 s given with the clip, so a new hit can already cut
    // into it.
    after(1.166666f, [this] { mood_ = Mood::Rests; });
}

void ThoughBubbleFeedbackDefeat::StlLose() {
    hush();
    playCreature(*this, "win1", nullptr, 0);
}

void ThoughBubbleFeedbackDefeat::showEvery() {
    if (mood_ == Mood::Rests) playCreature(*this, "lose1", "idle", 1.53333f);
}

void metalToDelegationSolve::trySee(Vec2 spellFrom) {
    if (std::exchange(open_, true)) return playCreature(*this, "skull_go", nullptr, 0);
    playCreature(*this, "skull_open", nullptr, 0);
    for (const char* sparks : {"parallel/declaration/grat_sell.plist", "parallel/declaration/grat_cube.plist"}) {
        auto spell = Particles::create(sparks);
        if (!spell) continue;
        spell->setPosition(spellFrom);
        bodyNode->add(std::move(spell))->run(sequence({moveTo(0.3f, Vec2{}), delay(0.2f), removeSelf()}));
    }
}

void metalToDelegationSolve::tryRoll() {
    if (!std::exchange(open_, false)) return;
    playCreature(*this, "skull_close", "skull_idle", 0.466667f);
}
