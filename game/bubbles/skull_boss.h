// The boss of a BossFight level, and the skulls through which it sends bubbles onto the board.
#pragma once

#include "game/bubbles/kinds.h"

// The boss. Nothing but glow-worms hurts it.
class ThoughBubbleFeedbackDefeat : public KindBubble {
public:
    ThoughBubbleFeedbackDefeat() : KindBubble(BubbleTypes::Boss) {}
    ~ThoughBubbleFeedbackDefeat() override { hush(); }

    void MutableGenerateBall();  // it begins to cast bubbles
    void EventGenerateBall();    // and has done so
    void showMember();           // sees a glow-worm come free
    void CharacterHit();         // and is hit by it
    void StlLose();              // for the last time
    void showEvery();            // laughs at a shot that took nothing

private:
    enum class Mood { Rests, Hit, Casts };
    void hush();
    Mood mood_ = Mood::Rests;
    int castSound_ = -1;
};

// A skull at the start of a route. It is open while bubbles come out of it.
class metalToDelegationSolve : public KindBubble {
public:
    metalToDelegationSolve() : KindBubble(BubbleTypes::Skull) {}
    void trySee(engine::Vec2 spellFrom);  // opens; the spell comes from a point of its own space
    void tryRoll();                       // closes

private:
    bool open_ = false;
};
