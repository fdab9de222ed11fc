/*
 * Takes levels through the writer and back through the reader, and checks the text a level turns
 * into for settings, for level files and for describeLevel. Parser and writers meet in the static
 * state of LevelXmlSyntax: BerlinPandaTypeData fills it, and the writing functions take from it
 * what they print. A test therefore sets or clears that state before it looks at a result. Where
 * real files are involved, data folder and root both point at the temp directory, so that reading
 * finds what was written.
 */
#include "game/levels/level_writer.h"

#include "engine/files.h"
#include "game/levels/current_level.h"
#include "game/levels/level_files.h"
#include "game/levels/show_level.h"

#include <gmock/gmock.h>

#include <filesystem>

using testing::HasSubstr;
using testing::Not;

namespace {

TEST(LevelWriter, TheReaderReadsTheSameLevelAgain) {
    const std::string settings =
        "L 0/30\nST 0/0/300\nRC 1/4\nOC 4/2\nR3 2/5\nRG 0/1\nW 1\nB 2/1/1/51/0/-1/4\nB 0/3/27/0/0/87/-1\n";
    for (const char* rows : {"", "SL 0", "SL 1", "SL 3", "S 12/5", "S 12/5\nSL 1", "S 9/4\nM 5", "S 12/3\nSL 1"}) {
        SCOPED_TRACE(rows);
        LevelXmlSyntax::BerlinPandaTypeData(9, settings + rows);
        const auto first = LevelXmlSyntax::content;
        // Two empty levels would compare equal below, so a parse that yields no bubbles has to
        // stop here.
        ASSERT_FALSE(first.bubbleDatas.empty());
        // Without this, values left from the first parse could hide something the text lacks.
        LevelXmlSyntax::content = {};
        LevelXmlSyntax::BerlinPandaTypeData(9, tagLineText(first));
        const auto& again = LevelXmlSyntax::content;
        auto all = [](const LevelContent& l) {
            return std::tie(l.mode, l.cx, l.cy, l.startLine, l.bottomBubbleCounts, l.starScores, l.boosterFills,
                            l.randomColors, l.mirrowenRandomColors, l.mirrowenRandomIsGlobal, l.orderColors,
                            l.tmpColors, l.bubbleDatas);
        };
        EXPECT_TRUE(all(first) == all(again)) << tagLineText(first) << "\n" << tagLineText(again);
    }
}

TEST(LevelWriter, SettingsNameOnlyTheColoursThereAre) {
    LevelXmlSyntax::content = {};
    LevelXmlSyntax::cy = 9;
    LevelXmlSyntax::starScores = {1, 2, 3};
    EXPECT_EQ(LevelXmlSyntax::FestivalLevelSettingString(),
              "M 2\nS 12/9\nL 0/0\nST 1/2/3\nW 0\nRG 0/0/0/0/0/0/0/0/0/0/0/0/0\n");
    LevelXmlSyntax::randomColors = {1, 4};
    LevelXmlSyntax::mirrowenRandomColors[3] = {2, 5};
    auto text = LevelXmlSyntax::FestivalLevelSettingString();
    EXPECT_THAT(text, HasSubstr("RC 1/4\nW 0\nR3 2/5\nRG"));
}

TEST(LevelWriter, TheNarrowerBoardLosesItsOuterColumns) {
    engine::files::setDataFolder(testing::TempDir());
    LevelXmlSyntax::BerlinPandaTypeData(
        9, "S 12/5\nB 10/4/1/0/0/0/0\nB 10/3/2/0/0/0/0\nB 0/4/3/0/0/0/0\nB 11/4/3/0/0/0/0\nB 4/0/3/0/0/0/0");
    // Columns move one to the left: 10 becomes 9 and 4 becomes 3, while 0 and 11 fall off. The
    // bubble at 10/3 goes too, so row 3 ends one column before row 4.
    LevelXmlSyntax::writeWildcardDataSecretaryFile10(9);
    engine::files::setRoot(testing::TempDir());
    auto text = engine::files::read("level9").value_or("");
    EXPECT_THAT(text, HasSubstr("S 10/5\n"));
    EXPECT_THAT(text, HasSubstr("\nB 9/4/1/0/0/0/0\nB 3/0/3/0/0/0/0\n"));
    EXPECT_THAT(text, Not(HasSubstr("/3/2/")));
}

TEST(ShowLevel, DrawsWhatTheGameReads) {
    std::filesystem::create_directories(testing::TempDir() + "overload");
    engine::files::setDataFolder(testing::TempDir());
    engine::files::setRoot(testing::TempDir());
    engine::files::write("overload/default3",
                         scrambledLevel(R"({"q":30,"gm":2,"gl":0,"c":2,"sl":[1,2,900],"pq":[2],"g":[
        {"p":[0,0],"b":[{"id":0,"p":{"c":1}},{"id":19}]},{"p":[1,0],"b":[{"id":0}]},{"p":[0,1],"b":[{"id":25}]}]})"));
    // Set beforehand to see that describing another level leaves the current mode as it was.
    LevelXmlSyntax::mode = LevelMode::CollectEggs;
    EXPECT_EQ(describeLevel(3), R"(level 3: overload/default3 (JSON)
goal: collect the gems
shots: 30, the first ones blue
colours: red blue
stars: 300 600 900
size: 11 x 12

  Ro  ?
   12










12 arrow
)");
    EXPECT_EQ(LevelXmlSyntax::mode, LevelMode::CollectEggs);
    EXPECT_EQ(describeLevel(4), "");
}

}  // namespace
