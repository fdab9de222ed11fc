// What each kind of bubble, and each thing on one, does in a turn: the board, a shot, the board after.
#include "tests/shooter/level_rig.h"

#include "engine/stage.h"

#include <gmock/gmock.h>

namespace {

using B = RelaxBubbleWhen;
using I = BubbleItems;

struct Case {
    const char* about;
    std::string board;
    char shot;
    PlateIdx lands;
    std::string after;
    int shots = 9;  // left of ten
    PlateIdx worn = {};
    void (*wears)(B&) = nullptr;  // what lies on the bubble there
};

template <int Item>
void item(B& b) {
    b.items[Item] = true;
}

const Case kCases[] = {
    {"stone is in the way", "bb#rr", 'r', {5, 0}, "bb#"},
    {"stone falls like any other", "bbbbrr/.....#", 'r', {6, 0}, "bbbb"},
    {"clay breaks beside a shot of any colour", "bb%bb", 'r', {2, 1}, "bb.bb/..r"},
    {"a bomb takes the six beside it", "bgbg*yb/ybg.yyg", 'r', {3, 1}, "bgb...b/ybg..yg"},
    {"a bomb sets off another", "bbb**bb", 'r', {3, 1}, "bb....b"},
    {"a match beside a bomb leaves it alone", "bbrr..*bb", 'r', {4, 0}, "bb....*bb"},
    {"+1 gives the shot back", "bb+bb", 'r', {2, 1}, "bb.bb/..r", 10},
    {"a shot flies through soap, which bursts", "rrrrr.rrrrr/....00", 'b', {5, 0}, "rrrrrbrrrrr"},
    {"a shot may land on a leaf", "rrrrr~rrrrr", 'b', {5, 0}, "rrrrrbrrrrr"},

    {"a landing beside it takes a cover off", "bbry", 'g', {3, 1}, "bbry/...g", 9, {2, 0}, item<I::Cover>},
    {"a covered bubble goes with its colour", "bbrr", 'r', {4, 0}, "bb", 9, {2, 0}, item<I::Cover>},
    {"ice keeps its bubble out of a match", "bbrrr", 'r', {5, 0}, "bbr", 9, {2, 0}, item<I::Ice>},
    {"a chain breaks, and its bubble stays", "bbrr", 'r', {4, 0}, "bbr", 9, {2, 0}, [](B& b) { b.chained = true; }},
    {"of two bands one goes", "bbrr", 'r', {4, 0}, "bbr", 9, {2, 0}, [](B& b) { b.chainLayers = 2; }},
    {"a net holds what hangs on nothing", "bbbbrr/.....yy", 'r', {6, 0}, "bbbb/.....yy", 9, {5, 1}, item<I::Net>},
};

TEST(Kinds, InATurn) {
    for (const Case& one : kCases) {
        SCOPED_TRACE(one.about);
        LevelRig rig(one.board);
        if (one.wears) {
            one.wears(*rig->AiBubble(one.worn));
            rig->AiBubble(one.worn)->ScheduleDisplay();
        }
        rig.load(one.shot);
        rig.shootAt(one.lands);
        rig.settle();
        EXPECT_EQ(rig.board(), one.after);
        EXPECT_EQ(faultOfBoard(*rig), "");
        EXPECT_EQ(rig.shotsLeft(), one.shots);
        EXPECT_EQ(rig->turnsResolved, 1);
    }
}

}  // namespace
