// What the game takes the time to be, when the phone is wrong.
#include "game/shell/even_time.h"

#include "engine/settings.h"
#include "game/shell/values.h"

#include <gmock/gmock.h>

#include <vector>

using engine::clock::LocalTime;

namespace {

// The phone shows it, and the game stores something. Empty: the game believes it.
struct Look {
    LocalTime phone, game{};
};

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
     {{{2026, 6, 10}}, {{2027, 6, 10}}, {{2026, 6, 10, 1}}, {{2021, 1, 1}, {2026, 6, 10, 1}}, {{2026, 6, 11}}}},
    {"ahead by a week, and by another", {{{2026, 6, 10}}, {{2026, 6, 17}}, {{2026, 6, 24, 1}}, {{2026, 6, 11}}}},
    {"a date too late to be true",
     {{{2026, 6, 10}}, {{2080, 1, 1}, {2026, 6, 10}}, {{2080, 1, 1, 1}, {2026, 6, 10, 1}}, {{2026, 6, 10, 5}}}},
};

int gameClock(const LocalTime& date) { return static_cast<int>(engine::clock::secondsOf(date) - 945'043'200); }

}  // namespace

TEST(EvenTime, IsNeverLivedTwice) {
    for (const auto& [what, looks] : kCourses) {
        for (const char* key : {"time_known", "time_behind", "time_leapt_from", "time_leapt_to"})
            engine::settings::remove(key);
        for (std::size_t i = 0; i < looks.size(); ++i) {
            SCOPED_TRACE(testing::Message() << what << ", look " << i);
            engine::clock::set(looks[i].phone);
            const LocalTime& game = looks[i].game.year == 2000 ? looks[i].phone : looks[i].game;
            EXPECT_EQ(getAllUneasy(), gameClock(game));
            EXPECT_EQ(FlashMday(), game.day);
            engine::settings::setInt("livesNum", static_cast<int>(i) + 1);
            engine::settings::commit();
        }
    }
}
