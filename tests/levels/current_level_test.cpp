/*
 * Checks the rules that hang on the number of the current level: its limits, the price of going
 * on, the look and the file it is read from. Most cases store a number first and then ask, as the
 * answers come from the stored level.
 */
#include "game/levels/current_level.h"

#include "engine/settings.h"
#include "game/levels/level_files.h"

#include <gtest/gtest.h>

namespace {

TEST(CurrentLevel, StaysWithinTheLevelsThatExist) {
    engine::settings::remove("levelId");
    EXPECT_EQ(LevelXmlSyntax::level(), 1);
    // Limits apply when the level is read, not when it is stored: 4000 reads as 3519 but stays
    // 4000 in the settings.
    const std::pair<int, int> cases[] = {{0, 1}, {-5, 1}, {4000, 3519}, {3519, 3519}};
    for (auto [stored, level] : cases) {
        LevelXmlSyntax::SickLevel(stored);
        EXPECT_EQ(LevelXmlSyntax::level(), level);
        EXPECT_EQ(engine::settings::getInt("levelId"), stored);
    }
}

TEST(CurrentLevel, PricesOfContinuing) {
    const struct {
        int level, index, price;
    } cases[] = {{13, 0, 1000},  {13, 2, 2000},   {14, 0, 2000},    {14, 1, 3000},
                 {624, 0, 7000}, {625, 7, 16000}, {625, -1, 16000}, {3519, 1, 12000}};
    for (auto [level, index, price] : cases) {
        // The price depends on the level and on the index; at level 625, index -1 costs the same
        // 16000 as index 7.
        LevelXmlSyntax::SickLevel(level);
        EXPECT_EQ(LevelXmlSyntax::getArriveCost(index), price) << level;
    }
    EXPECT_EQ(LevelXmlSyntax::getUndoDesk(0), 3000);
}

// The tens decide: 19 / 10 is 1, odd, so the other dress; 20 / 10 is 2, even.
TEST(CurrentLevel, TheOtherDressOfEveryOtherTen) {
    const std::pair<int, bool> cases[] = {{9, false}, {10, true}, {19, true}, {20, false}, {30, true}, {3519, true}};
    for (auto [level, other] : cases) {
        LevelXmlSyntax::SickLevel(level);
        EXPECT_EQ(LevelXmlSyntax::isBusinessMode(), other) << level;
    }
}

// At level 15 the unknown variants 7 and -1 fall back to the file of variant 0, and level 21
// ignores its variant. The later rows hold both sides of each change of folder.
TEST(LevelFiles, WhereALevelLies) {
    const struct {
        int level, variant;
        const char* file;
    } cases[] = {{10, 1, "overload/default10"},
                 {15, 0, "realize/away15"},
                 {15, 1, "fax/schedule15"},
                 {15, 2, "pane/reef_15.data"},
                 {15, 3, "national/programming15"},
                 {15, 4, "overload/default15"},
                 {20, 5, "primitive/procedural20"},
                 {15, 7, "realize/away15"},
                 {15, -1, "realize/away15"},
                 {21, 1, "realize/away21"},
                 {100, -1, "realize/away100"},
                 {101, -1, "primitive/procedural101"},
                 {500, -1, "primitive/procedural500"},
                 {501, -1, "realize/away501"},
                 {1000, -1, "realize/away1000"},
                 {1001, -1, "primitive/procedural1001"},
                 {3519, -1, "primitive/procedural3519"}};
    for (auto [level, variant, file] : cases) EXPECT_EQ(levelFile(levelSource(level, variant), level), file);
}

TEST(LevelFiles, ScramblingIsItsOwnInverse) {
    // The pattern repeats after 28 letters, and 57 is two rounds and one letter more.
    std::string text(57, 'a');
    auto scrambled = scrambledLevel(text);
    EXPECT_NE(scrambled, text);
    EXPECT_EQ(scrambled[28], scrambled[0]);
    EXPECT_EQ(scrambledLevel(scrambled), text);
}

}  // namespace
