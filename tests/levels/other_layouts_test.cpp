/*
 * Reads levels in five file layouts from a temporary folder and compares what each reader leaves
 * in the static fields of LevelXmlSyntax. A test puts its text where the reader looks, calls the
 * reader with the level number, and then checks the shared fields. Two of the tests also look at
 * the tag-line text that a reader writes back, and one reads that text in again. Because the
 * fields are shared by the whole program, the fixture empties the content before a test and
 * deletes the folder after it.
 */
#include "engine/chance.h"
#include "engine/files.h"
#include "game/levels/bubble_codes.h"
#include "game/levels/current_level.h"
#include "game/levels/level_files.h"

#include <gmock/gmock.h>
#include <unistd.h>

#include <filesystem>

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

class OtherLayouts : public testing::Test {
protected:
    // Both folders are the same one, so that a file put there by a test is found by the reader and
    // a level written by a reader is found by the test. The pinned chance keeps results that draw
    // on it equal from run to run.
    void SetUp() override {
        engine::files::setDataFolder(folder);
        engine::files::setRoot(folder);
        engine::chance::fix(1);
        LevelXmlSyntax::content = {};
    }
    void TearDown() override { std::filesystem::remove_all(folder); }

    // Scrambles the text before writing it, as the readers of .data files take it. PropertyList
    // does without this helper, since its xml lies on the disk as plain text.
    static void store(int level, const std::string& text) {
        engine::files::write("levels/level" + std::to_string(level) + ".data", scrambledLevel(text));
    }
    // A file that was not written gives an empty text, so the comparison fails with a readable
    // difference instead of an exception.
    static std::string written(const std::string& name) { return engine::files::read(name).value_or(""); }

    // The process id keeps test processes that run at the same time from deleting each other's
    // files in TearDown.
    const std::filesystem::path folder = testing::TempDir() + "layouts" + std::to_string(getpid());
};

TEST_F(OtherLayouts, RowsOfCells) {
    store(
        5,
        R"({"3":2,"1":{"1":{"0":"1,,8_4_3|0_0,,,,,,,,2001","1":"1,1,1,1,1,1,1,1,1,1","4":",5|1_2_3,,,,,,,,,"},"2":30,"3":"1,3,4"}})");
    ASSERT_TRUE(LevelXmlSyntax::ToiletBubbleLevelPrimaryJson(5));
    EXPECT_EQ(LevelXmlSyntax::mode, LevelMode::CloudPath);
    // The highest row key is 4, so there are 4 + 1 rows although keys 2 and 3 are missing.
    EXPECT_EQ(LevelXmlSyntax::cy, 5);
    EXPECT_THAT(LevelXmlSyntax::orderColors, ElementsAre(1, 3));
    EXPECT_THAT(LevelXmlSyntax::randomColors, ElementsAre(1, 4, 5));
    EXPECT_THAT(LevelXmlSyntax::boosterFills, ElementsAre(20, 0, 0, 0));
    // Rows are turned over on writing: row 0 of the text becomes 4 and row 4 becomes 0. Row 1 has
    // ten cells where the others have eleven, and none of its bubbles come out.
    EXPECT_EQ(written("levelsKingdomUn/level5"),
              "M 1\nS 12/5\nL 0/30\nST 100/500/0\nSL 0\nRC 1/4/5\nW 0\nOC 1/3\n"
              "B 0/4/1/-1/-1/-1/-1\nB 2/4/0/-1/3/87/-1\nB 10/4/6/-1/-1/-1/-1\nB 1/0/69/-1/-1/218/-1\n");
}

TEST_F(OtherLayouts, ListOfBubblesInJson) {
    store(
        11,
        R"({"bubbles":[{"x":1,"y":4,"tId":9,"dV":2,"nBST":3,"rBId":69,"o":"x"}],"stars":[1,2,3],"rB":25,"bSC":1,"rSC":0})");
    ASSERT_TRUE(LevelXmlSyntax::ActionBubbleLevelJson(11));
    EXPECT_EQ(LevelXmlSyntax::cy, 5);
    // The value of rBId wins over the 9 in tId.
    EXPECT_EQ(LevelXmlSyntax::bubbleDatas.at(0).typeID, 69);
    EXPECT_EQ(LevelXmlSyntax::bubbleDatas[0].overlayText, "x");
    EXPECT_THAT(LevelXmlSyntax::randomColors, ElementsAre(4));
    EXPECT_THAT(LevelXmlSyntax::boosterFills, ElementsAre(20, 0, 7, 0));
}

TEST_F(OtherLayouts, ListOfBubblesInXml) {
    store(8, R"(<Level remainingBubble="20" star3="300" redStartChance="0" blueStartChance="0.5" horzFill="1"
        randomRedChance="0.1,0,0.2,0.05" randomIsGlobal="0,1" forcedFirstBubble="9">
        <Bubble grid_x="1" grid_y="3" typeID="2"/><Bubble grid_x="2" grid_y="1" randomBubbleId="4" overlays="x"/></Level>)");
    ASSERT_TRUE(LevelXmlSyntax::ProgrammerBubbleLevelSerializeXml(8));
    EXPECT_EQ(LevelXmlSyntax::startLine, 1);
    EXPECT_EQ(LevelXmlSyntax::bubbleDatas.at(0).grid_y, 2);
    EXPECT_EQ(LevelXmlSyntax::bubbleDatas[0].overlays, -1);
    // A missing overlays is -1, but one that is no number is 0, so the two can be told apart.
    EXPECT_EQ(LevelXmlSyntax::bubbleDatas.at(1).overlays, 0);
    EXPECT_THAT(LevelXmlSyntax::randomIds, ElementsAre(4));
    // The file gives the third score alone; the others are its thirds.
    EXPECT_THAT(LevelXmlSyntax::starScores, ElementsAre(100, 200, 300));
    EXPECT_THAT(LevelXmlSyntax::randomColors, ElementsAre(4));
    EXPECT_THAT(LevelXmlSyntax::mirrowenRandomColors[0], ElementsAre(1));
    EXPECT_THAT(LevelXmlSyntax::mirrowenRandomColors[2], ElementsAre(1));
    // A chance of 0.1 is enough to enter the list, 0.05 is not.
    EXPECT_THAT(LevelXmlSyntax::mirrowenRandomColors[3], IsEmpty());
    EXPECT_THAT(LevelXmlSyntax::orderColors, ElementsAre(4));
    EXPECT_THAT(LevelXmlSyntax::boosterFills, ElementsAre(20, 10, 7, 0));

    // The written level is the same one, a column narrower on each side.
    const auto read = LevelXmlSyntax::content;
    ASSERT_TRUE(LevelXmlSyntax::BerlinPandaTypeData(8, written("level8")));
    EXPECT_EQ(LevelXmlSyntax::startLine, 1);
    EXPECT_EQ(LevelXmlSyntax::bubbleDatas.at(0).grid_x, 0);
    EXPECT_EQ(LevelXmlSyntax::bubbleDatas[0].grid_y, 2);
}

TEST_F(OtherLayouts, Cards) {
    store(3, R"({"bottomNum":7,"bottomCardRewardCoins":[],"cancelCost":[100,200],"wildCost":[900],"desk":[
        {"id":1,"special":{"num":-1},"t":2,"x":3,"fl":0,"st":-2,"w":4,"o":[5,6]},{"id":2}]})");
    ASSERT_TRUE(LevelXmlSyntax::readLevelHook(3));
    ASSERT_EQ(LevelXmlSyntax::cards.size(), 2u);
    const auto& card = LevelXmlSyntax::cards[0];
    // The num of -1 becomes 100, because -1 already stands for a card without special, as the
    // second card shows. The negative st is raised to 0.
    EXPECT_THAT((std::vector{card.special, card.t, card.fl, card.st, card.w}), ElementsAre(100, 2, 0, 0, 4));
    EXPECT_THAT(card.o, ElementsAre(5, 6));
    EXPECT_EQ(LevelXmlSyntax::cards[1].special, -1);
    EXPECT_EQ(LevelXmlSyntax::bottomCardRewardCoins, 10);
    EXPECT_EQ(LevelXmlSyntax::wildCost, 900);
    EXPECT_EQ(LevelXmlSyntax::getUndoDesk(0), 100);
    // An index below zero gives the last cost of the list.
    EXPECT_EQ(LevelXmlSyntax::getUndoDesk(-1), 200);
}

TEST_F(OtherLayouts, PropertyList) {
    engine::files::write("levelData/level_4.xml", R"(<plist><dict><key>remainCount</key><string>33</string>
        <key>star</key><string>100, 200,300 400</string><key>bombFill</key><string>20,0,7</string></dict></plist>)");
    ASSERT_TRUE(LevelXmlSyntax::readLevelCanon(4));
    EXPECT_EQ(LevelXmlSyntax::bottomBubbleCounts, 33);
    // Blanks before a number are skipped, and the third value ends at its inner blank, so 400 is
    // lost.
    EXPECT_THAT(LevelXmlSyntax::starScores, ElementsAre(100, 200, 300));
    EXPECT_THAT(LevelXmlSyntax::boosterFills, ElementsAre(20, 0, 7));
}

TEST_F(OtherLayouts, NothingChangesWithoutAFile) {
    LevelXmlSyntax::cx = 7;
    // The list deduces one element type, so a reader can join it only with the same signature as
    // the others.
    for (auto read : {LevelXmlSyntax::ToiletBubbleLevelPrimaryJson, LevelXmlSyntax::ActionBubbleLevelJson,
                      LevelXmlSyntax::ProgrammerBubbleLevelSerializeXml, LevelXmlSyntax::readLevelHook,
                      LevelXmlSyntax::readLevelCanon})
        EXPECT_FALSE(read(99));
    EXPECT_EQ(LevelXmlSyntax::cx, 7);
}

}  // namespace
