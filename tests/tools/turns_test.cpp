/*
 * Checks that adding one figure to 80 changes few of 3000 levels, and that a figure still rests
 * long enough between two turns.
 */
#include "tools/level_turns.h"

#include <gtest/gtest.h>

#include <numeric>

namespace {

using levels::Turns;

TEST(Turns, SomebodyNewTakesAFewLevelsFromEach) {
    std::vector<int> numbers(3000);
    std::iota(numbers.begin(), numbers.end(), 51);
    std::vector<std::string> names;
    for (int i = 0; i < 80; ++i) names.push_back("figure " + std::to_string(i));
    constexpr int rest = 27;
    const Turns before(numbers, names, rest);
    names.push_back("somebody new");
    const Turns after(numbers, names, rest);

    int changed = 0, newOnes = 0;
    // Far enough below 51 that a first appearance passes the check for rest.
    std::vector<int> last(names.size(), -1000);
    for (int number : numbers) {
        const int who = after.at(number);
        changed += who != before.at(number);
        newOnes += who == 80;
        int& seen = last[static_cast<std::size_t>(who)];
        EXPECT_GT(number - seen, rest) << names[static_cast<std::size_t>(who)] << " is back too soon, on " << number;
        seen = number;
    }
    // An even share would be 3000 / 81, about 37.
    EXPECT_GT(newOnes, 20);
    EXPECT_LT(changed, 3000 / 10);
}

}  // namespace
