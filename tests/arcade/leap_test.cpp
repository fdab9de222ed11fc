/*
 * Tests the ledge-jumping event at three depths: LeapRun alone with timed or random jumps, the
 * stored rules through Leap, and the whole screen through EventPlays. Leap keeps its state in
 * statics backed by one settings string, so stand() resets it and then sets ledge, gifts and
 * tickets. The screen play is put together from prepareLeap, playLeap, leapTellsTheTruth and
 * leapGoesOn, which compare what is on show with that same state.
 */
#include "engine/chance.h"
#include "game/arcade/leap_run.h"
#include "game/arcade/leap_screen.h"
#include "tests/event_plays.h"

using namespace engine;

namespace {

using Leap = LayerJollyBracket;

// How far he comes who jumps each time so many seconds before the next ledge arrives.
struct Climb {
    int ledge;
    bool wobbled;
};
// Jump n, counted from 0, is due at firstArrives + 1.5 * n - before: with 0.2 that is 1.336 and
// 2.836 seconds after the lead-in. The count grows even when jump() refuses, so a refused jump is
// not tried again.
Climb climb(float before, int from = 0) {
    constexpr float firstArrives = LeapRun::kLeadIn + 1.536f, apart = 1.5f;
    LeapRun run(from);
    Climb climbed{from, false};
    for (int jumps = 0; run.state() != LeapRun::Fallen && run.state() != LeapRun::Arrived;) {
        if (run.seconds() >= firstArrives + apart * static_cast<float>(jumps) - before) {
            run.jump();
            ++jumps;
        }
        climbed.wobbled |= run.step() == LeapRun::Wobbled;
    }
    climbed.ledge = run.ledge();
    return climbed;
}

void stand(int ledge, int gifts, int tickets) {
    Leap::kEvent.letRun(86400);
    // The reset has to come before ledge, gifts and tickets are set, or it would wipe them.
    Leap::reset();
    Leap::ServerGuideIndex(3);
    Leap::stand(ledge, gifts);
    Leap::event.letHave(tickets);
}

// Spreads the seeds over the tower, with the gifts due by then at ledges 6, 13 and 21. Seed 2
// stands on ledge 14 with 2 gifts, seed 3 on ledge 21 with 3.
void prepareLeap(int seed) {
    stand(seed * 7 % 30, (seed * 7 % 30 >= 6) + (seed * 7 % 30 >= 13) + (seed * 7 % 30 >= 21), 3);
}

void playLeap() {
    tap("ready/start");
    steps(5.3f);
    touch::tap({360, 640});
    steps(4.2f);  // he lands, misses the next ledge, and has fallen
}

void leapTellsTheTruth() {
    EXPECT_EQ(shown("purse/tickets"), std::to_string(Leap::event.tickets()));
    EXPECT_EQ(shown("pack/count"), "x" + std::to_string(Leap::pack().size()));
    // The tower moves by 80 for each ledge, so ledge 14 puts it at 215 - 1120 = -905.
    EXPECT_EQ(stage::scene()->find("tower")->position().y, 215 - 80 * static_cast<float>(Leap::ledge()));
    for (int i = 0; i < Leap::kGifts; ++i)
        EXPECT_EQ(stage::scene()->find(numbered("shelf", i) + "/done")->visible(), i < Leap::gifts());
}

void leapGoesOn() {
    // Read before the tap, which may spend one.
    const int tickets = Leap::event.tickets();
    tap("ready/start");
    if (Leap::gifts() == Leap::kGifts)
        EXPECT_TRUE(isOpen("leap_again"));
    else
        EXPECT_EQ(Leap::event.tickets(), tickets - 1);
}

}  // namespace

// The cases walk across the window from too late to too early: 0.07 seconds still falls, 0.1 and
// 0.69 land with a wobble, 0.2 to 0.6 land cleanly, and 0.74 falls again. A run that never lands
// stays on ledge 11, where it began.
TEST(LeapRun, AWellTimedJumpLands) {
    constexpr struct {
        float before;
        bool lands, wobbles;
    } cases[] = {{0, false, false},   {0.07f, false, false}, {0.1f, true, true},  {0.2f, true, false},
                 {0.4f, true, false}, {0.6f, true, false},   {0.69f, true, true}, {0.74f, false, false}};
    for (const auto& [before, lands, wobbles] : cases) {
        SCOPED_TRACE(before);
        const Climb climbed = climb(before, 11);
        EXPECT_EQ(climbed.ledge, lands ? LeapRun::kTop : 11);
        EXPECT_EQ(climbed.wobbled, wobbles);
    }
}

// Whoever taps about never jumps in mid-air, and a run ends only by a fall or at the top.
TEST(LeapRun, TapsAnywhere) {
    chance::fix(5);
    int highest = 0;
    for (int runs = 0; runs < 300; ++runs) {
        LeapRun run(runs % 30);
        // The comparison leans on the order of the states: those of a run still going on must be
        // declared before Fallen, the others from there on.
        for (float lastHeight = 0; run.state() < LeapRun::Fallen; lastHeight = run.height()) {
            // Taken before the jump, because jump() itself changes what it is compared with.
            const bool stood = !run.jumping() && run.sinks() == 0;
            if (chance::rand() % 90 == 0) {
                EXPECT_EQ(run.jump(), stood && run.state() == LeapRun::Playing);
            }
            run.step();
            ASSERT_LT(run.height(), 210);
            ASSERT_GT(run.height(), -10);
            // One step may shift the height by a whole ledge of 80, but by no more.
            ASSERT_LT(std::abs(run.height() - lastHeight), 81);
        }
        highest = std::max(highest, run.ledge() - runs % 30);
    }
    // Some run must have climbed two ledges at least, or the checks above would have seen hardly
    // any landing.
    EXPECT_GT(highest, 1);
}

class LeapRules : public Player {};

// The game is killed after a landing and before end(), so ledge 6 can only come from what land()
// stored itself.
TEST_F(LeapRules, EachLandingCountsAtOnce) {
    stand(5, 0, 2);
    ASSERT_TRUE(Leap::start());
    Owed won;
    EXPECT_EQ(Leap::land(won).gift, 1);
    kill();
    start();
    EXPECT_EQ(Leap::ledge(), 6);
    EXPECT_EQ(Leap::pack().size(), 4U);

    // coins are the player's whatever becomes of the run
    int coins = 0;
    const int before = ItemCoinsWrite_only::count();
    while (Leap::ledge() < 29) coins += Leap::land(won).coins;
    EXPECT_GT(coins, 0);
    Leap::restart();
    // Emptying what is owed comes before the count, so that coins not yet shown are in the purse
    // too.
    won = {};
    EXPECT_EQ(ItemCoinsWrite_only::count(), before + coins);
}

TEST_F(LeapRules, WhatARunBrings) {
    constexpr struct {
        int ledge, gifts;
        bool lands;
        std::size_t goods;
    } cases[] = {{2, 0, false, 0}, {12, 1, true, 1}, {29, 3, true, 1}};
    for (const auto& [ledge, gifts, lands, goods] : cases) {
        SCOPED_TRACE(ledge);
        stand(ledge, gifts, 1);
        ASSERT_TRUE(Leap::start());
        EXPECT_FALSE(Leap::start());
        Owed won;
        const int coins = lands ? Leap::land(won).coins : 0;
        // The step from 29 to the top brings one more entry if it also won coins, so 2 are
        // expected there; the landing on 13 brings just 1.
        EXPECT_EQ(Leap::end(won).goods.size(), goods + (coins > 0 && ledge == 29));
    }
    // Nine tickets do not help, as there is no ledge left to climb to.
    stand(30, 4, 9);
    EXPECT_FALSE(Leap::start());
}

TEST_F(LeapRules, TheThirdPackBeginsANewClimbAndAPause) {
    stand(14, 2, 1);
    const int balls = FieldRoof::getPool(GameItem::RainbowBall);
    for (int i = 0; i < 3; ++i) {
        // The pack must still be on sale before each of the three purchases; its result is
        // dropped, yet the goods have to reach the pool.
        EXPECT_TRUE(Leap::forSale());
        static_cast<void>(Leap::packBought());
    }
    EXPECT_EQ(FieldRoof::getPool(GameItem::RainbowBall), balls + 2);
    EXPECT_TRUE(Leap::newClimbIsDue());
    kill();
    start();
    EXPECT_EQ(Leap::getDoorBreathe(), Leap::kPause);
    EXPECT_EQ(Leap::ledge(), 14) << "a run may be going on";
    Leap::restart();
    // One sum checks three values, as none of them goes below 0.
    EXPECT_EQ(Leap::ledge() + Leap::gifts() + Leap::marks(), 0);
    EXPECT_FALSE(Leap::forSale());
}

// Numbers far out of range, such as 99, -7 and 4711, must come back as usable ones: the ledge
// reads 30, the top, and the pack still has its goods.
TEST_F(LeapRules, ADamagedRecordIsNoIndex) {
    settings::setString("jolly_santa_config", "3*99*3*-7*0*4711*0*0");
    EXPECT_EQ(Leap::pack().size(), 3U);
    EXPECT_EQ(Leap::ledge(), 30);
    EXPECT_EQ(Leap::marks(), 3);
}

TEST_F(EventPlays, WinterLeap) {
    keepTheirWorth({.state = [] { return settings::getString("jolly_santa_config"); },
                    .prepare = prepareLeap,
                    .open = [](Node& scene) { show<LeapScreen>(scene, LeapScreen::kName); },
                    .play = playLeap,
                    .tellsTheTruth = leapTellsTheTruth,
                    .goesOn = leapGoesOn});
}
