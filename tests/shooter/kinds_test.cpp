// What each kind of bubble, and each thing on one, does in a turn: the board, a shot, the board after.
#include "tests/shooter/level_rig.h"

#include "engine/stage.h"
#include "game/level_flow/special_ball_panel.h"

#include <gmock/gmock.h>

namespace {

using B = RelaxBubbleWhen;
using I = BubbleItems;

// One turn on a small board. Boards are written row by row from the ceiling, with a slash between
// rows and the letters that level_rig.cpp lists; a capital is a colour with a gem.
struct Case {
    const char* about;
    std::string board;
    // A colour letter, which replaces whatever colour the queue held.
    char shot;
    // Column first, then row, both from 0. Odd rows lie half a cell to the right, so a shot in {2,
    // 1} touches columns 2 and 3 of the row above.
    PlateIdx lands;
    // Compared letter by letter with LevelRig::board(), so it must be trimmed in the same way: no
    // dots at the end of a row and no empty rows at the end. An empty row in between stays, as in
    // "bbbbb//..U".
    std::string after;
    // A plain turn takes one of the ten. Bonuses come on top: a +3 that is hit leaves 9 + 3 = 12,
    // and a -1 leaves 8.
    int shots = 9;  // left of ten
    // Column and row again. Without wears it is not looked at.
    PlateIdx worn = {};
    // A plain function pointer, so the lambdas in the table cannot capture anything. Null leaves
    // the board as it is written. It may change any field of the bubble, not only items.
    void (*wears)(B&) = nullptr;  // what lies on the bubble there
};

// The item is a template argument because the table holds plain function pointers: item<I::Ice> is
// a function of its own and needs no capture.
template <int Item>
void item(B& b) {
    b.items[Item] = true;
}

// Many rows come in pairs that differ in one detail. With a chain on column 2 of "bbrr", a red
// shot in column 4 pops itself and column 3, while the chained bubble loses only its chain: "bbr".
// With a helmet there the group counts two, so nothing pops: "bbrrr". With the helmet on column 3,
// beside the shot, all three go: "bb". When a row is added, it should have one cause for its
// result, or a failure will not tell which rule broke.
const Case kCases[] = {
    {"stone is in the way", "bbsrr", 'r', {5, 0}, "bbs"},
    {"stone falls like any other", "bbbbrr/.....s", 'r', {6, 0}, "bbbb"},
    {"clay breaks beside a shot of any colour", "bb%bb", 'r', {2, 1}, "bb.bb/..r"},
    {"a spike bursts the shot", "bb!bb", 'r', {2, 1}, "bb!bb"},
    {"iron stays", "bb=bb", 'r', {2, 1}, "bb=bb/..r"},
    {"a barrel loses its iron first, and bursts the shot", "bbtbb", 'r', {2, 1}, "bbtbb"},
    {"without it the barrel goes, too", "bbtbb", 'r', {2, 1}, "bb.bb", 9, {2, 0}, [](B& b) { b.shellHits = 1; }},

    {"a bomb takes the six beside it", "bgbgmyb/ybg.yyg", 'r', {3, 1}, "bgb...b/ybg..yg"},
    {"a bomb sets off another", "bbbmmbb", 'r', {3, 1}, "bb....b"},
    {"a match beside a bomb leaves it alone", "bbrr..mbb", 'r', {4, 0}, "bb....mbb"},
    {"fire takes two rings", "bbbbbfbbbbb/bbbbb.bbbb", 'r', {5, 1}, "bbb.....bbb/bbb....bbb"},
    {"fire in a corner", "fbbbbbb/.bbbb", 'r', {0, 1}, "...bbbb/..bbb"},
    {"a bomb at the wall", "bbbbbbbbbbb/bbbbbbbbbm", 'r', {9, 2}, "bbbbbbbbb/bbbbbbbb"},
    {"a vine under the ceiling", "bbbbbvbbbbb", 'r', {5, 1}, "bbbbb.bbbbb/.....r"},
    {"water takes its row", "bbbbbbbbbbb/bbbbwbbbbb", 'r', {4, 2}, "bbbbbbbbbbb"},
    {"a vine shoots straight up", "bbbbbbbbbbb/bbbbbbbbbb/.....v", 'r', {5, 3}, "bbbbb.bbbbb/bbbbb.bbbb"},
    {"a rainbow takes all groups that touch it", "bbrrzyygg", 'p', {4, 1}, "bb.....gg"},
    {"and both groups of a bubble of two colours",
     "ggrrzyrrpp/.....yyyy",
     'p',
     {4, 1},
     "gg......pp",
     9,
     {5, 0},
     [](B& b) { b.secondColour = BubbleColors::Red; }},
    {"a bottle takes the colour of the shot", "rbjbbrr", 'r', {2, 1}, ".b.bb"},
    {"an arrow takes a line, and the shot", "bbabbb", 'r', {2, 1}, "bb", 9, {2, 0}, [](B& b) { b.arrowAngle = 90; }},

    {"an egg opens", "bbebb", 'r', {2, 1}, "bb.bb/..r"},
    {"+1 gives the shot back", "bb+bb", 'r', {2, 1}, "bb.bb/..r", 10},
    {"-1 takes another", "bb+bb", 'r', {2, 1}, "bb.bb/..r", 8, {2, 0}, [](B& b) { b.shotSign = -1; }},
    {"+3", "bb3bb", 'r', {2, 1}, "bb.bb/..r", 12},
    {"+5", "bb5bb", 'r', {2, 1}, "bb.bb/..r", 14},
    {"a bonus that falls is not lost", "bbbbrr/.....3", 'r', {6, 0}, "bbbb", 12},
    {"a glow-worm takes a bubble with its group", "B.sg1", 'g', {3, 1}, "B.s"},
    {"three do no harm where one is enough", "B.sg6", 'g', {3, 1}, "B.s"},
    {"an ice ball hands over a shot", "bbibb", 'r', {2, 1}, "bb.bb/..r", 10},

    {"a shot flies through soap, which bursts", "rrrrr.rrrrr/....qq", 'b', {5, 0}, "rrrrrbrrrrr"},
    {"a shot may land on a leaf", "rrrrrlrrrrr", 'b', {5, 0}, "rrrrrbrrrrr"},

    {"a blank takes the colour that pops beside it", "bbrr.n", 'r', {4, 0}, "bb...r"},
    {"and goes with its new group", "bbrr.nrr", 'r', {4, 0}, "bb"},
    {"a chameleon matches by the colour it has", "bbhr", 'r', {4, 0}, "bb"},
    {"of two colours one stays",
     "bbdr",
     'r',
     {4, 0},
     "bbb",
     9,
     {2, 0},
     [](B& b) { b.colour = BubbleColors::Red, b.secondColour = BubbleColors::Blue; }},

    {"a worm is popped by a shot beside it", "bb~bb", 'r', {2, 1}, "bb.bb/..r"},
    {"a worm pushes a bubble into its row", ".bb~....rr", 'r', {10, 0}, "bbb~"},
    {"but not against the wall", "bbb~....rr", 'r', {10, 0}, "bbb~"},
    {"tired, it is a plain bubble", ".bb~....rr", 'r', {10, 0}, ".bbb", 9, {3, 0}, [](B& b) { b.wormHits = 0; }},
    {"a black hole swallows the shot", "bb0bb", 'r', {2, 1}, "bb0bb"},
    {"the third is its last", "bb0bb", 'r', {2, 1}, "bb.bb", 9, {2, 0}, [](B& b) { b.eatenShots = 2; }},
    {"a man-eater eats before a match can be made", "rr9bb", 'r', {1, 1}, "rr9bb"},
    {"and bursts with the third", "bbbb9bbbb", 'r', {4, 1}, "bb.....bb", 9, {4, 0}, [](B& b) { b.eatenShots = 2; }},
    {"a cauldron drops on what is below it", "bbbb4bbbb/...yg", 'r', {0, 1}, "bbbb4bbbb/r"},
    {"touched, it goes", "bb4bb", 'r', {2, 1}, "bb.bb/..r"},
    {"fairies leave as glow-worms", "B.sg7", 'g', {3, 1}, "B.s"},
    {"a bottle of elves breaks", "bb8bb", 'r', {2, 1}, "bb.bb/..r"},
    {"a bee without a comb just leaves", "bb2bb", 'r', {2, 1}, "bb.bb/..r"},
    {"a broom sweeps from wall to wall", "bgbg$..b", 'y', {4, 1}, ".......b"},
    {"a wall stays", "bb|rr", 'r', {5, 0}, "bb|"},
    {"a spinner carries those around it on by one", "bgp/y^b/kcorr", 'r', {5, 2}, "byg/c^p/kob"},
    {"the other way round", "bgp/y^b/kcorr", 'r', {5, 2}, "bpb/g^o/kyc", 9, {1, 1}, [](B& b) { b.turnDir = -1; }},
    {"at the wall it carries nobody", "^gp/yb/..rr", 'r', {4, 2}, "^gp/yb"},
    {"a catcher takes shots of its colour out of the air",
     "bb<rr",
     'r',
     {3, 2},
     "bb<rr",
     9,
     {2, 0},
     [](B& b) { b.colour = BubbleColors::Red; }},
    {"an alien keeps its bubble out of a match", "bbrrr", 'r', {5, 0}, "bbr", 9, {2, 0}, item<I::Alien>},
    {"a skull takes the colour of the shot, and ends the shots", "bb(br", 'r', {2, 1}, "bb.br", 9},
    {"a cloud melts", "bb)bb", 'r', {2, 1}, "bb.bb/..r"},
    {"clouds do not hold each other", "bbbbrr/....))", 'r', {6, 0}, "bbbb"},
    {"a tap is broken", "bb-bb", 'r', {2, 1}, "bb.bb/..r"},
    {"an orb bursts with the shot", "bb'bb", 'r', {2, 1}, "bb.bb"},
    {"a black cloud melts", "bb_bb", 'r', {2, 1}, "bb.bb/..r"},
    {"a thorn bursts the shot", "bb:bb", 'r', {2, 1}, "bb:bb"},
    {"but not when its spikes are in", "bb:bb", 'r', {2, 1}, "bb:bb/..r", 9, {2, 0}, [](B& b) { b.on = false; }},
    {"a clock counts the shots", "bb;bb", 'r', {5, 0}, "bb;bbr", 9, {2, 0}, [](B& b) { b.count = 2; }},
    {"and rings with the last", "bb;bb", 'r', {5, 0}, "bb.bbr", 9, {2, 0}, [](B& b) { b.count = 1; }},
    {"a crystal of another colour stays", "bb{bb", 'y', {2, 1}, "bb{bb/..y"},
    {"one of its own colour turns all around it to glass", "bbb{bbbb", 'r', {3, 1}, "b}}}}}bb"},
    {"glass breaks in one piece", "b}}}}b", 'r', {2, 1}, "b....b"},
    {"a vine bulb is broken", "bb\"bb", 'r', {2, 1}, "bb.bb/..r"},
    {"a rocket flies to what stops it, and takes all around", "bb`...gy/......gy", 'r', {2, 1}, "bb.....y/......gy"},
    {"a keg that is touched stays", "bbXbb", 'r', {2, 1}, "bbXbb/..r"},
    {"a match beside it sets it off: all but plain bubbles go", "bs%sb/.bssb/..rrX", 'r', {1, 2}, "bs%.b/.bs.b"},
    {"a gear carries those around it on, too", "bgp/y?b/kcorr", 'r', {5, 2}, "byg/c?p/kob"},
    {"frost thaws in the colour beside it", "bbrr.#", 'r', {4, 0}, "bb...r"},
    {"and waits for the next match", "bbrr.#rr", 'r', {4, 0}, "bb...rrr"},
    {"a pot of paint is broken", "bb\\\\bb", 'r', {2, 1}, "bb..bb"},
    {"a pole cracks", "bb>>bb", 'r', {2, 1}, "bb>>bb/..r"},
    {"with the third crack a piece breaks", "bb>>bb", 'r', {2, 1}, "bb.>bb/..r", 9, {2, 0}, [](B& b) { b.count = 2; }},
    {"in the beam of a lamp nothing pops", "bbLrr", 'r', {5, 0}, "bbLrrr"},
    {"a lamp is broken", "bbLbb", 'r', {2, 1}, "bb.bb/..r"},
    {"the wind carries a shot to where it ends", "bbbbbbbbbbb/F", 'r', {9, 1}, "bbbbbbbbbbb/F........r"},
    {"a fan bursts the shot", "bbFbb", 'r', {2, 1}, "bbFbb", 9, {2, 0}, [](B& b) { b.on = false; }},
    {"a balloon leaves with the shot", "bbbbbbbbbbb/.....U", 'r', {5, 1}, "bbbbbbbbbbb/.....r"},
    {"balloons stay where they are", "bbbbbrr/........../..U", 'r', {7, 0}, "bbbbb//..U"},
    {"a shield keeps a touch off", "bb%bb", 'r', {2, 1}, "bb%bb/..r", 9, {2, 0}, [](B& b) { b.shieldAngle = 0; }},
    {"but not along its line", "bb%bb", 'r', {2, 1}, "bb.bb/..r", 9, {2, 0}, [](B& b) { b.shieldAngle = 60; }},
    {"a trigger frees the links beside it, then they match",
     "yybrr",
     'r',
     {5, 0},
     "yyb",
     9,
     {3, 0},
     [](B& b) { b.subKind = 44; }},
    {"a link is no match", "bbrrr", 'r', {5, 0}, "bbr", 9, {2, 0}, [](B& b) { b.subKind = 16; }},
    {"a ghost that has faded is no match", "bbrrr", 'r', {5, 0}, "bbr", 9, {2, 0}, [](B& b) { b.ghostState = 2; }},
    {"dirt comes off, then it is a bubble", "bbrrr", 'r', {5, 0}, "bbr", 9, {2, 0}, [](B& b) { b.dirt = true; }},
    {"a locked bubble is unlocked first", "bbrrr", 'r', {5, 0}, "bbr", 9, {2, 0}, [](B& b) { b.ropeState = 2; }},
    {"two shots more", "bbrr", 'r', {4, 0}, "bb", 11, {2, 0}, [](B& b) { b.plus2 = true; }},
    {"two shots less", "bbrr", 'r', {4, 0}, "bb", 7, {2, 0}, [](B& b) { b.minus2 = true; }},
    {"a helmet hides the colour", "bbrr", 'r', {4, 0}, "bbrrr", 9, {2, 0}, item<I::Helmet>},
    {"but not beside the shot", "bbrr", 'r', {4, 0}, "bb", 9, {3, 0}, item<I::Helmet>},

    {"a landing beside it takes a cover off", "bbry", 'g', {3, 1}, "bbry/...g", 9, {2, 0}, item<I::Cover>},
    {"a covered bubble goes with its colour", "bbrr", 'r', {4, 0}, "bb", 9, {2, 0}, item<I::Cover>},
    {"ice keeps its bubble out of a match", "bbrrr", 'r', {5, 0}, "bbr", 9, {2, 0}, item<I::Ice>},
    {"a chain breaks, and its bubble stays", "bbrr", 'r', {4, 0}, "bbr", 9, {2, 0}, [](B& b) { b.chained = true; }},
    {"of two bands one goes", "bbrr", 'r', {4, 0}, "bbr", 9, {2, 0}, [](B& b) { b.chainLayers = 2; }},
    {"slime goes when clean ones are hit", "bbrr", 'r', {4, 0}, "bbr", 9, {2, 0}, item<I::RainbowSlime>},
    {"slime alone is not matched", "bbrr", 'r', {4, 0}, "bbrrr", 9, {3, 0}, item<I::RainbowSlime>},
    {"water goes before its bubble", "bbrr", 'r', {4, 0}, "bbr", 9, {2, 0}, item<I::Water>},
    {"a net holds what hangs on nothing", "bbbbrr/.....yy", 'r', {6, 0}, "bbbb/.....yy", 9, {5, 1}, item<I::Net>},
    {"a sleeping panda hides the colour",
     "bbrr",
     'r',
     {4, 0},
     "bbrrr",
     9,
     {2, 0},
     [](B& b) { b.items[I::PandaBall] = true, b.pandaBallState = 2; }},
    {"glow-worms on a bubble are free when it pops",
     "B.sg.rr",
     'r',
     {7, 0},
     "B.s",
     9,
     {5, 0},
     [](B& b) { b.items[I::Glowworms] = true, b.glowwormCount = 1; }},
};

// Every case gets a level of its own, so nothing carries over from one to the next. The checks are
// EXPECTs: one wrong row does not hide the rows after it.
TEST(Kinds, InATurn) {
    for (const Case& one : kCases) {
        // Adds the words of the row to each failure, including those raised inside the rig.
        SCOPED_TRACE(one.about);
        LevelRig rig(one.board);
        // The level has started and settled by now, so what is set here first acts in the turn
        // under test.
        if (one.wears) {
            one.wears(*rig->AiBubble(one.worn));
            // Needed after fields were set by hand, as in every other place where the tests dress
            // a bubble.
            rig->AiBubble(one.worn)->ScheduleDisplay();
        }
        rig.load(one.shot);
        rig.shootAt(one.lands);
        // Everything below is true only of a board at rest: pops, falls and creatures must be
        // through before it is read.
        rig.settle();
        EXPECT_EQ(rig.board(), one.after);
        // The picture cannot show everything. A mark left behind, or a bubble drawn beside its
        // cell, gives the same letters and is only found here.
        EXPECT_EQ(faultOfBoard(*rig), "");
        EXPECT_EQ(rig.shotsLeft(), one.shots);
        // Starting the level must not count as a turn, and a chain of effects, such as one bomb
        // setting off another, is still a single turn.
        EXPECT_EQ(rig->turnsResolved, 1);
    }
}

// Like Case, but with no colour and no landing cell: the ball replaces the shot and is always
// aimed straight up.
struct BallCase {
    const char* about;
    // The number that PaneBooster takes, from the constants in Balls.
    int ball;
    // The same notation as in Case. A test of the rainbow reads: it comes to rest below columns 4
    // and 5 of row 1, a red and a yellow one, so that red and both yellows go. The red in column 7
    // and the greens above do not touch it and stay.
    std::string board, after;
};

using Balls = LayerEnemydcomIncremental;

// Blocks for a board taller than the screen. kSeen starts with a slash, so copies can be strung
// together, and holds two rows, 11 and 10 wide, so wide and narrow rows keep taking turns. The
// bird's board has two blue rows and ten green ones. The blue rows are out of sight at the top and
// must be all that is left. Both strings must stay above kBalls, which copies them as the program
// starts.
const std::string kHidden = "bbbbbbbbbbb/bbbbbbbbbb", kSeen = "/ggggggggggg/gggggggggg";

// Each is fired straight up: into column 5.
const BallCase kBalls[] = {
    {"fire", Balls::Fire, "bbbbbbbbbbb/bbbbbbbbbb/.....r", "bbbb...bbbb/bbb....bbb"},
    {"water", Balls::Water, "bbbbbbbbbbb/bbbbbbbbbb/.....r", "bbbbbbbbbbb/bbbbbbbbbb"},
    {"green", Balls::Green, "bbbbbbbbbbb/bbbbbbbbbb/.....r", "bbbbb.bbbbb/bbbbb.bbbb"},
    {"magic", Balls::Magic, "rbrbrbrbrbr/bbbbbbbbbb/.....r", ".b.b.b.b.b/bbbbbbbbbb"},
    {"rainbow", Balls::Rainbow, "bbbbggggbbb/bbbbryyrbb", "bbbbggggbbb/bbbb...rbb"},
    {"bird: all that can be seen", Balls::Bird, kHidden + kSeen + kSeen + kSeen + kSeen + kSeen, kHidden},
    {"blue: two of each row", Balls::Blue, "bbbbbbbbbbb/bbbbbbbbbb", "bbbb..bbbbb/bbbb..bbbb"},
};

TEST(SpecialBalls, TakeTheirArea) {
    for (const BallCase& one : kBalls) {
        SCOPED_TRACE(one.about);
        LevelRig rig(one.board);
        // Taken before the ball is chosen, to show later that the ball neither used up a waiting
        // shot nor left an extra one.
        const std::string queue = rig.queue();
        rig->PaneBooster(one.ball);
        // No sideways part, so the ball flies up the middle without touching a wall.
        rig.run().shoot({0, 300});
        // Asked while the ball is still in flight, before settle.
        EXPECT_FALSE(Balls::isThird()) << "gone when it is fired";
        rig.settle();
        EXPECT_EQ(rig.board(), one.after);
        EXPECT_EQ(faultOfBoard(*rig), "");
        // Still the full ten, where a plain shot would leave 9.
        EXPECT_EQ(rig.shotsLeft(), 10) << "it is no shot";
        // Only the length is compared, since the colours that wait may change when the board does.
        EXPECT_EQ(rig.queue().size(), queue.size());
        // Although it costs no shot, a special ball makes a turn of its own, and that turn must
        // end once.
        EXPECT_EQ(rig->turnsResolved, 1);
    }
}

}  // namespace
