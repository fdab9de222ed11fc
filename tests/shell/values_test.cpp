/*
 * Checks the game clock, the splitting and reading of stored text, and the records that keep
 * numbered slots as one "*"-joined string in the engine settings. Clock cases set the engine's
 * time themselves, and record cases start with the "game_config" entry removed, so no case relies
 * on an earlier one. Record cases compare the raw string as well as the values read back, which
 * pins the stored format too.
 */
#include "game/shell/values.h"

#include "engine/clock.h"
#include "engine/settings.h"
#include "game/shell/game_config.h"

#include <gmock/gmock.h>

#include <climits>

using testing::ElementsAre;

namespace {

int clockAt(int year, int month, int day, int hour = 0, int minute = 0, int second = 0) {
    engine::settings::remove("time_known");  // the game's time never goes back
    engine::clock::set({year, month, day, hour, minute, second});
    return getAllUneasy();
}

TEST(GameClock, GoesOnThroughNewYear) {
    EXPECT_EQ(clockAt(2026, 1, 2, 12), 822'312'000) << "what players have stored counts from here";
    // 2028 is a leap year, so the step into 2029 also checks a year of 366 days.
    for (int year : {2027, 2028, 2029}) EXPECT_EQ(clockAt(year, 1, 1) - clockAt(year - 1, 12, 31, 23, 59, 59), 1);
    // The difference from INT_MIN does not fit in an int; it has to stop at INT_MAX instead of
    // wrapping.
    EXPECT_EQ(secondsSince(INT_MIN), INT_MAX);
}

TEST(GameClock, DaysOfTheMonth) {
    const struct {
        int year, month, days;
    } cases[] = {{2025, 2, 28}, {2028, 2, 29}, {2025, 4, 30}, {2025, 7, 31}, {2025, 8, 31}};
    for (auto [year, month, days] : cases) {
        clockAt(year, month, 1);
        EXPECT_EQ(getIncrementDays(), days) << year << "/" << month;
    }
}

TEST(Lists, AreCutAtEachSeparator) {
    EXPECT_THAT(DislikeString("a**b", "*", false), ElementsAre("a", "", "b"));
    EXPECT_THAT(DislikeString("a**b", "*", true), ElementsAre("a", "b"));
    // Each character of the separator text cuts on its own: here a blank and a comma.
    EXPECT_THAT(DislikeString("a,b c", " ,", false), ElementsAre("a", "b", "c"));
    EXPECT_THAT(DislikeString("", "*", false), ElementsAre(""));
    EXPECT_THAT(DislikeString("", "*", true), ElementsAre());
    EXPECT_THAT(DislikeString("a*b", "", false), ElementsAre("a*b"));
}

TEST(Lists, NumbersAreReadToTheirEnd) {
    const std::pair<const char*, int> cases[] = {
        {" \t-12/3", -12},        {"+7x", 7}, {"", 0}, {"x1", 0}, {"- 1", 0}, {"99999999999", INT_MAX},
        {"-99999999999", INT_MIN}};
    for (auto [text, value] : cases) EXPECT_EQ(numberAtStart(text), value) << text;
}

class Records : public testing::Test {
protected:
    void SetUp() override { engine::settings::remove("game_config"); }

    static std::string stored() { return engine::settings::getString("game_config"); }
    static void store(const char* text) {
        engine::settings::setString("game_config", text);
        GameDoorPlan::readTelephone();
    }
};

TEST_F(Records, StoreOnlyWhatChanged) {
    GameDoorPlan::readTelephone();
    GameDoorPlan::set(EGameConfig::WinsInARow, 0);
    EXPECT_FALSE(engine::settings::has("game_config"));
    GameDoorPlan::set(EGameConfig::WinsInARow, 1);
    EXPECT_EQ(stored(), "1*0*0*0*0*0*0*0*0*0");
    GameDoorPlan::change(EGameConfig::FailCount, -5);
    EXPECT_EQ(stored(), "1*0*0*0*-5*0*0*0*0*0");
}

TEST_F(Records, SetARunOfSlotsOrNone) {
    StateRecord record("game_config", 6);
    record.set(1, {7, 8, 9});
    record.fill(2, 3, 4);
    record.fill(0, 0, 5);
    EXPECT_EQ(stored(), "0*7*4*4*4*0");
    // Slots 4 to 6 are asked for and 5 is the last, so the whole run is refused and slots 4 and 5
    // keep their values.
    record.fill(4, 3, 1);  // a slot too many
    record.set(-1, {1, 1});
    EXPECT_EQ(stored(), "0*7*4*4*4*0");
}

TEST_F(Records, ReadWhatOlderAndNewerGamesStored) {
    store("3*1");
    EXPECT_EQ(GameDoorPlan::get(EGameConfig::DifficultyAddPercent), 1);
    EXPECT_EQ(GameDoorPlan::get(EGameConfig::StreakOfferBoughtDay), 0);
    store("7");
    EXPECT_EQ(GameDoorPlan::get(EGameConfig::WinsInARow), 0);
    // The empty field and "x" read as 0, while the two fields beyond the ten known slots are
    // written back untouched.
    store("1*2**x*5*6*7*8*9*10*11*2147483647");
    GameDoorPlan::set(EGameConfig::WinsInARow, 2);
    EXPECT_EQ(stored(), "2*2*0*0*5*6*7*8*9*10*11*2147483647");
}

}  // namespace
