// The rules of the Wishing Wheel, the Treasure Train and the Twin Wheels.
#include "engine/chance.h"
#include "engine/settings.h"
#include "game/economy/coins.h"
#include "game/levels/current_level.h"
#include "game/shell/values.h"
#include "game/wheels/super_wheel.h"
#include "game/wheels/treasure_train.h"
#include "game/wheels/twin_wheels.h"
#include "game/wheels/wish_wheel.h"
#include "tests/player.h"

#include <set>

using namespace engine;

namespace {

using Super = LayerDogRoulette;
using Wishes = LayerWishIceberg;
using Train = NeitherSaleWomanExpress;
using Twin = MixupAdlTreasureWheel;

// Checks the rules of four wheels without their screens, for a player on level 40, by writing
// tickets, records and the time left and then calling the wheel. Chance is met by gathering what
// many seeds bring, or by counting a long series against its expected share. The texts with stars
// are records of the train: tickets, a number that decides on a free train, the place of the
// light, the number of loaded wagons, and their loads.
struct Fortune : Player {
    Fortune() { LevelXmlSyntax::SickLevel(40); }
};

// Draws once for each seed, so a segment is in the result if it came up at least once in 300. The
// parameter is a plain function pointer: lambdas given to it cannot capture, and read their case
// from a static variable.
std::set<int> segmentsDrawn(int (*draw)()) {
    std::set<int> drawn;
    for (int seed = 1; seed <= 300; ++seed) {
        chance::srand(static_cast<std::uint32_t>(seed));
        drawn.insert(draw());
    }
    return drawn;
}

}  // namespace

TEST_F(Fortune, TheSuperWheelOpensItselfOnlyWhileItCanBePlayed) {
    Super::kEvent.letRun(3600);
    Super::reset();
    const int now = getAllUneasy();
    const struct {
        // More than 300 seconds must have passed since it was last shown: 301 open it and 300 do
        // not. 30 tickets are enough and 29 are not.
        int shown, tickets, left;
        bool opens;
    } cases[] = {{now - 301, 30, 3600, true},
                 {now - 300, 30, 3600, false},
                 {now - 301, 29, 3600, false},
                 {now + 5000, 30, 3600, true},  // the clock was set back
                 {now - 301, 30, -10, false}};
    for (const auto& [shown, tickets, left, opens] : cases) {
        Super::kEvent.letRun(left);
        Super::event.letHave(tickets);
        Super::event.set(4, shown);
        EXPECT_EQ(Super::LitterShow(), opens) << shown - now << " " << tickets << " " << left;
    }
}

TEST_F(Fortune, GreatWishesComeWithTheSpins) {
    Wishes::kEvent.letRun(3600);
    static int spins;
    // Spins made before, and what can then come up: segment 0 is open after 3, segments 4 and 6
    // after 9, and segment 2 after 10.
    const std::pair<int, std::set<int>> cases[] = {
        {0, {1, 3, 5, 7}}, {3, {0, 1, 3, 5, 7}}, {9, {0, 1, 3, 4, 5, 6, 7}}, {10, {0, 1, 2, 3, 4, 5, 6, 7}}};
    for (const auto& [before, open] : cases) {
        spins = before;
        EXPECT_EQ(segmentsDrawn([] {
                      // Brings the tickets for one spin, so that no draw is refused for want of
                      // them.
                      Wishes::reset();
                      settings::setInt("ww_spin_times", spins);
                      return Wishes::spin()->segment;
                  }),
                  open)
            << before;
    }
}

TEST_F(Fortune, AWishMakesThePackGrow) {
    // The numbers fit 18000 coins and 2 boosters raised by the percentage, rounded down to
    // thousands and to whole boosters: 70 percent makes 30600, so 30000, and 3.4, so 3.
    const int cases[][3] = {{30, 23000, 2},  {50, 27000, 3},  {70, 30000, 3},  {90, 34000, 3},
                            {100, 36000, 4}, {120, 39000, 4}, {160, 46000, 5}, {200, 54000, 6}};
    for (const auto& [percent, coins, boosters] : cases) {
        const auto pack = Wishes::pack(percent);
        EXPECT_EQ(pack[0].count, coins) << percent;
        EXPECT_EQ(pack[4].count, boosters) << percent;
    }
}

TEST_F(Fortune, AWishMadeInTimeStaysForSale) {
    Wishes::kEvent.letRun(10);
    Wishes::reset();
    // Without a wish first; the other way round the wish would still be there.
    for (bool wishes : {false, true}) {
        if (wishes) Wishes::spin();
        Wishes::kEvent.letRun(10);
        EXPECT_TRUE(Wishes::forSale());
        Wishes::kEvent.letRun(-10);
        EXPECT_EQ(Wishes::forSale(), wishes);
    }
    Wishes::sold(Wishes::shown(Wishes::kProduct));
    EXPECT_FALSE(Wishes::forSale());
    Wishes::kEvent.letRun(10);
    Wishes::reset();
    EXPECT_EQ(Wishes::event.tickets(), Wishes::kPrice) << "it has brought nothing for another day";
}

TEST_F(Fortune, ASoldWishBeginsAnewOnlyWhenItIsStillTheBest) {
    Wishes::kEvent.letRun(3600);
    const struct {
        int tickets, best, ticketsAfter, bestAfter;
    } cases[] = {{4, 90, 10, 30}, {60, 90, 60, 30}, {60, 160, 60, 160}};
    for (const auto& [tickets, best, ticketsAfter, bestAfter] : cases) {
        Wishes::reset();
        // reset() gives 10 tickets, so for 4 this takes 6 away and for 60 it adds 50.
        Wishes::event.changeMany_to_one(tickets - 10);
        Wishes::changeMaxSeptember(90);
        // This sale is of the pack at 90 percent. If the best wish has risen to 160 before it is
        // paid, sold() must leave the better one standing.
        const Sale sale = Wishes::shown(Wishes::kProduct);
        Wishes::changeMaxSeptember(best);
        Wishes::sold(sale);
        EXPECT_EQ(Wishes::event.tickets(), ticketsAfter);
        EXPECT_EQ(Wishes::maxData_bound(), bestAfter);
    }
}

// Where the light stands, what the train carries, and where it can stop.
TEST_F(Fortune, NoTrainGoesWithoutCoins) {
    static std::string record;
    const std::set<int> any{0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11}, coins{2, 8};
    // Segments 2 and 8 bring coins. With three wagons loaded and neither of these among the loads,
    // the last spin has to stop on one of them.
    const std::pair<const char*, std::set<int>> cases[] = {
        {"10*1*0*3*0*1*3*0*1", coins}, {"10*1*11*3*0*1*3*0*1", coins},
        {"10*1*5*3*0*8*3*0*1", any},   {"10*1*5*3*0*1*3*2*1", coins},  // the 2 is of an older train
        {"10*1*5*2*0*1*0*0*1", any},   {"10*1*5*0*0*0*0*0*1", any}};
    for (const auto& [stored, open] : cases) {
        record = stored;
        EXPECT_EQ(segmentsDrawn([] {
                      settings::setString("treasure_express_config", record);
                      const TrainSpin spin = *Train::spin();
                      // 25 to 44 are 20 different lengths, more than the 12 segments, so any of
                      // them can be reached: from 11, 27 steps end on 38 % 12 = 2.
                      EXPECT_GE(spin.steps, 25);
                      EXPECT_LE(spin.steps, 44);
                      EXPECT_EQ((spin.from + spin.steps) % 12, spin.segment);
                      EXPECT_EQ(Train::WhenItem(spin.wagon), spin.segment);
                      return spin.segment;
                  }),
                  open)
            << stored;
    }
    // The third spin brings them every other time, and else by luck.
    int withCoins = 0;
    for (int i = 0; i < 1000; ++i) {
        // Written anew each time, because a spin loads the third wagon and the next one would have
        // other odds.
        settings::setString("treasure_express_config", "10*1*5*2*0*1*0*0*1");
        withCoins += Train::jackpot(Train::spin()->segment);
    }
    // Half the spins are made to bring coins, and the others do so in 2 of 12 cases: 1/2 + 1/12 =
    // 7/12, or 583 of 1000.
    EXPECT_NEAR(withCoins, 583, 60);
}

TEST_F(Fortune, TheFirstNewTrainIsFree) {
    // With 1 in the second field a full train is replaced for nothing, even after the event has
    // ended. Otherwise the event must run, and 2000 coins are refused while 2001 leave 1. With 3
    // wagons loaded no new train comes, free or not.
    const struct {
        const char* stored;
        int coins;
        bool runs, comes;
        int left;
    } cases[] = {{"0*1*8*4*1*2*3*4*1", 0, false, true, 0},
                 {"0*0*8*4*1*2*3*4*1", 2000, true, false, 2000},
                 {"0*0*8*4*1*2*3*4*1", 5000, false, false, 5000},
                 {"0*-1*8*4*1*2*3*4*1", 2001, true, true, 1},
                 {"0*1*8*3*1*2*3*4*1", 5000, true, false, 5000}};
    for (const auto& [stored, coins, runs, comes, left] : cases) {
        Train::kEvent.letRun(runs ? 60 : -1);
        settings::setString("treasure_express_config", stored);
        ItemCoinsWrite_only::changeModeling(coins - ItemCoinsWrite_only::count());
        EXPECT_EQ(Train::newSeries(), comes) << stored;
        EXPECT_EQ(ItemCoinsWrite_only::count(), left) << stored;
        EXPECT_EQ(Train::goodsRelax() == 0, comes) << stored;
    }
}

TEST_F(Fortune, ASoldTrainLeavesOnceAndNoOther) {
    settings::setString("treasure_express_config", "40*1*8*4*1*2*4*7*1");
    const Sale sale = Train::shown(33);
    EXPECT_EQ(sale.goods.size(), 4u);
    // The free train takes the place of the one that was shown, so the old sale must not send the
    // new one off.
    Train::newSeries();
    EXPECT_FALSE(Train::leaves(sale));
    settings::setString("treasure_express_config", "40*0*8*4*1*2*4*7*1");  // the same load on the next train
    EXPECT_FALSE(Train::leaves(sale));
    settings::setString("treasure_express_config", "40*1*8*4*1*2*4*7*1");
    EXPECT_TRUE(Train::leaves(sale));
    EXPECT_FALSE(Train::leaves(sale));
}

TEST_F(Fortune, TheTwinWheelsFreezeThreeSegmentsThenPayAHundred) {
    for (int seed = 1; seed <= 50; ++seed) {
        chance::srand(static_cast<std::uint32_t>(seed));
        Twin::reset();
        for (int i = 0; i < 4; ++i) Twin::setMany_to_one({});  // all at once: the order of the spins counts
        for (int spin = 1; spin <= 4; ++spin) {
            const TwinSpin won = *Twin::spin();
            EXPECT_EQ(won.freezes, spin < 4);
            EXPECT_EQ(won.boosters == 100, spin == 4);
            // Gives 2, 3, 4 and 4 again, since the fourth spin pays out and freezes nothing.
            EXPECT_EQ(Twin::getEliteFlood(), std::min(spin, 3) + 1);
        }
        EXPECT_FALSE(Twin::spin());
    }
}

TEST_F(Fortune, TwinSpinsOutliveTheDayAndADamagedRecord) {
    Twin::setMany_to_one({});
    Twin::setMany_to_one({});
    Twin::spin();
    Twin::reset();
    // Two were bought and one was used; the other outlives the reset, while the freezing starts
    // again.
    EXPECT_EQ(Twin::playable(), 1);
    EXPECT_EQ(settings::getInt("treasure_wheel_bought_times"), 1);
    EXPECT_EQ(Twin::getEliteFlood(), 1);
    settings::setString("treasure_wheel_elite", "1*1*1*1*1*1*1*1");
    EXPECT_EQ(Twin::spin()->boosters, 100);
}
