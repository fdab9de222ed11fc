// Whole turns: what a shot does to the board, the goal, the shots and the coins.
#include "tests/shooter/level_rig.h"

#include "engine/stage.h"
#include "engine/touch.h"
#include "game/bubbles/kinds.h"
#include "game/economy/coins.h"
#include "game/level_flow/hud.h"
#include "game/level_flow/shots_left.h"

#include <gmock/gmock.h>

using engine::TouchKind;
using host::LevelRun;

namespace {

// These are compared with the entries of rig.heard() as whole strings: the first for a match, the
// second for a shot that just sticks, the third for a swap.
constexpr char kPop[] = "ob_rel_when", kNoMatch[] = "ob_clo_write_only", kSwap[] = "ob_dtd_wind";

// Sixty steps make one second. A count of zero does nothing, which the test with taps at any time
// relies on.
void steps(int count) {
    while (count-- > 0) engine::stage::step();
}

// A board is written row by row from the top, with a slash between rows and a dot for an empty
// cell, and empty ends are left off. A cell is column first, then row: a shot at {5, 1} shows up
// as "/.....r".
TEST(Turns, ChangeTheBoard) {
    const struct {
        const char* about;
        std::string board;
        char shot;
        PlateIdx cell;
        std::string after;
        // The whole match pays one coin, however many bubbles go or fall with it.
        int coins;
        const char* heard;
    } cases[] = {
        {"two and the shot go", "bbbrr", 'r', {5, 0}, "bbb", 1, kPop},
        {"one and the shot stay", "bbbr", 'r', {4, 0}, "bbbrr", 0, kNoMatch},
        {"another colour stays", "bbbrr", 'b', {5, 0}, "bbbrrb", 0, kNoMatch},
        {"only neighbours go", "rr.rrb", 'r', {5, 1}, "rr.rrb/.....r", 0, kNoMatch},
        {"what hung on them falls", "bbbbrr/.....y/.....yy", 'r', {6, 0}, "bbbb", 1, kPop},
        {"what hangs elsewhere stays", "bbbbrry/.....y", 'r', {4, 1}, "bbbb..y/.....y", 1, kPop},
        {"a group around a corner goes whole", "bbrrbb/.r/.rrr", 'r', {4, 2}, "bb..bb", 1, kPop},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(one.about);
        LevelRig rig(one.board);
        // The colour is loaded before the shot, so the case does not depend on what the queue
        // held.
        rig.load(one.shot);
        rig.shootAt(one.cell);
        rig.settle();
        EXPECT_EQ(rig.board(), one.after);
        EXPECT_EQ(faultOfBoard(*rig), "");
        // A rig starts with 10 shots unless its setup says otherwise, and a shot costs one whether
        // it matches or not.
        EXPECT_EQ(rig.shotsLeft(), 9);
        EXPECT_EQ(LayerHoldUI::coinsCount, one.coins);
        // Other sounds may be heard in the same turn, so the expected one just has to be among
        // them.
        EXPECT_THAT(rig.heard(), testing::Contains(one.heard));
        EXPECT_EQ(rig->turnsResolved, 1);
    }
}

// Measures the time a turn spends in Resolving. The second case comes to 0.28 + 0.417 + 0.2 =
// 0.897 s, about 54 steps, and the third to 0.3 + 0.417 = 0.717 s, about 43 steps.
TEST(Turns, TakeTheirTime) {
    const struct {
        const char* about;
        std::string board;
        PlateIdx cell;
        float seconds;  // from the landing until the next shot
    } cases[] = {
        {"no match", "bbbbr", {5, 0}, 0.2f},
        {"a match of two layers pops within 0.28 s", "bbbrr", {5, 0}, 0.28f + 5 / 12.0f + 0.2f},
        {"the longest ripple has 0.03 s a layer", "rrrrrrrrrr", {10, 0}, 10 * 0.03f + 5 / 12.0f},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(one.about);
        LevelRig rig(one.board);
        rig.load('r');
        rig.shootAt(one.cell);
        while (rig->turn == TurnState::InFlight) steps(1);
        // The flight has been stepped through already, so its length does not enter the count.
        int waited = 0;
        for (; rig->turn == TurnState::Resolving; ++waited) steps(1);
        // The tolerance is a little more than two steps of 1/60 s, which allows for rounding to
        // whole steps.
        EXPECT_NEAR(static_cast<float>(waited) / 60, one.seconds, 0.035f);
    }
}

// The coins are running totals. Red pays 1 and green 2, which makes 3. Blue lands under the two
// yellow ones and matches nothing, so the total stays at 3 and the row is broken. Purple then pays
// 1 again, which makes 4.
TEST(Turns, EveryMatchInARowPaysOneMore) {
    LevelRig rig("rrggyybbpp/..........k", {.next = "rgrrr"});
    for (auto [colour, cell, coins] :
         {std::tuple{'r', PlateIdx{0, 1}, 1}, {'g', {2, 1}, 3}, {'b', {4, 1}, 3}, {'p', {8, 1}, 4}}) {
        rig.load(colour);
        rig.shootAt(cell);
        rig.settle();
        EXPECT_EQ(LayerHoldUI::coinsCount, coins) << colour;
    }
}

// With 10 shots, one is fired and 9 are left: 9 * 20 + 1 = 181. With 40 it is 39 * 20 + 1 = 781,
// and with 6 it is 5 * 20 + 1 = 101. A capital letter on the board is a bubble with a gem.
TEST(Goals, EndInOneLevelClearWithAllCoins) {
    const struct {
        const char* about;
        std::string board;
        LevelRig::Setup setup;
        PlateIdx cell;
        int coins;  // 20 for each shot left, and 1 for the match
    } cases[] = {
        {"the last bubbles", "rr", {.shots = 10}, {2, 0}, 181},
        {"with the last shot", "rr", {.shots = 1}, {2, 0}, 1},
        {"a crowd of coins", "rr", {.shots = 40, .tall = true}, {2, 0}, 781},
        {"the last gem, with bubbles left", "bbbrR", {.mode = LevelMode::CollectGems, .shots = 6}, {5, 0}, 101},
        {"a gem that falls", "bbbrr/....B", {.mode = LevelMode::CollectGems, .shots = 6}, {5, 0}, 101},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(one.about);
        LevelRig rig(one.board, one.setup);
        rig.load('r');
        rig.shootAt(one.cell);
        // Read before the level is won, so that the whole payment shows in the difference. The
        // loop that follows gives up after five turns, so a level that fails to end cannot hang
        // the test.
        const int before = ItemCoinsWrite_only::count();
        while (rig.run().end() == LevelRun::End::None && rig->turnsResolved < 5) steps(1);
        EXPECT_EQ(rig.run().end(), LevelRun::End::Won);
        EXPECT_EQ(LayerHoldUI::coinsCount, one.coins);
        EXPECT_EQ(ItemCoinsWrite_only::count(), before + one.coins + 100) << "with those for the level itself";
        // The level is over, so this shot must change neither the coins nor the number of endings.
        // The 600 steps give all flying coins ten seconds to land.
        rig.run().shoot({0, 300});
        steps(600);
        EXPECT_EQ(LayerHoldUI::coinsCount, one.coins) << "coins that land are counted already";
        EXPECT_EQ(rig.run().ends(), 1);
        EXPECT_EQ(rig.shotsLeft(), 0) << "all were cashed in";
    }
}

// The green shot matches nothing but breaks the egg beside it, so one egg is still wanted. With a
// single shot the level is won all the same; with five it simply goes on. In neither case may the
// shooter count as out of shots.
TEST(Goals, EggsAreWonInAnyCase) {
    for (int shots : {1, 5}) {  // one breaks the egg on the right, and the other stays
        LevelRig rig("ebbyye", {.mode = LevelMode::CollectEggs, .shots = shots});
        rig.load('g');
        rig.shootAt({6, 0});
        rig.settle();
        EXPECT_EQ(rig->hud->goal(), 1);
        EXPECT_EQ(rig.run().end() == LevelRun::End::Won, shots == 1);
        EXPECT_FALSE(rig->outOfShots);
    }
}

TEST(Shooter, ABlastShotFromTheBoardIsTheNextOne) {
    LevelRig rig("bbibbyyggbb/ggyybbggyy");
    // The two cells of row 1 that touch the 'i' in column 2 above get a bubble of the kind Empty.
    // The shot is then aimed at one of them, and so lands next to the 'i'.
    rig->addToBoard(bubbleOfKind(BubbleTypes::Empty), {1, 1}, true);
    rig->addToBoard(bubbleOfKind(BubbleTypes::Empty), {2, 1}, true);
    rig.load('r');
    rig.shootAt({2, 1});
    rig.settle();
    ASSERT_EQ(rig->shotQueue[0]->type, BubbleTypes::BlastShot);
    // One shot was spent and the blast shot came in, so the number is still 10. Firing the blast
    // shot brings it to 9.
    EXPECT_EQ(rig.shotsLeft(), 10);
    const std::string before = rig.board();
    rig.run().shoot({0, 300});
    rig.settle();
    EXPECT_EQ(rig.shotsLeft(), 9);
    // In other words, the text of the board is no longer than before. Together with the next line
    // this means that the board changed without growing.
    EXPECT_LT(rig.board().size(), before.size() + 1);
    EXPECT_NE(rig.board(), before);
    EXPECT_EQ(rig->shotQueue.size(), 2u);
    EXPECT_EQ(rig->shotQueue[0]->type, BubbleTypes::Normal);
}

// The expected 191 are 1 for the match, 9 * 20 for the shots left and 10 for the coin in the air.
// With the 100 for the level, 291 reach the player's purse.
TEST(Goals, ACoinInTheAirIsOwedToo) {
    LevelRig rig("rr");
    rig.load('r');
    rig.shootAt({2, 0});
    while (rig->turn == TurnState::InFlight) steps(1);
    // Added after the landing but before the goal is reached, so the coin is still on its way when
    // the sum is made up.
    rig->AirportAddCoins({360, 700});
    const int before = ItemCoinsWrite_only::count();
    while (!rig->goalReached) steps(1);
    // The purse has the full amount as soon as the goal is reached, while the counter on the
    // screen may still be catching up. The same check after the end shows that nothing is paid
    // twice.
    EXPECT_EQ(ItemCoinsWrite_only::count(), before + 291);
    while (rig.run().end() == LevelRun::End::None) steps(1);
    EXPECT_EQ(LayerHoldUI::coinsCount, 191);
    EXPECT_EQ(ItemCoinsWrite_only::count(), before + 291) << "once";
}

TEST(Goals, ShotsThatStillFlyInAreTurnedIntoCoinsToo) {
    LevelRig rig("rr", {.shots = 2});
    rig.load('r');
    rig.shootAt({2, 0});
    // Of 2 shots one is fired and 1 is left. These five make 6, and so 6 * 20 + 1 = 121 coins.
    rig->plateSlowlyBubbles(5);
    while (rig.run().end() == LevelRun::End::None) steps(1);
    EXPECT_EQ(LayerHoldUI::coinsCount, 1 + 6 * 20);
    // Five seconds are enough for the late shots to arrive. They must not be owned afterwards, as
    // they have been paid for already.
    steps(300);
    EXPECT_EQ(rig->shotCounter->owned(), 0);
}

// A trap ends the shots, but the shot that has sprung it may also have done the rest.
TEST(Goals, ASprungTrapCannotTakeAWonLevel) {
    // The shot at {1, 1} touches columns 1 and 2 of the row above, so it completes the red match
    // and springs the trap at once. With "bb" left over the level is lost, and with nothing left
    // it is won.
    for (const bool rest : {false, true}) {
        LevelRig rig(rest ? "rr(bb" : "rr(");
        rig.load('r');
        rig.shootAt({1, 1});
        rig.settle();
        EXPECT_EQ(rig.run().end(), rest ? LevelRun::End::Lost : LevelRun::End::Won);
        EXPECT_EQ(rig.run().ends(), 1);
    }
}

TEST(Goals, TheLastShotMissed) {
    LevelRig rig("rrbb", {.shots = 1});
    rig.load('r');
    rig.shootAt({4, 0});
    rig.settle();
    EXPECT_EQ(rig.run().end(), LevelRun::End::Lost);
    EXPECT_EQ(rig.board(), "rrbbr");
    rig.run().shoot({0, 300});
    steps(300);
    EXPECT_EQ(rig.board(), "rrbbr") << "nothing is left to shoot";
    EXPECT_EQ(rig.run().ends(), 1);
}

// The queue is written with the loaded shot first, so "rb" becomes "br" after one swap.
TEST(Shooter, ATapSwapsTheNextTwo) {
    LevelRig rig("rrbbyy", {.shots = 2});
    rig.load('r');
    rig.load('b', 1);
    rig.run().swap();
    EXPECT_EQ(rig.queue(), "br");
    EXPECT_THAT(rig.heard(), testing::Contains(kSwap));
    LevelRun::finger(TouchKind::Began, {120, -50});
    LevelRun::finger(TouchKind::Ended, {120, -50});
    EXPECT_EQ(rig.queue(), "br") << "beside the shooter";

    // The blue shot, now in front, is spent on a free cell of the top row, which leaves the red
    // one as the last.
    rig.shootAt({7, 0});  // while the two still change places
    rig.settle();
    EXPECT_EQ(rig.queue()[0], 'r');
    rig.run().swap();
    EXPECT_EQ(rig.queue()[0], 'r') << "the last shot has none to swap with";
}

// The points are relative to the shooter: two are too flat, one lies below it and one is level
// with it. After half a second a shot that had been fired would show in the turn, the board or the
// number of shots.
TEST(Shooter, ShotsWithoutAWayAreNotFired) {
    LevelRig rig("rrbb");
    for (engine::Vec2 towards : {engine::Vec2{500, 100}, {-500, 100}, {0, -150}, {300, 0}}) {
        rig.run().shoot(towards);
        steps(30);
        EXPECT_EQ(rig->turn, TurnState::Ready);
    }
    EXPECT_EQ(rig.board(), "rrbb");
    EXPECT_EQ(rig.shotsLeft(), 10);
}

// The last argument of finger() tells the fingers apart. The first one aims and is held for five
// seconds, while the second comes, moves and goes without firing.
TEST(Shooter, OneFingerAims) {
    LevelRig rig("rrrrrrrrrb");
    rig.load('b');
    LevelRun::finger(TouchKind::Began, {40, 300}, 1);
    LevelRun::finger(TouchKind::Moved, {0, 300}, 1);
    steps(300);
    LevelRun::finger(TouchKind::Began, {300, 300}, 2);
    LevelRun::finger(TouchKind::Moved, {300, 300}, 2);
    LevelRun::finger(TouchKind::Ended, {300, 300}, 2);
    EXPECT_EQ(rig->turn, TurnState::Ready) << "the second finger does nothing";

    // A cancelled finger drops its aim without a shot, whereas an ended one fires. The next shot
    // works only if the first finger has really been let go.
    LevelRun::finger(TouchKind::Cancelled, {0, 300}, 1);
    steps(30);
    EXPECT_EQ(rig->turn, TurnState::Ready) << "the system took the finger away";
    EXPECT_EQ(faultOfBoard(*rig), "");

    rig.run().shoot({10, 300});
    rig.settle();
    EXPECT_EQ(rig.board(), "rrrrrrrrrb/.....b");
}

// Finger 1 rests on the glass while another shoots, and is lifted at the end without firing. It
// comes down either in a quiet moment or while a shot is still flying.
TEST(Shooter, AThumbOnTheEdgeOfTheGlassStopsNobody) {
    for (bool beforeHisTurn : {false, true}) {
        LevelRig rig("rgbrgbrgbr/gbrgbrgbrg");
        if (beforeHisTurn) rig.run().shoot({10, 300});
        LevelRun::finger(TouchKind::Began, {300, 300}, 1);
        rig.settle();
        steps(120);
        // Read after settling, so that the shot that was fired first in the second round does not
        // count.
        const int before = rig.shotsLeft();
        rig.run().shoot({10, 300});
        rig.settle();
        EXPECT_EQ(rig.shotsLeft(), before - 1) << beforeHisTurn;
        LevelRun::finger(TouchKind::Ended, {300, 300}, 1);
        rig.settle();
        EXPECT_EQ(rig.shotsLeft(), before - 1) << beforeHisTurn;
    }
}

TEST(Shooter, AFingerMeantForSomethingElseFiresNothing) {
    // Being static, it can be used in the lambdas below without a capture. They have to stay free
    // of captures to fit the plain function pointer in the table.
    static constexpr engine::Vec2 gear{-300, 1008};
    const struct {
        const char* about;
        // The second case fires one real shot before the settings are touched, hence 9. The other
        // two must leave all 10.
        int shots;
        void (*play)(LevelRig&);
    } cases[] = {
        {"a tap that swaps, above the middle of the loaded bubble", 10,
         [](LevelRig& rig) {
             rig.run().shoot({0, 20});
         }},
        {"a press on the settings that began during the last turn", 9,
         [](LevelRig& rig) {
             rig.run().shoot({10, 300});
             steps(10);
             LevelRun::finger(TouchKind::Began, gear);
             rig.settle();
             LevelRun::finger(TouchKind::Ended, gear);
         }},
        {"one that aimed when a second opened the settings", 10,
         [](LevelRig&) {
             LevelRun::finger(TouchKind::Began, {0, 300}, 1);
             LevelRun::finger(TouchKind::Began, gear, 2);
             LevelRun::finger(TouchKind::Ended, gear, 2);
             steps(40);
             LevelRun::finger(TouchKind::Ended, {0, 300}, 1);
         }},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(one.about);
        LevelRig rig("rrbbyyggrr/bbyyggrrbb");
        one.play(rig);
        steps(30);
        EXPECT_EQ(rig->turn, TurnState::Ready);
        EXPECT_EQ(rig.shotsLeft(), one.shots);
    }
}

// Whoever puts the finger down before the turn has ended aims as soon as it has.
TEST(Shooter, AnEarlyFingerAimsWhenItsTurnComes) {
    // The finger comes down 10 steps into a turn and moves while that turn still runs. Once the
    // turn is over there must be a line with at least two points, although no new touch has come,
    // and lifting the finger must then fire.
    LevelRig rig("rgbrgbrgbr/gbrgbrgbrg");
    rig.run().shoot({10, 300});
    steps(10);
    LevelRun::finger(TouchKind::Began, {-200, 300});
    steps(5);
    LevelRun::finger(TouchKind::Moved, {0, 300});
    rig.settle();
    EXPECT_GE(rig->aim.aimPoints.size(), 2u);
    const int before = rig.shotsLeft();
    LevelRun::finger(TouchKind::Ended, {0, 300});
    rig.settle();
    EXPECT_EQ(rig.shotsLeft(), before - 1);

    rig.run().shoot({10, 300});  // up again too early: nothing is fired
    steps(10);
    LevelRun::finger(TouchKind::Began, {0, 300});
    LevelRun::finger(TouchKind::Ended, {0, 300});
    rig.settle();
    // Two less than at the start: one for the aimed shot above, and one for the shot whose turn
    // was running. The finger that went up during that turn adds none.
    EXPECT_EQ(rig.shotsLeft(), before - 2);
}

// Fingers do not wait for the game.
TEST(Shooter, TapsAtAnyTimeBreakNothing) {
    LevelRig rig("rrbbrrbbrr/rrbbrrbbrr/bbrrbbrrbb", {.shots = 12});
    // The sideways position runs from -200 to 199 and the pauses are 0 to 3 steps, so touches fall
    // into all phases of a turn. Every seventh is cancelled, and of the others each fifth ends on
    // the shooter itself.
    for (int i = 0; i < 3000 && rig.run().end() == LevelRun::End::None; ++i) {
        float x = static_cast<float>(i * 37 % 400 - 200);
        LevelRun::finger(TouchKind::Began, {x, 300});
        steps(i % 3);
        if (i % 7 == 0)
            LevelRun::finger(TouchKind::Cancelled, {x, 300});
        else
            LevelRun::finger(TouchKind::Ended, i % 5 ? engine::Vec2{x, 300} : engine::Vec2{0, -50});
        steps(i % 4);
    }
    EXPECT_NE(rig.run().end(), LevelRun::End::None);
    EXPECT_EQ(rig.run().ends(), 1);
    const bool won = rig.run().end() == LevelRun::End::Won;
    // A lost level has used all 12 shots in turns. A won one has some left over, so 9 turns and 3
    // remaining shots, for example, also add up to 12.
    EXPECT_EQ(rig->turnsResolved + (won ? LayerWordShooter::bottomLeftBubble : 0), 12) << "one turn for each shot";
}

}  // namespace
