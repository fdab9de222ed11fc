// What the game takes the time to be, when the phone is wrong.
#include "game/shell/even_time.h"

#include "engine/chance.h"
#include "engine/settings.h"
#include "game/shell/values.h"

#include <gmock/gmock.h>

#include <limits>
#include <vector>

using engine::clock::LocalTime;

namespace {

// The phone shows it, and the game stores something. Empty: the game believes it.
struct Look {
    // A game time that is left out keeps the year 2000 of an empty LocalTime, and the test knows
    // it by that. No course can therefore expect the year 2000 itself.
    LocalTime phone, game{};
};

// Each course is lived from its first look to its last, and a look depends on those before it. In
// "nine hours west" the phone falls from 20:00 to 11:00 while the game stays at 20:00. Two hours
// on the phone are two in the game, 22:00. The next seven, 13:00 to 20:00, are only four in the
// game, so the gap shrinks from nine hours to six. Once the phone has passed the game, it is
// believed again.
const struct {
    const char* what;
    std::vector<Look> looks;
} kCourses[] = {
    {"an empty battery",
     {{{2026, 6, 10, 12}},
      {{1970, 1, 1}, {2026, 6, 10, 12}},
      {{1970, 1, 1, 2}, {2026, 6, 10, 14}},
      {{2026, 6, 10, 15}},
      {{2021, 1, 1}, {2026, 6, 10, 15}},
      {{2026, 7, 1}}}},
    {"a new phone without a date", {{{1970, 1, 1}, {2025, 1, 1}}, {{2026, 6, 10}}, {{2021, 1, 1}, {2026, 6, 10}}}},
    {"nine hours west: the phone catches up while the game rests",
     {{{2026, 6, 10, 20}},
      {{2026, 6, 10, 11}, {2026, 6, 10, 20}},
      {{2026, 6, 10, 13}, {2026, 6, 10, 22}},
      {{2026, 6, 10, 20}, {2026, 6, 11, 2}},
      {{2026, 6, 11, 7}}}},
    {"after a month without a game", {{{2026, 5, 10}}, {{2026, 6, 10, 12}}, {{2026, 6, 9, 12}, {2026, 6, 10, 12}}}},
    {"a year ahead, and back",
     {{{2026, 6, 10}},
      {{2027, 6, 10}},
      {{2026, 6, 10, 1}, {2027, 6, 10}},
      {{2026, 6, 12, 1}, {2027, 6, 12}},
      {{2021, 1, 1}, {2027, 6, 12}},
      {{2026, 6, 13}, {2027, 6, 12}},
      {{2026, 6, 14}, {2027, 6, 13}}}},
    {"a day ahead, and back",
     {{{2026, 6, 10, 20}}, {{2026, 6, 11, 20}}, {{2026, 6, 10, 21}, {2026, 6, 11, 20}}, {{2026, 6, 11, 21}}}},
    {"he plays at weekends, and the phone starts once with a date of some weeks ago",
     {{{2026, 5, 30}}, {{2026, 6, 6}}, {{2026, 6, 13}}, {{2026, 5, 25}, {2026, 6, 13}}, {{2026, 6, 13, 1}}}},
    {"the very first start has a date a month ahead",
     {{{2026, 7, 10}}, {{2026, 6, 10}, {2026, 7, 10}}, {{2026, 6, 13}, {2026, 7, 13}}, {{2026, 7, 14}}}},
    {"nine hours west, and a night on the plane",
     {{{2026, 6, 10, 20}},
      {{2026, 6, 10, 11}, {2026, 6, 10, 20}},
      {{2026, 6, 10, 20, 5}, {2026, 6, 11, 0}},
      {{2026, 6, 11, 7}}}},
    {"a date too late to be true",
     {{{2026, 6, 10}}, {{2080, 1, 1}, {2026, 6, 10}}, {{2080, 1, 1, 1}, {2026, 6, 10, 1}}, {{2026, 6, 10, 5}}}},
};

void forget() {
    // Both keys outlive a course, and the next one would otherwise begin with the time at which
    // the last one ended.
    for (const char* key : {"time_known", "time_behind"}) engine::settings::remove(key);
}

// The game counts its seconds from a later start than secondsOf does, so the distance is taken off
// before the two are compared.
int gameClock(const LocalTime& date) { return static_cast<int>(engine::clock::secondsOf(date) - 945'043'200); }

}  // namespace

TEST(EvenTime, IsNeverLivedTwice) {
    for (const auto& [what, looks] : kCourses) {
        forget();
        for (std::size_t i = 0; i < looks.size(); ++i) {
            SCOPED_TRACE(testing::Message() << what << ", look " << i);
            engine::clock::set(looks[i].phone);
            const LocalTime& game = looks[i].game.year == 2000 ? looks[i].phone : looks[i].game;
            EXPECT_EQ(getAllUneasy(), gameClock(game));
            EXPECT_EQ(FlashMday(), game.day);
            // The number differs from look to look, so that commit has a change to store. It comes
            // after the expectations: the next look then starts from what this one left.
            engine::settings::setInt("livesNum", static_cast<int>(i) + 1);
            engine::settings::commit();
        }
    }
}

TEST(EvenTime, NeverGoesBack) {
    constexpr int kHour = 3600, kDay = 24 * kHour;
    // A fixed seed gives the same leaps in each run, so a failing look can be found again by its
    // number.
    engine::chance::fix(7);
    // With 0 the key stays absent, as at a first start. With the largest int there is no room
    // above, and a sum that ran over would turn negative and fail against last.
    for (int before : {0, std::numeric_limits<int>::max()}) {
        forget();
        if (before) engine::settings::setInt("time_known", before);
        long phone = engine::clock::secondsOf({2026, 6, 10});
        for (int look = 0, last = 0; look < 2000; ++look) {
            // From a minute to ten years. The longest is 315'360'000 seconds, which still fits
            // into an int.
            const int longest[] = {60, 5 * kHour, 3 * kDay, 40 * kDay, 10 * 365 * kDay};
            const int leap = longest[engine::chance::rand() % 5];
            // The difference of two numbers below leap lies between 1 - leap and leap - 1, so the
            // phone goes back about as often as forward. It stops at 0, the start of the count.
            phone = std::max(0L, phone + engine::chance::rand() % leap - engine::chance::rand() % leap);
            engine::clock::set(engine::clock::dateOf(phone));
            const int now = getAllUneasy();
            // An assertion and not an expectation: the looks build on one another, and after the
            // first step back the rest would tell nothing new.
            ASSERT_GE(now, last) << "look " << look;
            last = now;
            engine::settings::setInt("livesNum", look);
            engine::settings::commit();
        }
    }
}
