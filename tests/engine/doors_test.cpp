// Time and chance, the two doors that a played script holds shut.
#include "engine/chance.h"
#include "engine/clock.h"
#include "engine/stage.h"

#include <gtest/gtest.h>

#include <array>
#include <map>

using namespace engine;

namespace {

TEST(Clock, MovesWithTheStepsOnceItIsSet) {
    // 2028 is a leap year and days count from 0, so 31 December is day 365. At 60 steps a second,
    // 1799 steps end just short of midnight and the 1800th crosses it.
    clock::set({.year = 2028, .month = 12, .day = 31, .hour = 23, .minute = 59, .second = 30});
    const auto start = clock::milliseconds();
    const auto processor = clock::processorClock();
    EXPECT_EQ(clock::local().dayOfYear, 365);
    for (int i = 0; i < 60 * 30 - 1; ++i) stage::step();
    EXPECT_EQ(clock::local().second, 59);
    stage::step();
    EXPECT_EQ(clock::local().year, 2029);
    EXPECT_EQ(clock::local().dayOfYear, 0);
    EXPECT_EQ(clock::milliseconds() - start, 30'000);
    EXPECT_NEAR(clock::processorClock() - processor, 30'000'000, 1);
}

// Recorded games hang on these very numbers.
TEST(Chance, IsTheSameEverywhere) {
    chance::srand(7);
    const int first = chance::rand();
    EXPECT_EQ(first, 837153010);
    chance::fix(7);
    EXPECT_EQ(chance::rand(), first);
    // Even the device numbers repeat after fix() with the same seed, yet two in a row differ.
    const auto device = chance::device();
    chance::fix(7);
    EXPECT_EQ(chance::device(), device);
    EXPECT_NE(chance::device(), device);
}

TEST(Chance, ShufflesIntoEachOrderAsOften) {
    chance::fix(1);
    std::map<std::array<int, 3>, int> seen;
    // Three cards have 6 orders, so 6000 shuffles should give each about 1000 times. The seed is
    // fixed first, so the counts do not vary from run to run.
    for (int i = 0; i < 6000; ++i) {
        std::array cards{1, 2, 3};
        chance::shuffle(cards);
        ++seen[cards];
    }
    EXPECT_EQ(seen.size(), 6u);
    for (const auto& [order, times] : seen) EXPECT_NEAR(times, 1000, 150) << order[0] << order[1] << order[2];
}

}  // namespace
