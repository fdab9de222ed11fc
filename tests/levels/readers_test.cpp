/*
 * Feeds short level texts straight to readLevelText, without files, and checks the level that
 * results. Most tests are tables of cases: readAll puts back the same earlier level, reads one
 * text over it and hands the shared content to the check of that case. Starting from a level that
 * is already filled shows which fields a reader resets and which it leaves alone when the text is
 * silent about them. The cell codes of xml and the damaged texts have loops of their own, the
 * latter also checking the return value and the log.
 */
#include "engine/chance.h"
#include "engine/log.h"
#include "game/levels/bubble_codes.h"
#include "game/levels/current_level.h"
#include "game/levels/level_draft.h"

#include <gmock/gmock.h>

#include <functional>
#include <numeric>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// What one text says when it is read after another level.
struct Case {
    // Serves twice: as the trace in a failure message and as the name that the reader is given.
    const char* about;
    LevelSource source;
    int number;
    std::string text;
    // Runs right after the reading. An ASSERT inside leaves just this function, so the cases after
    // it still run.
    std::function<void(const LevelContent&)> check;
};

// Holds the earlier level that the cases are read over. Its values are unlike the defaults, so a
// field that was kept cannot be mistaken for one that was reset.
class Readers : public testing::Test {
protected:
    void SetUp() override {
        // The assignment returns the content itself, so the lines below write into the shared
        // level and not into a copy.
        auto& before = LevelXmlSyntax::content = {};
        before.mode = LevelMode::ClearBossMirrors;
        before.bottomBubbleCounts = 21;
        before.starScores = {7, 8, 9};
        before.difficulty = 4;
        before.startLine = 6;
        before.randomColors = {8};
        before.mirrowenRandomColors[3] = {1, 2, 3};
        before.mirrowenRandomIsGlobal[3] = true;
        engine::chance::fix(1);
    }

    static void readAll(const std::vector<Case>& cases) {
        // A real copy, taken before the first case. Without putting it back, the colours or rows
        // of one case would leak into the next.
        const auto before = LevelXmlSyntax::content;
        for (const auto& one : cases) {
            SCOPED_TRACE(one.about);
            LevelXmlSyntax::content = before;
            // Lets a check ask whether its own text caused a complaint.
            engine::log::forgetComplaints();
            // The result is not looked at here, because some cases are about what remains after a
            // poor text; DamagedLevelsAreReported compares the results.
            readLevelText(one.source, one.number, one.text, one.about);
            one.check(LevelXmlSyntax::content);
        }
    }
};

// Keeps the order in which the items were added, which the comparisons rely on.
std::vector<int> kinds(const BubbleConfigData& bubble) {
    std::vector<int> all;
    for (const auto& item : bubble.items) all.push_back(item.kind);
    return all;
}

// column, row, kind, colour, second colour, parameter
std::vector<int> fields(const BubbleConfigData& b) {
    return {b.column, b.row, b.kind, b.colour, b.secondColour, b.parameter};
}

// Keeps the order of the list and any repeated row, so a copy laid twice over the same row would
// show up.
std::vector<int> rows(const LevelContent& level) {
    std::vector<int> all;
    for (const auto& bubble : level.bubbleCoinfigDatas) all.push_back(bubble.row);
    return all;
}

// One letter or two before a blank choose the setting, and slashes part its values. A line with
// too few values is dropped whole, and the earlier value stays.
TEST_F(Readers, TagLines) {
    const auto Tag = LevelSource::TagLineFirst;
    // Column 2, row 3: without a size line this gives a board of 3 + 1 = 4 rows.
    const std::string bubble = "B 2/3/1/0/0/-1/0\n";
    readAll({
        {"nothing in it", Tag, 8, "",
         [](auto& l) {
             EXPECT_EQ(l.cx, 12);
             // Zero rows count as an even number, which is why the start line is 1 even here.
             EXPECT_EQ(l.cy, 0);
             EXPECT_EQ(l.startLine, 1);
             EXPECT_EQ(l.difficulty, 0);
             EXPECT_THAT(l.boosterFills, ElementsAre(20, 0, 7, 0));
             EXPECT_THAT(l.mirrowenRandomColors[3], IsEmpty());
             EXPECT_FALSE(l.mirrowenRandomIsGlobal[3]);
             // The mode and the shots have no default of their own: with no line for them, the
             // values from SetUp stay.
             EXPECT_EQ(l.mode, LevelMode::ClearBossMirrors);
             EXPECT_EQ(l.bottomBubbleCounts, 21);
         }},
        {"an even board starts one row lower", Tag, 1, bubble,
         [](auto& l) {
             EXPECT_EQ(l.cy, 4);
             EXPECT_EQ(l.startLine, 1);
             EXPECT_EQ(l.bubbleDatas.at(0).grid_y, 2);
         }},
        {"unless the file says otherwise", Tag, 1, bubble + "SL 0",
         [](auto& l) {
             // The SL line comes after the bubble and still counts for it, so rows can be shifted
             // only once the whole text is read.
             EXPECT_EQ(l.startLine, 0);
             EXPECT_EQ(l.bubbleDatas.at(0).grid_y, 3);
         }},
        {"an odd board does not", Tag, 1, "S 12/5\n" + bubble,
         [](auto& l) {
             // The size line says five rows, an odd number, and so row 3 stays where it is.
             EXPECT_EQ(l.startLine, 0);
             EXPECT_EQ(l.bubbleDatas.at(0).grid_y, 3);
         }},
        {"unless the file says so", Tag, 1, "S 12/5\nSL 1\n" + bubble,
         [](auto& l) {
             EXPECT_EQ(l.startLine, 1);
             EXPECT_EQ(l.bubbleDatas.at(0).grid_y, 2);
         }},
        {"too few and too many values", Tag, 1,
         "B 1/2/3/4/5/6\nB 1/2/3/4/5/6/7/8\nL 30\nST 300\nRG 1/0/1/0/0/0/0/0/0/0/0/0/0/1/1",
         [](auto& l) {
             // A bubble needs seven values: the line with six is dropped, and the eighth value of
             // the other line is ignored.
             ASSERT_EQ(l.bubbleDatas.size(), 1u);
             const auto& b = l.bubbleDatas[0];
             EXPECT_THAT((std::vector{b.typeID, b.normalBubbleSubType, b.dataValue, b.overlays, b.randomBubbleId}),
                         ElementsAre(3, 4, 5, 6, 7));
             EXPECT_EQ(l.bottomBubbleCounts, 21);
             EXPECT_THAT(l.starScores, ElementsAre(7, 8, 9));
             // The line has fifteen values for thirteen places; the two ones at its end must not
             // be written past the list.
             EXPECT_THAT(l.mirrowenRandomIsGlobal, ElementsAre(true, false, true, false, false, false, false, false,
                                                               false, false, false, false, false));
         }},
        {"settings and colours", Tag, 1,
         "M 5\nL 0/30\nST 0/0/300\nW 1\nW 2\nRC 1//3\nOC 4/2\nR7 2/5\nR12 1\nR13 9\nR07 9\nX 1\n",
         [](auto& l) {
             EXPECT_EQ(l.mode, LevelMode::CollectEggs);
             EXPECT_EQ(l.bottomBubbleCounts, 30);
             // Zeros for the first two scores are replaced by thirds of the last: 300 / 3 = 100
             // and twice that.
             EXPECT_THAT(l.starScores, ElementsAre(100, 200, 300));
             EXPECT_THAT(l.boosterFills, ElementsAre(0, 10, 0, 0));
             // The empty value between the slashes counts as 0 and keeps its place in the list.
             EXPECT_THAT(l.randomColors, ElementsAre(1, 0, 3));
             EXPECT_THAT(l.orderColors, ElementsAre(4, 2));
             EXPECT_THAT(l.tmpColors, ElementsAre(4, 2));
             // R07 is not another spelling of R7, or the 9 would have replaced these colours.
             EXPECT_THAT(l.mirrowenRandomColors[7], ElementsAre(2, 5));
             EXPECT_THAT(l.mirrowenRandomColors[12], ElementsAre(1));
         }},
        {"a tag alone, and two blanks", Tag, 1, "M\nB  1/2/3/4/5/6/7",
         [](auto& l) {
             // A tag without a value changes nothing. The second blank becomes part of the first
             // value, which spoils the bubble line; in the next case it turns the mode into 0
             // instead.
             EXPECT_EQ(l.mode, LevelMode::ClearBossMirrors);
             EXPECT_THAT(l.bubbleDatas, IsEmpty());
         }},
        {"two blanks before the mode", Tag, 1, "M  5", [](auto& l) { EXPECT_EQ(l.mode, 0); }},
        {"bubbles outside the board", Tag, 1,
         "S 9/9\nB 9/1/1/0/0/0/0\nB -1/1/1/0/0/0/0\nB 1/2147483647/1/0/0/0/0\nB 8/8/1/0/0/0/0",
         [](auto& l) {
             // Columns and rows run from 0 to 8 on this board, so 8/8 is its last cell and 9 is
             // already outside. The row 2147483647 is the largest int, to which no reader may add
             // 1.
             ASSERT_EQ(l.bubbleDatas.size(), 1u);
             EXPECT_EQ(l.bubbleDatas[0].grid_x, 8);
         }},
    });
}

// The three sources share the line format but differ in how they fill short rows, which letters
// they know as colours and where the star scores come from. A RANDOMCOLOR list counts with its
// values above zero; if none is left, the colours are gathered from the board in the order they
// appear, where 7 and 16 bring none.
TEST_F(Readers, KeywordLinesInThreeDialects) {
    const auto First = LevelSource::KeywordFirst, Second = LevelSource::KeywordSecond,
               Third = LevelSource::KeywordThird;
    // Six numbers are the shortest line that counts as a row, and the stars give just the third
    // score.
    const std::string six = "1 2 3 4 5 7\n", stars = "STARS 0/0/900\n";
    readAll({
        {"five words are a setting, six are a row", First, 10, "MODE 2 x y z\nMODE 5 x y z 0\n12/7 12 12/ 1 1 1\n",
         [](auto& l) {
             // The second MODE line has six words and is therefore taken as a row of the board, so
             // the mode stays 2 and there are two rows.
             EXPECT_EQ(l.mode, LevelMode::CollectGems);
             ASSERT_EQ(l.bubbles.size(), 2u);
             EXPECT_THAT(l.bubbles[1], ElementsAre(12, 12, 12, 1, 1, 1));
             // The number after the slash goes into a second table of the same shape; nothing
             // after the slash means 0.
             EXPECT_THAT(l.bubbleExtras[1], ElementsAre(7, 0, 0, 0, 0, 0));
             EXPECT_THAT(l.boosterFills, ElementsAre(20, 0, 0, 0));
             EXPECT_EQ(l.bottomBubbleCounts, 21);
             EXPECT_EQ(l.difficulty, 0);
             EXPECT_EQ(l.startLine, 0);
             EXPECT_THAT(l.mirrowenRandomColors[3], IsEmpty());
         }},
        {"first source: rows and stars as they are", First, 11, six + stars + "OrderColor bgxrcop\n",
         [](auto& l) {
             // Here the width follows the first row, so its six cells are not filled up.
             EXPECT_THAT(l.bubbles, ElementsAre(ElementsAre(1, 2, 3, 4, 5, 7)));
             EXPECT_THAT(l.starScores, ElementsAre(300, 600, 900));
             // The letters b, g and r are known to this source; x, c, o and p are skipped without
             // leaving a gap.
             EXPECT_THAT(l.orderColors, ElementsAre(4, 3, 1));
             EXPECT_THAT(l.boosterFills, ElementsAre(20, 0, 7, 0));
         }},
        {"second source: filled with empty cells", Second, 4, six + stars + "OrderColor bgxrcop\n",
         [](auto& l) {
             EXPECT_THAT(l.bubbles, ElementsAre(ElementsAre(1, 2, 3, 4, 5, 7, 0, 0, 0, 0, 0)));
             // These are thirds of 100, rounded down; the 900 in the text has no effect for this
             // source.
             EXPECT_THAT(l.starScores, ElementsAre(33, 66, 100));
             EXPECT_THAT(l.orderColors, ElementsAre(4, 3, 1));
             EXPECT_THAT(l.boosterFills, ElementsAre(0, 0, 0, 0));
         }},
        {"third source: filled with splashes, more colours", Third, 4,
         six + six + "1 1 1 1 1 1 1 1 1 1 1 9\n" + stars + "OrderColor cop\n",
         [](auto& l) {
             // Row 0 is filled with 16 up to eleven cells. Row 1 gets one splash fewer and ends in
             // 0, and a row that already has twelve cells is left as it is.
             EXPECT_THAT(l.bubbles, ElementsAre(ElementsAre(1, 2, 3, 4, 5, 7, 16, 16, 16, 16, 16),
                                                ElementsAre(1, 2, 3, 4, 5, 7, 16, 16, 16, 16, 0),
                                                ElementsAre(1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 9)));
             EXPECT_THAT(l.starScores, ElementsAre(33, 66, 100));
             EXPECT_THAT(l.orderColors, ElementsAre(8, 7, 5));
         }},
        {"colours from the file", First, 1, "RANDOMCOLOR 0/3/-1/2\n" + six,
         [](auto& l) { EXPECT_THAT(l.randomColors, ElementsAre(3, 2)); }},
        {"colours from the board", First, 1, "RANDOMCOLOR 0\n7 3 7 120 16 5\n",
         [](auto& l) { EXPECT_THAT(l.randomColors, ElementsAre(3, 4, 1, 5)); }},
        {"no colours at all", First, 1, "7 7 16 16 7 7\n", [](auto& l) { EXPECT_THAT(l.randomColors, IsEmpty()); }},
        {"a board smaller than its size", Third, 1, "SIZE 12/3\n" + six,
         [](auto& l) {
             EXPECT_FALSE(engine::log::complaints().empty());
             // The one row in the text is followed by two more, so that rows and columns agree
             // with SIZE and the board can be indexed by it.
             ASSERT_EQ(l.bubbles.size(), 3u);
             for (int i = 0; i < 3; ++i) {
                 EXPECT_EQ(l.bubbles[i].size(), 12u);
                 EXPECT_EQ(l.bubbleExtras[i].size(), 12u);
             }
         }},
        {"rows shorter than the first", First, 1, "1 1 1 1 1 1 1\n" + six,
         [](auto& l) { EXPECT_THAT(l.bubbles.at(1), ElementsAre(1, 2, 3, 4, 5, 7, 0)); }},
    });
}

// A JSON level with the given cells, and keys that replace the usual ones by coming first.
std::string json(const std::string& cells, const std::string& keys = "") {
    // The extra keys must end in a comma, since they stand directly before the usual ones. A
    // repeated key is read at its first place.
    return "{" + keys + R"("q":30,"gm":0,"gl":0,"c":0,"sl":[10,20,900],"g":[)" + cells + "]}";
}

// Several components are passed as one text with commas between them; they all lie in the same
// cell.
std::string cell(int column, int row, const std::string& components) {
    return R"({"p":[)" + std::to_string(column) + "," + std::to_string(row) + R"(],"b":[)" + components + "]}";
}

// Counts the last row in: column(12) has thirteen cells, one below the other.
std::string column(int lastRow) {
    std::string cells;
    for (int row = 0; row <= lastRow; ++row) cells += (row ? "," : "") + cell(0, row, R"({"id":0,"p":{"c":1}})");
    return cells;
}

// Cells are placed by their own coordinates, not by their order. Copies of the board are laid one
// period apart, and the goal decides what is added to the bubbles.
TEST_F(Readers, Json) {
    const auto Json = LevelSource::Json;
    // The colour numbers of the file are not those of the board: 3 is read as 2 and 2 as 4, while
    // 1 and 5 stay the same.
    const std::string red = R"({"id":0,"p":{"c":1}})", yellow = R"({"id":0,"p":{"c":3}})",
                      purple = R"({"id":0,"p":{"c":5}})";
    readAll({
        {"a small board has twelve rows", Json, 4, json(cell(2, 4, red)),
         [](auto& l) {
             EXPECT_EQ(l.cx, 11);
             // The lowest cell is in row 4, which would make five rows; twelve is the least.
             EXPECT_EQ(l.cy, 12);
             EXPECT_EQ(l.mode, LevelMode::ClearBubbles);
             EXPECT_EQ(l.bottomBubbleCounts, 30);
             EXPECT_THAT(fields(l.bubbleCoinfigDatas.at(0)), ElementsAre(2, 4, 1, 1, 0, 0));
             // The 10 and 20 of the text are passed over, and the first two scores are thirds of
             // 900.
             EXPECT_THAT(l.starScores, ElementsAre(300, 600, 900));
             EXPECT_THAT(l.boosterFills, ElementsAre(0, 0, 0, 0));
             EXPECT_EQ(l.difficulty, 0);
             EXPECT_EQ(l.startLine, 0);
         }},
        {"an unknown goal means gems", Json, 11, json(cell(0, 0, red), R"("gm":5,"gmp":{"ct":1},)"),
         [](auto& l) {
             EXPECT_EQ(l.mode, LevelMode::CollectGems);
             // One gem and one bubble leave no choice, so this holds whatever the chance draws.
             EXPECT_TRUE(l.bubbleCoinfigDatas.at(0).has(BubbleItems::Gem));
             EXPECT_THAT(l.boosterFills, ElementsAre(20, 0, 7, 0));
         }},
        {"shot colours", Json, 1, json(cell(0, 0, red), R"("PQ":[1,2,9,5],)"),
         [](auto& l) {
             // The 9 is no colour and is left out, and 2 is translated to 4.
             EXPECT_THAT(l.orderColors, ElementsAre(1, 4, 5));
             EXPECT_THAT(l.tmpColors, ElementsAre(1, 4, 5));
         }},
        {"colours of the board, and more", Json, 1, json(cell(0, 0, yellow) + "," + cell(1, 0, purple), R"("c":4,)"),
         [](auto& l) { EXPECT_THAT(l.randomColors, ElementsAre(1, 2, 4, 5)); }},
        {"colours that are not named", Json, 1,
         json(cell(0, 0, R"({"id":31,"p":{"c":2}})") + "," + cell(1, 0, R"({"id":0,"p":{"fc":1,"sc":3}})") + "," +
              cell(2, 0, R"({"id":31,"p":{"sc":3}})")),
         [](auto& l) {
             EXPECT_THAT(fields(l.bubbleCoinfigDatas.at(0)), ElementsAre(0, 0, 1, 4, 0, 0));
             EXPECT_THAT(kinds(l.bubbleCoinfigDatas[0]), ElementsAre(13));
             EXPECT_THAT(kinds(l.bubbleCoinfigDatas.at(1)), ElementsAre(12));
             // With id 0 the sc beside fc is not taken, although the same sc of 3 gives the second
             // colour 2 under id 31 in the next cell.
             EXPECT_EQ(l.bubbleCoinfigDatas[1].secondColour, 0);
             EXPECT_EQ(l.bubbleCoinfigDatas.at(2).secondColour, 2);
         }},
        {"the last kind counts, the colour stays", Json, 1,
         json(cell(0, 0, red + R"(,{"id":3,"p":{"d":1,"s":2}},{"id":16})")),
         [](auto& l) {
             // The component with id 3 sets the kind to 2 but has no colour, so the 1 from the red
             // bubble remains. The one with id 16 adds an item and leaves the kind alone.
             EXPECT_THAT(fields(l.bubbleCoinfigDatas.at(0)), ElementsAre(0, 0, 2, 1, 0, 2));
             EXPECT_THAT(kinds(l.bubbleCoinfigDatas[0]), ElementsAre(5));
         }},
        {"two copies of thirteen rows", Json, 1, json(column(12), R"("gmp":{"cd":{"repeat":2}},)"),
         [](auto& l) {
             // The second copy starts one period of 12 rows below the first, so 12 + 13 = 25 rows.
             // Row 12 belongs to both copies and must appear once. With a gl above 0 that number
             // is the period and there are three copies: for three rows, 2 * 1 + 3 = 5 or 2 * 3 +
             // 3 = 9.
             EXPECT_EQ(l.cy, 25);
             std::vector<int> all(25);
             std::iota(all.begin(), all.end(), 0);
             EXPECT_EQ(rows(l), all);
         }},
        {"a period of its own", Json, 1, json(column(2), R"("gl":1,)"),
         [](auto& l) { EXPECT_THAT(rows(l), ElementsAre(0, 1, 2, 3, 4)); }},
        {"a longer one: the last copy is whole", Json, 1, json(column(2), R"("gl":3,)"),
         [](auto& l) { EXPECT_THAT(rows(l), ElementsAre(0, 1, 2, 3, 4, 5, 6, 7, 8)); }},
        {"a boss, its skulls, and what it throws", Json, 1,
         json(cell(5, 2, R"({"id":21})") + "," + cell(6, 2, R"({"id":21})"),
              R"("gm":3,"gmp":{"bl":50,"rp":[[[9,1],[2,2]],[[1,3]],[[9,1],[4]]],
              "rct":{"rca":{"ri":[{"id":1,"p":0.3},{"id":2,"p":0.25},{"id":3,"p":0.004}]},
              "rip":[{"id":1,"b":[{"id":3}]},{"id":5,"b":[{"id":3}]},{"id":3,"b":[{"id":3}]},{"id":2,"b":[{"id":5}]},
              {"id":0,"b":[{"id":0,"p":{"c":1}}]}]}},)"),
         [](auto& l) {
             EXPECT_EQ(l.mode, LevelMode::BossFight);
             EXPECT_EQ(l.defeatData.life, 50);
             EXPECT_EQ(l.defeatData.glowwormRate, 13);
             EXPECT_THAT(l.defeatData.throwChances, ElementsAre(30, 25, 44));
             // Templates stand in the order of the ids in ri, not in that of rip: id 2 is second
             // there, though its bubble is the fourth entry of rip.
             EXPECT_EQ(l.defeatData.throwTemplates.at(1).kind, BubbleTypes::BombBall);
             // The pair [4] has no row, which is read as -1.
             EXPECT_EQ(l.defeatData.routes.at(2).at(1), (engine::Vec2{4, -1}));
             EXPECT_EQ(l.defeatData.bossCell, (engine::Vec2{5, 2}));
             // Two skulls and two boss cells. Skulls stand on the first cell of each route, and
             // two of the three routes begin at 9,1, which gets a single skull.
             ASSERT_EQ(l.bubbleCoinfigDatas.size(), 4u);
             EXPECT_THAT(fields(l.bubbleCoinfigDatas[0]), ElementsAre(1, 3, 57, 0, 0, 0));
             EXPECT_THAT(fields(l.bubbleCoinfigDatas[1]), ElementsAre(9, 1, 57, 0, 0, 0));
             // Of the cells with id 21 the first becomes the boss itself and gives bossCell; the
             // other is its body.
             EXPECT_EQ(l.bubbleCoinfigDatas[2].kind, BubbleTypes::Boss);
             EXPECT_EQ(l.bubbleCoinfigDatas[3].kind, BubbleTypes::BossBody);
             EXPECT_THAT(l.randomColors, IsEmpty());
         }},
        {"more gems than bubbles", Json, 1, json(column(2), R"("gm":2,"gmp":{"ct":9},)"),
         [](auto& l) {
             // Nine gems for three bubbles: every bubble gets one, and the search for a free
             // bubble has to end when there is none left.
             for (const auto& bubble : l.bubbleCoinfigDatas) EXPECT_THAT(kinds(bubble), ElementsAre(1));
         }},
    });
}

// The foreign element comes first, so a reader that looked at the first child alone would find
// nothing.
std::string xml(const std::string& size, const std::string& properties) {
    return "<level " + size + "><other/>" + properties + "</level>";
}

std::string property(const std::string& name, const std::string& value) {
    return "<property name=\"" + name + "\" value=\"" + value + "\"/>";
}

// Long lists stand between the tags, while short settings use the value attribute of the helper
// above.
std::string textProperty(const std::string& name, const std::string& text) {
    return "<property name=\"" + name + "\">" + text + "</property>";
}

TEST_F(Readers, Xml) {
    const auto Xml = LevelSource::Xml;
    const std::string small = R"(width="2" height="2")", four = textProperty("elements", "A;B;0;C");
    // The goal is a name and an amount with a colon between them. The bare word path, which has no
    // colon, leaves the mode as it was.
    auto goal = [&](const std::string& value) { return xml(small, property(LevelGoalProperty, value) + four); };
    readAll({
        {"cells in rows", Xml, 4, xml(R"(width="4" height="2")", textProperty("elements", "A;B;0;C;E2;@D")),
         [](auto& l) {
             // The size has room for eight cells but the list names six, and no bubbles are made
             // up for the rest.
             ASSERT_EQ(l.bubbleCoinfigDatas.size(), 6u);
             EXPECT_THAT(fields(l.bubbleCoinfigDatas[1]), ElementsAre(1, 0, 1, 3, 0, 0));
             // The code 0 still makes a bubble, an empty one, so the index in the list keeps
             // matching the cell: entry 4 at width 4 is column 0 of row 1.
             EXPECT_THAT(fields(l.bubbleCoinfigDatas[2]), ElementsAre(2, 0, 0, 0, 0, 0));
             EXPECT_THAT(fields(l.bubbleCoinfigDatas[4]), ElementsAre(0, 1, 1, 2, 0, 0));
             EXPECT_THAT(kinds(l.bubbleCoinfigDatas[4]), ElementsAre(1));
             EXPECT_THAT(kinds(l.bubbleCoinfigDatas[5]), ElementsAre(13, 12));
             // The text has no scores, so these are thirds of 10000, rounded down.
             EXPECT_THAT(l.starScores, ElementsAre(3333, 6666, 10000));
             EXPECT_THAT(l.boosterFills, ElementsAre(0, 0, 0, 0));
             EXPECT_EQ(l.mode, LevelMode::ClearBossMirrors);
             EXPECT_EQ(l.bottomBubbleCounts, 21);
             EXPECT_EQ(l.difficulty, 0);
             EXPECT_EQ(l.startLine, 0);
         }},
        {"gems", Xml, 1, goal("baby:2"),
         [](auto& l) {
             EXPECT_EQ(l.mode, LevelMode::CollectGems);
             // Just the number of gems is checked, not their cells. With baby:all in the next case
             // no gem is added, since those on the board are meant.
             EXPECT_EQ(std::ranges::count_if(l.bubbleCoinfigDatas, [](auto& b) { return b.has(BubbleItems::Gem); }), 2);
         }},
        {"the gems that are there", Xml, 1, goal("baby:all"),
         [](auto& l) { EXPECT_THAT(kinds(l.bubbleCoinfigDatas.at(0)), IsEmpty()); }},
        {"octopus", Xml, 1, goal("boss:40"),
         [](auto& l) {
             EXPECT_EQ(l.mode, LevelMode::OctopusBoss);
             // This boss has its own record; the one in Json fills defeatData instead.
             EXPECT_EQ(l.defeatThrowData.life, 40);
         }},
        {"clear", Xml, 1, goal("bubble:all"), [](auto& l) { EXPECT_EQ(l.mode, LevelMode::ClearBubbles); }},
        {"wheel", Xml, 1, goal("wheel:1"), [](auto& l) { EXPECT_EQ(l.mode, LevelMode::FreeCentre); }},
        {"path", Xml, 1, goal("path:all"), [](auto& l) { EXPECT_EQ(l.mode, LevelMode::CloudPath); }},
        {"no goal", Xml, 1, goal("path"), [](auto& l) { EXPECT_EQ(l.mode, LevelMode::ClearBossMirrors); }},
        {"colours, meters, shots and the octopus's throws", Xml, 20,
         xml(small, four + property("chance", "A:30,E:20,X:5") + property("partner", "C:1,D:2") +
                        textProperty("seqs", "A;x;D;E") + property("move", "33") + property("badBubble", "M7") +
                        property("badBubbleCount", "3") + property("bossAvgJumpRows", "2")),
         [](auto& l) {
             // An unknown letter in the chances stays in the list as 0, whereas the unknown x
             // among the shots below is dropped.
             EXPECT_THAT(l.randomColors, ElementsAre(1, 2, 0));
             EXPECT_THAT(l.boosterFills, ElementsAre(20, 10, 7, 0));
             EXPECT_THAT(l.orderColors, ElementsAre(1, 5, 2));
             EXPECT_THAT(l.tmpColors, ElementsAre(1, 5, 2));
             EXPECT_EQ(l.bottomBubbleCounts, 33);
             // The parameter is 4 and not 7 - 1 = 6, although M3 gives 3 - 1 = 2 in
             // CellCodesOfXml.
             EXPECT_THAT(fields(l.defeatThrowData.badBubble), ElementsAre(0, 0, 12, 0, 0, 4));
             EXPECT_EQ(l.defeatThrowData.badBubbleCount, 3);
             EXPECT_EQ(l.defeatThrowData.bossAvgJumpRows, 2);
         }},
        {"layers lie on the cells before them", Xml, 1,
         xml(small, textProperty("helpers", "h;h;h") + four + textProperty("helpers", "h;;h;hh;h") +
                        textProperty("switchs", ";d") + textProperty("chameleons", "m") + textProperty("wings", "m")),
         [](auto& l) {
             EXPECT_THAT(kinds(l.bubbleCoinfigDatas.at(0)), ElementsAre(11));
             EXPECT_EQ(l.bubbleCoinfigDatas[0].kind, BubbleTypes::Chameleon);
             // The helpers before the elements found no cells to lie on and are lost; otherwise
             // this cell would also have item 11.
             EXPECT_THAT(kinds(l.bubbleCoinfigDatas.at(1)), ElementsAre(14));
             EXPECT_EQ(l.bubbleCoinfigDatas[1].parameter, 1);
             // A layer also reaches a cell whose code is 0.
             EXPECT_THAT(kinds(l.bubbleCoinfigDatas.at(2)), ElementsAre(11));
             // The doubled hh is no helper code, and the fifth entry has no cell on a board of
             // four.
             EXPECT_THAT(kinds(l.bubbleCoinfigDatas.at(3)), IsEmpty());
         }},
        {"a loop multiplies the whole height", Xml, 1,
         xml(R"(width="1" height="4")",
             textProperty("elements", "A;A;B;B") + R"(<property name="loop" value="2" times="0"/>)"),
         [](auto& l) {
             // Zero times means three copies, and the height is simply 3 * 4 = 12. The copies
             // themselves start two rows apart, so they fill only 2 * 2 + 4 = 8 rows.
             EXPECT_EQ(l.cy, 12);
             EXPECT_THAT(rows(l), ElementsAre(0, 1, 2, 3, 4, 5, 6, 7));
         }},
        {"a loop of one row is none", Xml, 1, xml(small, four + property("loop", "1")),
         [](auto& l) { EXPECT_EQ(l.cy, 2); }},
    });
}

// After a plus or minus sign the parameter depends on both characters: +1 gives 0, -1 gives 1 and
// +- gives 2. A code that is not known, such as +x, F or the empty one, gives a bubble with
// nothing but zeros.
TEST_F(Readers, CellCodesOfXml) {
    struct {
        const char* code;
        int kind, colour, second, parameter;
        std::vector<int> items;
    } const cases[] = {
        {"CE", 1, 4, 2, 0, {}},  {"DA", 1, 6, 1, 0, {}},  {"@2", 1, 0, 0, 0, {12, 1}}, {"@R", 20, 0, 0, 2, {}},
        {"+-", 19, 0, 0, 2, {}}, {"+1", 19, 0, 0, 0, {}}, {"-1", 19, 0, 0, 1, {}},     {"+5", 21, 0, 0, 0, {}},
        {"+x", 0, 0, 0, 0, {}},  {"-", 0, 0, 0, 0, {}},   {"K", 1, 9, 0, 0, {17}},     {"M3", 12, 0, 0, 2, {}},
        {"R", 20, 0, 0, 0, {}},  {"R2", 20, 0, 0, 3, {}}, {"Z9", 6, 0, 0, 0, {}},      {"Z6", 69, 0, 0, 0, {}},
        {"Z8", 15, 0, 0, 0, {}}, {"F", 0, 0, 0, 0, {}},   {"", 0, 0, 0, 0, {}}};
    for (const auto& one : cases) {
        SCOPED_TRACE(one.code);
        // The code knows nothing of its cell, so column and row are still 0 here.
        auto bubble = LevelXmlSyntax::wingsGetSingleExitData(one.code);
        EXPECT_THAT(fields(bubble), ElementsAre(0, 0, one.kind, one.colour, one.second, one.parameter));
        EXPECT_EQ(kinds(bubble), one.items);
    }
}

// The level before stays whole, the reader says so, and the log has a line about it.
TEST_F(Readers, DamagedLevelsAreReported) {
    const struct {
        LevelSource source;
        std::string text;
        // What the reader should return. It is true where the damage can be passed over, as with
        // an unknown id in one cell or a size far too large, and false where no board is left, as
        // with no cells or a boss goal without a boss.
        bool read;
    } cases[] = {
        {LevelSource::Json, "", false},
        {LevelSource::Json, "[1]", false},
        {LevelSource::Json, R"({"q":9,"gm":0,"gl":0,"c":3,"g":[]})", false},
        {LevelSource::Json, json(cell(0, 0, R"({"id":0})"), R"("gm":3,)"), false},
        {LevelSource::Json, json(cell(11, 0, R"({"id":0})")), false},
        {LevelSource::Json, json(column(1) + "," + cell(0, 1, R"({"id":99})")), true},
        {LevelSource::Xml, "", false},
        {LevelSource::Xml, "<level width='2'", false},
        {LevelSource::Xml, xml(R"(width="0" height="9")", textProperty("elements", "A")), false},
        {LevelSource::Xml, xml(R"(width="2" height="2")", ""), false},
        {LevelSource::Xml, xml(R"(width="99999" height="99999")", textProperty("elements", "A;9")), true},
        {LevelSource::TagLineSecond, "", false},
        {LevelSource::KeywordThird, "SIZE 0/0\n1 1 1 1 1 1\n", false},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(one.text);
        // Needed before each case, because exactly one complaint is counted below.
        engine::log::forgetComplaints();
        // One bubble and a width of 77 mark the earlier level, so that a partial overwrite would
        // be noticed.
        LevelXmlSyntax::bubbleCoinfigDatas = {BubbleConfigData{}};
        LevelXmlSyntax::cx = 77;
        EXPECT_EQ(readLevelText(one.source, 3, one.text, "overload/default3"), one.read);
        EXPECT_EQ(engine::log::complaints().size(), 1u);
        // Json and Xml must leave the earlier level untouched when they fail. The line readers are
        // not held to that: for them, as for levels that were read, the size has to stay within
        // the limits.
        if (!one.read && (one.source == LevelSource::Json || one.source == LevelSource::Xml)) {
            EXPECT_EQ(LevelXmlSyntax::cx, 77);
            EXPECT_EQ(LevelXmlSyntax::bubbleCoinfigDatas.size(), 1u);
        } else {
            EXPECT_LE(LevelXmlSyntax::cx, LevelContent::MaxColumns);
            // The board of 99999 by 99999 comes through here: it is read, so its size must have
            // been cut down.
            EXPECT_LE(LevelXmlSyntax::cy, LevelContent::MaxRows);
        }
    }
}

}  // namespace
