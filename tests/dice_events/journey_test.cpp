// The rules of the Lantern Journey.
#include "engine/chance.h"
#include "game/dice_events/journey_rules.h"
#include "game/economy/coins.h"
#include "game/levels/current_level.h"
#include "game/shell/values.h"
#include "tests/player.h"

using namespace engine;

namespace {

// Slots of the stored record. Bricks and HourEnd are the first of a row with one slot for each
// site, so they are used as Bricks + site and HourEnd + site. The bricks have to fit between 7 and
// 14, since RoadCoins takes 15.
enum Slot { Tickets, Dice, Point = 4, ExtraCoinsEnd, GoldenDiceEnd, Bricks, RoadCoins = 15, TaskEnd, HourEnd = 21 };

class Journey : public Player, public JourneyRules {
protected:
    void SetUp() override {
        Player::SetUp();
        LevelXmlSyntax::SickLevel(31);
        kEvent.letRun(86400);
    }
    // The die shows this face.
    static JourneyRoll rolled(int face) {
        // The record is put back before each seed, so a roll with the wrong face costs no die and
        // moves nobody. At least one die must be there and the palace unfinished, because the
        // result of roll() is used unchecked.
        const std::string before = settings::getString("asiajourney_config");
        for (std::uint32_t seed = 1;; ++seed) {
            settings::setString("asiajourney_config", before);
            chance::fix(seed);
            if (JourneyRoll now = *roll(); now.roll.sum() == face) return now;
        }
    }
};

// Site 0 stands at point 20. From 10 a roll of 20 walks 10 steps and stops there, and the rest is
// lost, not turned into bricks. At the site the roll builds instead: 50 + 20 is cut to 60. Once
// all 60 are laid, a roll of 4 walks on to 24. Finishing a house pays at once, finishing the
// palace does not: its prize waits for finish().
TEST_F(Journey, ARollWalksOrBuildsAndPays) {
    enum Boost { None, ExtraCoins, GoldenDie };
    const struct {
        int point, bricks, face;  // bricks of the site at which she stands
        Boost boost;
        int ends, bricksThen;
        std::size_t steps;
        bool pays;
    } cases[] = {
        {0, 0, 5, None, 5, 0, 5, false},          {0, 0, 5, ExtraCoins, 5, 0, 5, true},  // a plain stone
        {2, 0, 5, None, 7, 0, 5, true},                                                  // coins always
        {10, 0, 20, None, 20, 0, 10, false},                                             // the gate stops her
        {20, 59, 1, None, 20, 60, 0, true},       {20, 50, 20, None, 20, 60, 0, true},   // and is built
        {20, 0, 40, GoldenDie, 20, 40, 0, false}, {20, 60, 4, None, 24, 0, 4, false},    // then she walks on
        {374, 0, 20, None, 375, 0, 1, false},     {375, 99, 6, None, 375, 100, 0, false},
    };
    for (const auto& [point, bricks, face, boost, ends, bricksThen, steps, pays] : cases) {
        SCOPED_TRACE(testing::Message() << point << " + " << face);
        record.reset();
        // Two dice, so that exactly one is left after the roll.
        record.set(Dice, 2);
        record.set(Point, point);
        if (siteAt(point) >= 0) record.set(Bricks + siteAt(point), bricks);
        if (boost == ExtraCoins) setExtraWill();
        if (boost == GoldenDie) setStaticDice30m();
        const JourneyRoll now = rolled(face);
        EXPECT_EQ(dice(), 1);
        EXPECT_EQ(userWinner(), ends);
        // Where no site stands at the end, the expected number is compared with itself and passes.
        EXPECT_EQ(siteAt(ends) < 0 ? bricksThen : ShortProgress(siteAt(ends)), bricksThen);
        EXPECT_EQ(now.roll.way.size(), steps);
        EXPECT_EQ(now.coins > 0, pays);
        EXPECT_EQ(static_cast<bool>(now.owed), pays);
    }
    // The last case left the palace with 100 bricks and one die unused, so only the waiting prize
    // can hold the roll back.
    EXPECT_FALSE(roll()) << "all is won: first the prize";
}

TEST_F(Journey, TheRoadHasItsStones) {
    int chests = 0, bonuses = 0, balloons = 0;
    for (int point = 0; point < kPoints; ++point) {
        // The number of balloon steps is asked without a point, so she has to stand there first.
        record.set(Point, point);
        bonuses += stoneAt(point) == Bonus;
        if (stoneAt(point) != Chest) continue;
        ++chests;
        balloons += CleanLightBalloonMaxSteps() >= 10;
    }
    EXPECT_EQ(chests, 41);
    EXPECT_EQ(bonuses, 47);
    EXPECT_EQ(balloons, 12);
}

TEST_F(Journey, AHouseWithinItsHourBringsMore) {
    // The roll of 4 from 113 stops at site 2, on 114, and starts its hour. Moving the end of that
    // hour back by `late` seconds does the same as waiting: at 3599 the three gifts still come, at
    // 3600 they don't. The coins for the house are paid either way.
    const struct { int late, gifts; } cases[] = {{1, 3}, {3599, 3}, {3600, 0}};
    for (const auto& [late, gifts] : cases) {
        record.reset();
        record.set(Dice, 2);
        record.set(Point, 113);
        rolled(4);
        record.set(Bricks + 2, 59);
        record.set(HourEnd + 2, record.get(HourEnd + 2) - late);
        const JourneyRoll done = rolled(3);
        EXPECT_TRUE(done.done);
        EXPECT_EQ(done.coins, 10000);
        EXPECT_EQ(std::ssize(done.inTime), gifts) << late;
    }
}

TEST_F(Journey, BoostsAddUpAndNeverStopForBeingMany) {
    // Each boost adds 1800 seconds up to a limit of 35999. The 20th would make 36000 and is cut by
    // one second; those after it change nothing but are accepted.
    for (int i = 1; i <= 25; ++i) {
        setStaticDice30m();
        EXPECT_EQ(getLeftDrawingSuperIdl(), std::min(i * 1800, 35999));
    }
}

// The road ends in five minutes. What it cuts off goes on where the next board opens, and so does what comes between.
TEST_F(Journey, ABoostThatIsCutOffGoesOnOnTheNextRoad) {
    // Without anything kept, 1800 seconds begin and 300 of them run before the road ends, so 1500
    // go on. Each boost taken in between adds 1800, which makes 3300. Two half hours kept by an
    // older game are 3600, or 5400 with one more.
    const struct {
        int kept, between, goesOn;  // kept: what an older game left, in half hours
    } cases[] = {{0, 0, 1500}, {0, 1, 3300}, {2, 0, 3600}, {2, 1, 5400}};
    for (const auto& [kept, between, goesOn] : cases) {
        SCOPED_TRACE(testing::Message() << kept << " " << between);
        record.reset();
        kEvent.letRun(300);
        // A negative value isn't a moment but a number of half hours that still wait to begin.
        kept > 0 ? record.set(GoldenDiceEnd, -kept) : setStaticDice30m();
        EXPECT_EQ(getLeftDrawingSuperIdl(), kept > 0 ? 0 : 1800);
        clock::advance(3000);
        for (int i = 0; i < between; ++i) setStaticDice30m();
        EXPECT_EQ(getLeftDrawingSuperIdl(), 0);
        kEvent.letRun(86400);
        reset();
        // These 600 seconds cost nothing: the kept time begins to run with ticketsToDice(), not
        // with the new road. The second call must not add it again.
        clock::advance(600);
        for (int twice = 0; twice < 2; ++twice) ticketsToDice();
        EXPECT_EQ(getLeftDrawingSuperIdl(), goesOn);
    }
}

TEST_F(Journey, ANewRoadTakesNothingThatWasEarned) {
    // A list fills consecutive slots from the given one: 5 tickets and 9 dice, then the 7000 coins
    // of the road and the four slots after them.
    const auto stand = [] {
        record.reset();
        record.set(Tickets, {5, 9});
        record.set(Bricks + kPalace, 100);
        record.set(RoadCoins, {7000, getAllUneasy() + 50, 1, 10, 12});
    };
    stand();
    const int before = ItemCoinsWrite_only::count();
    finish().pay();
    // 7000 collected on the road and 100000 for the palace.
    EXPECT_EQ(ItemCoinsWrite_only::count(), before + 107000);
    EXPECT_EQ(dice(), 9);
    EXPECT_EQ(ticket(), 5);
    EXPECT_TRUE(task().done());
    EXPECT_EQ(finalPrize(), 100000);
    EXPECT_FALSE(won());

    stand();
    // Here reset() pays the same 107000, which makes 214000 since `before`. Unlike finish() it
    // also drops the tickets and the task; the dice stay, and only a player with none is given 2.
    reset();  // the period is over before the prize was taken
    EXPECT_EQ(ItemCoinsWrite_only::count(), before + 214000);
    EXPECT_EQ(dice(), 9);
    EXPECT_EQ(ticket(), 0);
    EXPECT_FALSE(task().done());
    record.set(Dice, 0);
    reset();
    EXPECT_EQ(dice(), 2);
}

TEST_F(Journey, ATaskPaysOnceAndTheFirstThreeBringABooster) {
    reset();
    for (std::size_t claimed = 0; claimed < 5; ++claimed) {
        EXPECT_FALSE(claimTask());
        // More than the task asks for, so that it is done whatever its goal is.
        record.set(TaskEnd + 3, 20000);
        const OwedGoods claim = claimTask();
        ASSERT_TRUE(claim);
        EXPECT_EQ(claim.goods.size(), claimed < 3 ? 2u : 1u);
    }
    // The 2 dice from reset() and 3 for each of the five tasks.
    EXPECT_EQ(dice(), 17);
    EXPECT_FALSE(renewTask());
    // A task whose time is over can't be claimed undone, yet it still pays if it gets done before
    // it is renewed. Renewing is refused while time is left.
    record.set(TaskEnd, getAllUneasy());
    EXPECT_FALSE(claimTask());
    record.set(TaskEnd + 3, 20000);
    EXPECT_TRUE(claimTask()) << "it ran out while its page was open";
    record.set(TaskEnd, getAllUneasy());
    EXPECT_TRUE(renewTask());
    EXPECT_EQ(task().left, 100800);
}

TEST_F(Journey, OpensByItselfOnlyWhileItRuns) {
    record.set(Tickets, {12, 0});
    EXPECT_TRUE(LitterShow());
    setProfiler();
    EXPECT_FALSE(LitterShow());
    // One showing holds back the next for a while, and 1201 seconds are long enough. After that 11
    // tickets are too few, and 12 don't help once the event has ended.
    record.set(31, getAllUneasy() - 1201);
    EXPECT_TRUE(LitterShow());
    record.set(Tickets, 11);
    EXPECT_FALSE(LitterShow());
    record.set(Tickets, 12);
    kEvent.letRun(0);
    EXPECT_FALSE(LitterShow());
}

}  // namespace
