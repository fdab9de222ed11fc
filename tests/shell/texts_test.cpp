/*
 * Checks how texts get from their tables onto labels: looked up by key and language, then given a
 * font, a scale and line breaks. The fixture gives each test a folder of its own and loads the
 * shipped tables; a test that needs special rows writes a table there, which then replaces the
 * shipped content. The chosen language is shared state that setSelectAll changes, and most later
 * calls depend on it. Faults in tables or keys show up as complaints in the log, which the tests
 * count.
 */
#include "game/shell/texts.h"

#include "engine/files.h"
#include "engine/layout.h"
#include "engine/log.h"
#include "engine/settings.h"
#include "game/shell/values.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <sstream>

namespace fs = std::filesystem;

namespace {

struct Texts : testing::Test {
    // The process number keeps test programs that run at the same time out of each other's folder.
    fs::path folder = fs::temp_directory_path() / ("wren_texts_" + std::to_string(getpid()));

    void SetUp() override {
        fs::create_directories(folder / "prime");
        engine::files::setDataFolder(folder);
        engine::files::setRoot(CONTENT_FOLDER);
        engine::settings::open();
        BasketLangString();
        // Comes last, so that a test counts only the complaints it causes itself.
        engine::log::forgetComplaints();
    }
    void TearDown() override {
        // Settings are closed while their folder still exists.
        engine::settings::close();
        fs::remove_all(folder);
    }

    // Stores a table as the game reads it and makes it the only content.
    void write(const std::string& name, std::string table) {
        // The mark for UTF-8 goes in front before the loop, so it is changed with LanguageTableKey
        // like the other bytes. Once the root has moved, a main table still has to be loaded with
        // BasketLangString; a feature's table is read when a text first asks for it.
        table = "\xef\xbb\xbf" + table;
        for (char& c : table) c ^= LanguageTableKey;
        std::ofstream(folder / "prime" / name, std::ios::binary) << table;
        engine::files::setRoot(folder);
    }
};

// The keys of one table as people write it.
std::vector<std::string> keysOf(const std::string& table) {
    // Reads the source table, not the one the game loads, so a key that got lost on the way
    // between them is noticed.
    std::ifstream in(SOURCE_FOLDER "/assets/texts/" + table + ".tsv");
    std::vector<std::string> keys;
    for (std::string line; std::getline(in, line);)
        if (line[0] != '#') keys.push_back(line.substr(0, line.find('\t')));
    keys.erase(keys.begin());  // the head of the column
    return keys;
}

// A label that measures what the test says.
struct Measured : engine::Label {
    // Takes the place of the real measure, so scales can be worked out by hand without depending
    // on a font.
    engine::Size measures;
    engine::Size size() const override { return measures; }
};

}  // namespace

TEST_F(Texts, AreThereInAllLanguagesWithAllTheirLetters) {
    BasketLangString();
    engine::Label label;
    const std::vector<std::string> keys = keysOf("main");
    // Without this, a list of keys that came out nearly empty would let the loops pass with hardly
    // anything checked.
    EXPECT_GT(keys.size(), 300u);
    for (int language = 0; language < Languages; ++language) {
        setSelectAll(language);
        for (const std::string& key : keys) {
            setTeamworkString(&label, textOf(key), 2);
            EXPECT_GT(label.size().width, 0) << key;
        }
        // textOf follows the chosen language while getStringById is told one, so language 0 would
        // be compared with itself.
        if (language) {
            EXPECT_NE(textOf("language"), getStringById("language", 0)) << "language " << language;
        }
    }
    EXPECT_EQ(engine::log::complaints(), std::vector<std::string>{});
}

// The list of languages is for people and for the pictures of the picker; the game's own table must say the same.
TEST_F(Texts, LanguagesStandInThePickerWhereTheListSays) {
    std::ifstream list(SOURCE_FOLDER "/assets/texts/languages.tsv");
    int seen = 0;
    for (std::string line; std::getline(list, line);) {
        int index, picker;
        // Only rows that begin with two numbers count, which passes over heads and remarks. The
        // sum at the end shows that no language was left out.
        if (!(std::istringstream(line) >> index >> picker)) continue;
        setSelectAll(index);
        // Asked in both directions: from language to place in the picker, and from the place back
        // to the language.
        EXPECT_EQ(getLangSelectPay(), picker) << line;
        EXPECT_EQ(languageAt(picker), index) << line;
        ++seen;
    }
    EXPECT_EQ(seen, Languages);
}

TEST_F(Texts, ACountdownSaysDaysInThePlayersLanguage) {
    constexpr int german = 6;
    // 90'061 seconds are 86'400 + 3'600 + 60 + 1, so one day and 01:01:01. The brief form leaves
    // out the days, and the hours too when they are zero: 86'400 gives 00:00. Below zero counts as
    // zero.
    const struct {
        int seconds;
        const char *full, *brief;
    } cases[] = {
        {0, "00:00:00", "00:00"},         {3'599, "00:59:59", "59:59"},        {86'399, "23:59:59", "23:59:59"},
        {86'400, "1d 00:00:00", "00:00"}, {90'061, "1d 01:01:01", "01:01:01"}, {-5, "00:00:00", "00:00"}};
    for (const auto& one : cases) {
        EXPECT_EQ(getCriticalString(one.seconds), one.full);
        EXPECT_EQ(getTimeEncapsulationShort(one.seconds), one.brief);
    }
    setSelectAll(german);
    EXPECT_EQ(getCriticalString(90'061), "1T 01:01:01");
}

TEST_F(Texts, ATableWithFaultsGivesWhatItCan) {
    // The row "one" gets its first text and then one x for each language, which makes one column
    // more than there are languages. The last row has no line break at its end.
    std::string table = "both\tYes#No\tSim\r\none\tOnly";
    for (int i = 0; i < Languages; ++i) table += "\tx";
    write("chopstick.csv", table + "\nlast\tno end");
    BasketLangString();
    EXPECT_EQ(engine::log::complaints().size(), 2u);  // a language too many, a row cut off

    // A # becomes a line break, while a carriage return stays in the text. Columns missing at the
    // end of a row, languages outside the table and the row without an end all give an empty text;
    // the other rows remain usable.
    const struct {
        const char* key;
        int language;
        const char* text;
    } cases[] = {{"both", 0, "Yes\nNo"}, {"both", 1, "Sim\r"}, {"both", 2, ""}, {"one", 0, "Only"},
                 {"one", 29, "x"},       {"one", 30, ""},      {"one", -1, ""}, {"last", 0, ""}};
    for (const auto& c : cases) EXPECT_EQ(getStringById(c.key, c.language), c.text) << c.key << ", " << c.language;

    // An unknown number falls back to language 0, and the picker and the lookup without a language
    // must follow it.
    setSelectAll(77);  // as an old or damaged store may say
    EXPECT_EQ(getSheepLang(), 0);
    EXPECT_EQ(getLangSelectPay(), 0);
    EXPECT_EQ(getStringById("one"), "Only");
}

TEST_F(Texts, AFeatureHasItsOwnTable) {
    // Both tables have the key barn, so the part before the colon must decide which one answers.
    write("chopstick_farm.csv", "barn\tBarn\nready\tReady\n");
    write("chopstick_merge.csv", "barn\tBeach\n");
    EXPECT_EQ(textOf("farm:barn"), "Barn");
    EXPECT_EQ(textOf("merge:barn"), "Beach");
    fs::remove(folder / "prime/chopstick_farm.csv");
    EXPECT_EQ(textOf("farm:ready"), "Ready");  // features in turn read no file again
    EXPECT_EQ(engine::log::complaints(), std::vector<std::string>{});
}

TEST_F(Texts, WhatNobodyHasIsComplainedAbout) {
    BasketLangString();
    for (const char* says : {"barn", "farm:barm", "3", ""}) {
        // Forgotten in each round, so that the count belongs to one key alone.
        engine::log::forgetComplaints();
        EXPECT_EQ(textOf(says), "");
        EXPECT_EQ(engine::log::complaints().size(), 1u) << says;
    }
}

TEST_F(Texts, FitIntoTheirBox) {
    // The smaller ratio of box to text decides: 300 / 400 = 0.75 wins over 60 / 50 = 1.2. Growth
    // stops at 1.05, or at 1.3 for the letters of language 29. These may also stand higher than
    // the box: 60 in 50 keeps scale 1 there, but shrinks to 50 / 60 in language 0.
    const struct {
        const char* box;
        engine::Size text;
        int language;
        float scale;
    } cases[] = {{"300*60", {400, 50}, 0, 0.75f},
                 {"300*60", {100, 20}, 0, 1.05f},
                 {"300*60", {100, 20}, 29, 1.3f},
                 {"100*50", {100, 60}, 29, 1},
                 {"100*50", {100, 60}, 0, 50 / 60.0f},
                 // Nothing to go by: the scale of the layout stays.
                 {"12", {100, 20}, 0, 2},
                 {"300", {100, 20}, 0, 2},
                 {"", {100, 20}, 0, 2},
                 {"300*60", {0, 0}, 0, 2},
                 {"0*60", {100, 20}, 0, 2},
                 {"wide*high", {100, 20}, 0, 2}};
    for (const auto& c : cases) {
        setSelectAll(c.language);
        Measured label;
        label.measures = c.text;
        label.setFitBox(c.box);
        // A scale that no fitting here results in, so the cases that expect 2 prove that it was
        // left alone.
        label.setScale(2);
        setTeamworkString(&label, c.language == 29 ? "भाषा" : "x");
        EXPECT_FLOAT_EQ(label.scaleX(), c.scale) << c.box << ", language " << c.language;
    }
    Measured label;
    setSelectAll(29);
    label.measures = {100, 20};
    label.setFitBox("300*60");
    setTeamworkString(&label, "12,450");
    EXPECT_FLOAT_EQ(label.scaleX(), 1.05f);  // numbers are as large as in other languages
    label.measures = {100, 60};
    setPetLocalToRect(&label, {100, 50});
    EXPECT_FLOAT_EQ(label.scaleX(), 50 / 60.0f);  // here the tall letters get no allowance
}

TEST_F(Texts, ChooseTheFontOfTheLanguageOnlyWhenTheyNeedIt) {
    // The letters decide together with the language: digits in language 4 keep the western font,
    // and its own font comes only with its own signs. Language 99 is unknown and behaves like
    // language 0.
    const struct {
        int language;
        const char *text, *font;
    } cases[] = {{4, "12,450", "scroll/hardlyall_west.ttf"}, {4, "", "scroll/hardlyall_west.ttf"},
                 {4, "設定", "scroll/hardly4.ttf"},          {0, "é", "scroll/hardlyall_west.ttf"},
                 {29, "भाषा", "scroll/hardly29.ttf"},        {99, "é", "scroll/hardlyall_west.ttf"}};
    for (const auto& c : cases) {
        setSelectAll(c.language);
        engine::Label label;
        setTeamworkString(&label, c.text);
        EXPECT_EQ(label.font(), c.font) << c.text;
    }
}

TEST_F(Texts, AreSplitIntoLinesOfAboutTheSameLength) {
    // Words are cut after their space, which stays at the end of the line. The lines are only
    // about equal: the first case gives 12 and 5 signs. There are never more lines than words or
    // signs to fill them, and 0 lines leave the text as it is. Language 4 is cut between signs,
    // the longer line first: seven in three lines make 3, 2 and 2. Broken UTF-8 gives an empty
    // text.
    const struct {
        int language, lines;
        const char *text, *split;
    } cases[] = {{0, 2, "aaa bbb ccc ddd e", "aaa bbb ccc \nddd e"},
                 {0, 9, "one two", "one \ntwo"},
                 {0, 0, "one two", "one two"},
                 {0, 2, "", ""},
                 {4, 3, "一二三四五六七", "一二三\n四五\n六七"},
                 {4, 5, "一二", "一\n二"},
                 {4, 2, "", ""},
                 {4, 2, "\xff", ""},
                 {4, 2, "一二三四，五六七八九十", "一二三四，\n五六七八九十"},  // better at the comma than one later
                 {4, 2, "一二三。", "一二\n三。"},
                 {4, 4, "一二三。", "一\n二\n三。"},  // no line begins with a full stop
                 {8, 3, "ที่นี่", "ที่\nนี่"},                // marks stay with their letters
                 {8, 2, "กกเก", "กก\nเก"},
                 {8, 3, "กขคงจ\u200bฉชซฌญ", "กขคงจ\u200b\nฉชซฌญ"}};  // where it may be cut, and nowhere else
    for (const auto& c : cases) {
        setSelectAll(c.language);
        EXPECT_EQ(BorderLongStringToTeach(c.text, c.lines), c.split) << c.text << " in " << c.lines;
    }
}

TEST_F(Texts, OfLayoutsStandInLinesWithTheLongestAsShortAsCanBe) {
    write("chopstick.csv",
          "words\taa bb cccccccccc dd\nmark\tBravo à toi !\nlines\tnew#line and more\n"
          "small\tWin a level: 12 000 stars\n");
    // The rows just written count only once the main table is loaded again.
    BasketLangString();
    engine::Label label;
    // The number after the key is the most lines allowed. For "words 2" a break after bb leaves 13
    // signs in the longest line, while the breaks after aa or after the long word leave 16. A # in
    // the text uses up one of the lines. "a" stays with "level:" and "12 000 stars" stays whole,
    // even with nine lines allowed. A bare number is no key here: it is grouped and shown.
    const struct {
        const char *says, *lines;
    } cases[] = {{"words", "aa bb cccccccccc dd"},
                 {"words 2", "aa bb\ncccccccccc dd"},
                 {"words 9", "aa\nbb\ncccccccccc\ndd"},
                 {"mark 2", "Bravo\nà toi !"},
                 {"lines 2", "new\nline and more"},
                 {"small 9", "Win\na level:\n12 000 stars"},
                 {"120000", "120,000"}};
    for (const auto& c : cases) {
        engine::sayOnLabel(label, c.says);
        EXPECT_EQ(label.text(), c.lines) << c.says;
    }
}

TEST_F(Texts, OfLayoutsStandInAsManyLinesAsMakeTheirLettersLarge) {
    // More lines make a text narrower but higher, so the box decides: in 36 units of height a
    // second line would halve the letters, while a box 120 wide gains from all three. The counts
    // depend on the length of the shipped message, so a new wording can change them.
    const struct {
        const char* box;
        int lines;
    } cases[] = {{"900*36", 1}, {"900*900", 2}, {"300*90", 2}, {"120*200", 3}};
    for (const auto& c : cases) {
        engine::Label label;
        label.setFontSize(32);
        label.setFitBox(c.box);
        engine::sayOnLabel(label, "quit_game_message 3");
        EXPECT_EQ(1 + std::ranges::count(label.text(), '\n'), c.lines) << c.box;
    }
}

TEST(Numbers, AreGroupedByThousands) {
    // The minus is no digit: -100 has four signs, but gets no comma.
    const struct {
        int number;
        const char* text;
    } cases[] = {{0, "0"}, {999, "999"}, {1000, "1,000"}, {123456, "123,456"}, {1500000, "1,500,000"}, {-100, "-100"}};
    for (const auto& c : cases) EXPECT_EQ(UserRoughBall::getInitializationString(c.number), c.text);
    EXPECT_EQ(UserRoughBall::getInitializationString(""), "");
}
