// What the start of the game stores and tells, for new and old players.
#include "game/application.h"

#include "engine/clock.h"
#include "engine/files.h"
#include "engine/settings.h"
#include "engine/stage.h"
#include "game/shell/node_helpers.h"
#include "game/shell/phone_shell.h"
#include "game/shell/values.h"
#include "host/desktop/silent_shell.h"

#include <gmock/gmock.h>

#include <climits>
#include <map>

namespace {

using Numbers = std::map<std::string, int>;
using testing::ElementsAreArray;

// Plays the phone: it answers code 1 with the screen, code 3 with the language and other codes
// with -1. Events whose names begin with game_ are kept in the order they come, name and
// parameters joined by a space; others are dropped, so they cannot upset the exact comparison in
// the test.
struct Shell : host::SilentShell {
    int screen = -1, language = -1;
    std::vector<std::string> told;

    int value(int code) override { return code == 1 ? screen : code == 3 ? language : -1; }
    void event(const std::string& name, const std::string& parameters) override {
        if (name.starts_with("game_")) told.push_back(name + " " + parameters);
    }
};

// Day is in seconds. Absent is the default when a key is read back, so an expected Absent means
// that nothing is stored under that key.
constexpr int Day = 86400, Absent = INT_MIN;

}  // namespace

TEST(Start, StoresAndTells) {
    engine::files::setRoot(CONTENT_FOLDER);
    engine::clock::set({2026, 1, 2, 12});
    // Taken after the clock is set, because the cases count their start_time from it.
    const int now = getAllUneasy();
    const Numbers played{{"hasRun", 1}, {"versions", 100}, {"start_times", 7}, {"start_time", now}};
    // insert leaves a key alone that is already there, so the changes win over the values in
    // played.
    auto but = [&](Numbers changes) {
        changes.insert(played.begin(), played.end());
        return changes;
    };
    const std::string start = "game_start start_times@007#enter_days@";
    // The days told are whole ones: 366 * Day - 1 seconds ago gives 365, and a start_time Day - 1
    // seconds ahead still gives 0. From 366 days on, or a full day ahead, no game_start is told,
    // but the game starts all the same. start_times is told before it is raised: 7 is told as 007
    // and stored as 8. Old coins are multiplied by 100 once, 1234 to 123400, and 100x_coins marks
    // that as done; 30'000'000 would overflow, so it stops at INT_MAX.
    const struct {
        const char* about;
        int screen, language;
        Numbers before;
        std::vector<std::string> told;
        // Compared key by key after the launch; a key that is not named here is not checked.
        Numbers after;
    } cases[] = {
        {"a silent phone",
         -1,
         -1,
         {},
         {"game_install lang@-1#screen-1",
          "game_start start_times@000#enter_days@000#enter_mons@00#max_level@0001#lang@-1#ver@100"},
         {{"chopstick_index", Absent}, {"start_times", 1}, {"versions", 100}, {"100x_coins", Absent}}},
        {"a language that we do not speak",
         0,
         30,
         {},
         {"game_install lang@30#screen0",
          "game_start start_times@000#enter_days@000#enter_mons@00#max_level@0001#lang@30#ver@100"},
         {{"chopstick_index", Absent}}},
        {"a returning player keeps the language",
         0,
         5,
         but({{"chopstick_index", 3}, {"levelId", 12}}),
         {start + "000#enter_mons@00#max_level@0012#lang@5#ver@100"},
         {{"chopstick_index", 3}, {"start_times", 8}}},
        {"a clock set back by less than a day",
         0,
         0,
         but({{"start_time", now + Day - 1}}),
         {start + "000#enter_mons@00#max_level@0001#lang@0#ver@100"},
         {}},
        {"a clock set back by a day", 0, 0, but({{"start_time", now + Day}}), {}, {}},
        {"the last day of the first year",
         0,
         0,
         but({{"start_time", now - 366 * Day + 1}}),
         {start + "365#enter_mons@12#max_level@0001#lang@0#ver@100"},
         {}},
        {"the second year", 0, 0, but({{"start_time", now - 366 * Day}}), {}, {}},
        {"old coins",
         0,
         0,
         {{"hasRun", 1}, {"start_time", now}, {"goldCount", 1234}},
         {"game_start start_times@000#enter_days@000#enter_mons@00#max_level@0001#lang@0#ver@1"},
         {{"goldCount", 123400}, {"100x_coins", 1}, {"versions", Absent}}},
        {"old coins again",
         0,
         0,
         {{"hasRun", 1}, {"start_time", INT_MIN}, {"100x_coins", 1}, {"goldCount", 1234}},
         {},
         {{"goldCount", 1234}}},
        {"more old coins than can be counted",
         0,
         0,
         {{"hasRun", 1}, {"start_time", INT_MAX}, {"goldCount", 30'000'000}, {"start_times", INT_MAX}},
         {},
         {{"goldCount", INT_MAX}, {"start_times", INT_MAX}}},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(one.about);
        // Settings stay from one case to the next, so each key that a case may set or check has to
        // go first.
        for (const char* key : {"hasRun", "versions", "start_times", "start_time", "chopstick_index", "levelId",
                                "goldCount", "100x_coins"})
            engine::settings::remove(key);
        for (const auto& [key, value] : one.before) engine::settings::setInt(key, value);
        Shell shell;
        shell.screen = one.screen;
        shell.language = one.language;
        setPhoneShell(&shell);
        Application::launch();
        // Compares number and order too: an empty list demands that no game_ event was told.
        EXPECT_THAT(shell.told, ElementsAreArray(one.told));
        for (const auto& [key, value] : one.after) EXPECT_EQ(engine::settings::getInt(key, Absent), value) << key;
        EXPECT_TRUE(engine::stage::scene());
        // The shell lives only for this round, so the game must let go of the pointer before it is
        // gone.
        setPhoneShell(nullptr);
    }
    engine::stage::clear();
}

TEST(Start, TallPhonesHaveATallScreen) {
    engine::files::setRoot(CONTENT_FOLDER);
    // The tall screen comes first, so the launches after it also show that the height goes back
    // from 1440 to 1280.
    for (int screen : {1, 0, 2}) {
        Shell shell;
        shell.screen = screen;
        setPhoneShell(&shell);
        Application::launch();
        EXPECT_EQ(engine::stage::designSize().height, screen == 1 ? 1440 : 1280) << screen;
        EXPECT_EQ(is_18Bake(), screen == 1) << screen;
        setPhoneShell(nullptr);
    }
    engine::stage::clear();
}
