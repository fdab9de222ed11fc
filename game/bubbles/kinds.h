// One row for each kind of bubble: how it looks, how level files write it, and what it does when a shot lands beside
// it, when it is taken, and at the end of a turn. The rows stand in game/bubbles/kinds/, a file for each theme;
// docs/bubbles.md tells how one is added.
#pragma once

#include "game/bubbles/bubble.h"
#include "game/bubbles/look.h"

#include <span>

class LayerWordShooter;
struct PlateIdx;

// How a level file wrote a bubble.
struct Written {
    enum Format { KeywordLine, TagLine, Record } format = KeywordLine;
    int code = 0;       // of its format; the kind, in a record
    int parameter = 0;  // the second number of a keyword line, the parameter of a record
    int colour = 0;
    int column = 0, row = 0;

    int choice(int options) const;  // the parameter; by chance when it is none of them
};

// What holds a bubble up that no other bubble links to the top: something else beside it, or only what can be popped.
enum class Hold { Nothing, Itself, AnyOtherKind, WhatCanGo };

struct Kind {
    using Bubble = RelaxBubbleWhen;
    using Shooter = LayerWordShooter;
    struct Codes {
        int first = 0, last = 0;  // `last` 0: one code
    };

    int type = BubbleTypes::Empty;

    // --- the look ---
    Look look = {};
    void (*show)(Bubble&, engine::Node& look) = nullptr;  // after each change of its values
    Bubble::Ptr (*make)() = nullptr;                      // a class of its own
    int order = 1;                                        // in the drawing order of the board: plain bubbles are 0
    int above = 0;                                        // the same, whatever lies on it

    // --- in level files ---
    Codes keywordLine[4] = {};
    Codes tagLine[4] = {};
    bool record = false;                              // by its kind
    void (*read)(Bubble&, const Written&) = nullptr;  // what the code says besides the kind

    // --- what the rules ask ---
    bool coloured = false;  // its `colour` counts in matches
    int colour = 0;         // to begin with
    bool removable = true;  // by a match or a blast
    bool goal = false;      // a ClearBubbles level is not won while one is left
    bool free = false;      // its cell counts as empty, and
    bool landing = false;   // a shot may land in it
    bool soft = false;      // a shot flies through it, and it bursts
    Hold hold = Hold::Nothing;
    // A splash of colour turns it into a plain bubble, a crystal into glass, and gears carry it on.
    bool repaintable = true;
    bool remains = false;  // when the level is won, and all others fall

    // --- a shot lands beside it ---
    struct Touched {
        int result = 0;  // 1: goes with what the shot removes; -1: destroys the shot; -2: as if the shot had matched
        bool stays = false;  // only the result counts
        // In place of the above: marks what goes, and returns the result. `landed`: not just aimed at.
        int (*answer)(Shooter&, Bubble& self, Bubble* shot, bool landed) = nullptr;
        void (*then)(Shooter&, Bubble& self) = nullptr;  // when all that the shot has touched have answered
    } touched = {};

    // --- a blast reaches it, or it is touched ---
    void (*area)(Shooter&, PlateIdx, float wait) = nullptr;   // marks what it takes along
    void (*fired)(Shooter&, PlateIdx, float wait) = nullptr;  // the same when it is shot, if it is another area then
    void (*targets)(Shooter&, Bubble&) = nullptr;             // marks them when it is taken, however that came

    // --- it is taken ---
    struct Popped {
        // Seen in place of the burst in its colour: a layout, or a skeleton with its animation.
        const char* effect = nullptr;
        const char* animation = nullptr;
        int frames = 60;  // 1/60 s
        const char* sound = nullptr;
        float lasts = 0;                            // seconds; the turn waits for what it does
        void (*then)(Shooter&, Bubble&) = nullptr;  // what it does as it goes
        // True: it changed instead, and is not taken. `wait` are the seconds until its turn to pop comes.
        bool (*stays)(Shooter&, Bubble&, float wait) = nullptr;
    } popped = {};
    void (*besidePop)(Shooter&, Bubble& self, Bubble& popped) = nullptr;  // a coloured bubble beside it was popped
    void (*fallen)(Shooter&, Bubble&) = nullptr;  // how it leaves when nothing holds it, if it does not fall

    // --- a turn ends ---
    struct Turned {
        bool (*change)(Shooter&, Bubble&) = nullptr;  // true: heard
        const char* sound = nullptr;                  // once for all of them
        bool everywhere = false;                      // also above what the player sees
    } turned = {};
};

// The row of a kind. A kind that has none looks like nothing and answers like a block.
const Kind& kindOf(int type);
inline const Kind& kindOf(const RelaxBubbleWhen& bubble) { return kindOf(bubble.type); }

// The bubble that a level file wrote, not drawn yet; null when no kind has this code.
RelaxBubbleWhen::Ptr bubbleAsWritten(const Written& how);

// A new bubble of the kind, drawn; null when the kind has no row.
RelaxBubbleWhen::Ptr bubbleOfKind(int type, int colour = 0);

// Looks as its row says.
class KindBubble : public RelaxBubbleWhen {
public:
    explicit KindBubble(int kind);
    void ScheduleDisplay() override;

private:
    engine::Node* look_ = nullptr;
};

// A creature of the board does something once, and goes back to `rest` after so many seconds. Without `rest` it keeps
// its last pose.
void playCreature(RelaxBubbleWhen& bubble, const char* clip, const char* rest, float seconds);
