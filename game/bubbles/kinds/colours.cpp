// What changes its colour, or that of others.
#include "engine/sprite.h"
#include "game/bubbles/colour_draws.h"
#include "game/bubbles/kinds/themes.h"
#include "game/bubbles/normal.h"
#include "game/shell/sound.h"
#include "game/shooter/shooter.h"

#include <string>

using namespace engine;

namespace {

using B = RelaxBubbleWhen;
using T = BubbleTypes;
using S = LayerWordShooter;

// --- chameleon ---

void readChameleon(B& b, const Written& how) {
    // In a keyword line the code itself holds the colour: taking off 110 turns 111 to 115 into 1
    // to 5, and 118 into 8. The codes 119 and 1181 do not fit that sum, so they are caught before
    // it. In other formats a colour of 0 means that none was written, and one is drawn.
    if (how.format != Written::KeywordLine)
        b.colour = how.colour ? how.colour : drawColour(5);
    else if (how.code == 119)
        b.colour = drawColour(4);
    else
        b.colour = how.code == 1181 ? BubbleColors::Orange : how.code - 110;
}

void showChameleon(B& b, Node& look) { static_cast<Sprite&>(look).setPicture(colourPicture("chameleon_", b.colour)); }

// The colour changes at once, so matching sees the new one straight away; the picture follows when
// the squeeze is done.
bool changeChameleon(S& board, B& b) {
    int drawn = board.plateCoffeeColor();
    // The draws are bounded, for the board may offer just one colour. After ten more tries the
    // chameleon may keep the colour it had, and still reports a change.
    for (int again = 0; again < 10 && drawn == b.colour; ++again) drawn = board.plateCoffeeColor();
    b.colour = drawn;
    // The picture is swapped at the narrowest moment, after 0.15 seconds. The bubble may be gone
    // by then, hence the handle that is asked before use.
    b.bodyNode->run(sequence({ease(Ease::SineIn, scaleTo(0.15f, 0.7f, 1.15f)), call([bubble = Handle<B>(&b)] {
                                  if (bubble) bubble->ScheduleDisplay();
                              }),
                              ease(Ease::BackOut, scaleTo(0.25f, 1))}));
    return true;
}

// --- two colours at once ---

struct Pair {
    int code, main, second;  // 0: another one, by chance
};
// The row of DualColor below claims the same codes as this table: 120 to 149, 158 to 175, 181 and
// 182. A code added to one must be added to the other, or readDual finds no pair for it.
constexpr Pair kPairs[] = {
    {120, 4, 1}, {121, 2, 3}, {122, 3, 2}, {123, 1, 4}, {124, 2, 1}, {125, 3, 4}, {126, 1, 2}, {127, 4, 2}, {128, 4, 3},
    {129, 1, 3}, {130, 3, 4}, {131, 4, 5}, {132, 5, 4}, {133, 5, 3}, {134, 3, 1}, {135, 3, 5}, {136, 5, 1}, {137, 1, 0},
    {138, 4, 0}, {139, 3, 0}, {140, 2, 0}, {141, 1, 5}, {142, 5, 2}, {143, 5, 0}, {144, 2, 5}, {145, 2, 4}, {146, 8, 7},
    {147, 5, 8}, {148, 5, 7}, {149, 8, 1}, {158, 4, 7}, {159, 7, 4}, {160, 7, 5}, {161, 1, 8}, {162, 7, 8}, {163, 7, 1},
    {164, 8, 5}, {165, 1, 7}, {166, 8, 2}, {167, 8, 4}, {168, 8, 3}, {169, 3, 7}, {170, 3, 8}, {171, 2, 7}, {172, 7, 2},
    {173, 8, 0}, {174, 7, 0}, {175, 2, 8}, {181, 1, 0}, {182, 5, 0},
};

// Code 120 gives 4 with 1. Code 137 gives 1 with a 0, so its second colour comes from
// WithColor(1). A code without a pair leaves the bubble as it was.
void readDual(B& b, const Written& how) {
    for (const Pair& pair : kPairs) {
        if (pair.code != how.code) continue;
        b.colour = pair.main;
        b.secondColour = pair.second ? pair.second : B::WithColor(pair.main);
        // Just these two change their second colour from turn to turn; changeDual asks for this
        // flag.
        b.secondChanges = pair.code == 181 || pair.code == 182;
    }
}

void showDual(B& b, Node& look) {
    if (auto* first = look.as<Sprite>("first")) first->setPicture(colourPicture("dual_upper_", b.colour));
    if (auto* second = look.as<Sprite>("second")) second->setPicture(colourPicture("dual_lower_", b.secondColour));
}

// The main colour stays, and the second is drawn anew from it. Pairs without the flag report no
// change.
bool changeDual(S&, B& b) {
    if (!b.secondChanges) return false;
    b.secondColour = B::WithColor(b.colour);
    b.ScheduleDisplay();
    return true;
}

// Matched by one of its colours, it stays as a plain bubble of the other, with its glow-worm. Its tickets are won.
bool keepOther(S& board, B& b, float) {
    // With 4 and 1, a match by 4 leaves a 1, and a match by 1 leaves a 4. If the matched colour is
    // neither of them, the first colour is kept.
    const int taken = b.matchedColour, kept = taken == b.colour ? b.secondColour : b.colour;
    if (BubbleColors::onPalette(taken))
        board.showEffect(B::QueueNormalEffectByMechanic(taken), nullptr, 25, b.position());
    board.VisitorCheckTickets(b);
    B::Ptr plain = bubbleOfKind(T::Normal, kept);
    // This must come before addToBoard, because the new bubble is moved away there and can no
    // longer be reached through this pointer.
    plain->items[BubbleItems::Glowworms] = b.hasContinue();
    board.addToBoard(std::move(plain), {b.col, b.row}, true);
    return true;
}

// --- blank ---

void takeColour(S& board, B& blank, B& popped) {
    // The blank becomes a plain bubble in place, without a new object: its row already makes the
    // class that plain bubbles have, so a new type and colour are enough.
    if (blank.pandaBallState == 2) return;
    const int colour = popped.color();
    blank.type = T::Normal;
    // A popped neighbour may have a colour off the palette, or none; then the board draws one, so
    // that the blank does not end up with a colour nobody can match.
    blank.colour = BubbleColors::onPalette(colour) ? colour : board.plateCoffeeColor();
    playSoundHit("bubble_change", false);
    blank.ScheduleDisplay();
    Node* flash = S::FontShowEffect(blank.bodyNode, "parallel/fram_resolution.csb", {0, 0}, 20, 60);
    if (flash) flash->setColor(bubblePalette(blank.colour));
    board.recolouredCells.push_back({blank.col, blank.row});
}

constexpr Kind kRows[] = {
    {
        .type = T::Blank,
        .look = {"level/blank.png"},
        .make = []() -> B::Ptr { return std::make_unique<DepartmentBubbleNormal>(T::Blank); },
        .keywordLine = {{42}},
        .tagLine = {{201}},
        .record = true,
        .coloured = true,
        .popped = {.effect = "parallel/fram_casting.csb", .frames = 32},
        .besidePop = takeColour,
    },
    {
        .type = T::Chameleon,
        .look = {"level/chameleon_red.png"},
        .show = showChameleon,
        .keywordLine = {{111, 115}, {118, 119}, {1181}},
        .tagLine = {{26}},
        .record = true,
        .read = readChameleon,
        .coloured = true,
        .colour = BubbleColors::Red,
        .goal = true,
        .turned = {changeChameleon, "centuryinstead"},
    },
    {
        .type = T::DualColor,
        .look = {"bubbles/dual.csb"},
        .show = showDual,
        .keywordLine = {{120, 149}, {158, 175}, {181, 182}},
        .read = readDual,
        .coloured = true,
        .colour = BubbleColors::Pink,
        .goal = true,
        .popped = {.stays = keepOther},
        .turned = {changeDual, "centuryinstead"},
    },
    {
        .type = T::ColourSplash,
        .look = {"bubbles/splash.csb", nullptr, 0, 200},
        .keywordLine = {{16}},
        .tagLine = {{225}},
        .record = true,
        .touched = {1},
        .popped = {.effect = "parallel/fram_ear.csb",
                   .frames = 65,
                   .sound = "ob_fin_poll",
                   .lasts = 1.1333333f,
                   .then =
                       [](S& board, B& b) {
                           board.plateWindmillChangeBottom({b.col, b.row});
                       }},
    },
    {
        .type = T::Bubblifier,
        .look = {"level/bubble_cup.png"},
        .record = true,
        .touched = {1},
        .popped = {.effect = "parallel/fram_override.csb",
                   .sound = "ob_cur_gatekeeper",
                   .lasts = 1.1333333f,
                   .then =
                       [](S& board, B& b) {
                           board.plateCommandChangeBubbles({b.col, b.row});
                       }},
    },
};

}  // namespace

const std::span<const Kind> kColourKinds = kRows;

std::string colourPicture(const char* of, int colour) {
    return std::string("level/") + of + BubbleColors::name(colour) + ".png";
}

// The names are counted from Red, which is 1: Red with "comm_" and "sealed" first in the list
// gives "parallel/june/comm_sealed.png". The look must be a Sprite, as the cast does not check it.
// The array is taken by reference, so a list of more than six names does not compile.
void showColour(Node& look, int colour, const char* of, const char* const (&names)[6]) {
    if (colour >= BubbleColors::Red && colour <= BubbleColors::Pink)
        static_cast<Sprite&>(look).setPicture(std::string("parallel/june/") + of + names[colour - 1] + ".png");
}
