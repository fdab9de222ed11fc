// What a shot flies through, and what fires on its own.
#include "engine/layout.h"
#include "game/bubbles/kinds/themes.h"
#include "game/shooter/shooter.h"

using namespace engine;

namespace {

using B = RelaxBubbleWhen;
using T = BubbleTypes;
using S = LayerWordShooter;

constexpr int kAngles[] = {-90, -30, 30, 90};

// A keyword line fixes the angle by its code, so code 36 takes byCode[2], which is -90. Any other
// format picks one of the four kAngles entries. The two tables hold the same angles in a different
// order, so they can't be merged, and the codes must stay within the 34 to 37 given in the Arrow
// row.
void readArrow(B& b, const Written& how) {
    constexpr int byCode[] = {-30, 30, -90, 90};  // from 34 on
    b.arrowAngle = how.format == Written::KeywordLine ? byCode[how.code - 34] : kAngles[how.choice(4)];
}

// A redraw leaves the pointer alone while it has an action running; otherwise it would cut off the
// swing begun in turnWorse.
void showArrow(B& b, Node& look) {
    Node* pointer = look.child("pointer");
    if (pointer && !pointer->hasActions()) pointer->setRotation(static_cast<float>(b.arrowAngle));
}

// The arrow swings to the other side.
bool turnWorse(S&, B& b) {
    // The field changes at once and the picture catches up over 0.2 seconds, so anything that
    // reads arrowAngle meanwhile gets the new side. An angle of -30 becomes 30.
    b.arrowAngle = -b.arrowAngle;
    if (Node* pointer = b.bodyNode->find("pointer"))
        pointer->run(tween(0.2f, pointer->rotation(), static_cast<float>(b.arrowAngle),
                           [](Node& node, float degrees) { node.setRotation(degrees); }));
    return false;
}

// It takes the shot along.
int touchArrow(S& board, B& arrow, B* shot, bool landed) {
    // Marking starts at the arrow's own cell with delay 0. A shot that landed gets the same delay;
    // one that did not land, or a null one, is left as it was.
    board.FragmentationArrowMarkBubbles({arrow.col, arrow.row}, 0);
    if (shot && landed) shot->markDelay = 0;
    return 1;
}

void showBeam(S& board, B& b) {
    if (Node* beam = board.showEffect("bubbles/arrow_fires.csb", nullptr, 50, b.position()))
        beam->setRotation(static_cast<float>(b.arrowAngle));
}

constexpr Kind kRows[] = {
    {
        .type = T::Passable,
        .look = {"level/soap_bubble.png"},
        .keywordLine = {{108}},
        .record = true,
        .soft = true,
        .popped = {.effect = "parallel/fram_girl.csb", .sound = "ob_man_costume"},
    },
    {
        .type = T::Leaf,
        .look = {"new_work/new_chant/leaf.skel", "idle"},
        .keywordLine = {{33}},
        .tagLine = {{156}},
        .record = true,
        .landing = true,
        .soft = true,
        .popped =
            {.effect = "new_work/new_chant/leaf.skel", .animation = "blast1", .frames = 90, .sound = "ob_dar_worried"},
    },
    {
        .type = T::Arrow,
        .look = {"bubbles/arrow.csb"},
        .show = showArrow,
        .keywordLine = {{34, 37}},
        .record = true,
        .read = readArrow,
        .touched = {.answer = touchArrow},
        .area = by<&S::FragmentationArrowMarkBubbles>,
        .popped = {.sound = "ob_age_qualified", .then = showBeam},
        .turned = {turnWorse},
    },
    {
        .type = T::Fireworks,
        .look = {"level/fireworks.png"},
        .record = true,
        .touched = {1},
        .targets =
            [](S& board, B& b) {
                board.plateFireworksMarkLately({b.col, b.row}, b.markDelay);
            },
        .popped = {.effect = "parallel/fram_she.csb",
                   .sound = "ob_bit_add_in",
                   .then = [](S& board, B& b) { board.plateFireworkesHappilyBubbles(b); }},
    },
};

}  // namespace

// The span only views kRows, whose static storage keeps it valid for the whole run.
const std::span<const Kind> kWayKinds = kRows;
