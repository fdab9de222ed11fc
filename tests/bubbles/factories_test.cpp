// From the codes of level files to bubbles, for each format.
#include "game/bubbles/kinds.h"

#include "engine/files.h"
#include "game/levels/current_level.h"
#include "game/shell/random_pool.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <map>
#include <sstream>

namespace {

using B = RelaxBubbleWhen;
using I = BubbleItems;

// All that differs from a plain bubble: "3/4 items 1 panda 2".
std::string text(const B::Ptr& b) {
    // Turns a bubble into one line, so that a whole table can be compared as strings and any
    // unexpected field shows up in the message. A null bubble, where the level leaves a gap, reads
    // "none". The colour is written even when it is 0.
    if (!b) return "none";
    std::ostringstream out;
    out << b->colour;
    if (b->secondColour) out << '/' << b->secondColour;
    for (int i = 0; i < I::Count; ++i)
        if (b->items[static_cast<std::size_t>(i)]) out << " item " << i;
    // Name, value and the value that a plain bubble has. The usual value is -1 where 0 already
    // means something, as with a shield at angle 0, and 0 for flags and counts. A field missing
    // here would go unnoticed in the tables below.
    const std::tuple<const char*, int, int> values[] = {{"panda", b->pandaBallState, -1},
                                                        {"ghost", b->ghostState, -1},
                                                        {"rope", b->ropeState, -1},
                                                        {"vine", b->topVineState, -1},
                                                        {"vine code", b->vineCode, -1},
                                                        {"chain", b->subKind, -1},
                                                        {"pointer", b->pointerDir, -1},
                                                        {"shield", b->shieldAngle, -1},
                                                        {"step", b->shieldStep, 0},
                                                        {"layers", b->chainLayers, 0},
                                                        {"shots", b->plusMinusValue, 0},
                                                        {"chained", b->chained, 0},
                                                        {"dirt", b->dirt, 0},
                                                        {"lantern", b->lantern, 0},
                                                        {"fill", b->fillBooster, 0},
                                                        {"minus2", b->minus2, 0},
                                                        {"plus2", b->plus2, 0},
                                                        {"source", b->waterHead, 0},
                                                        {"alien", b->alienVariant, 0}};
    for (auto [name, value, usual] : values)
        if (value != usual) out << ' ' << name << ' ' << value;
    return out.str();
}

class Factories : public testing::Test {
protected:
    // Level content and the pool of random numbers are shared by the whole program, so each test
    // starts by emptying them.
    Factories() {
        engine::files::setRoot(CONTENT_FOLDER);
        LevelXmlSyntax::content = {};
        rands().clear();
    }
    // The pool is used from its back, so the list is stored in reverse: {1, 50} is drawn as 1,
    // then 50.
    void draws(std::vector<int> next) { rands().assign(next.rbegin(), next.rend()); }
};

}  // namespace

TEST_F(Factories, KeywordLines) {
    // A draw picks from these by remainder: 3 % 2 is 1 and gives 5. For code 29 the draws 0, 0, 2,
    // 1 mean 3, then 3 and 3 again, which are refused as second colour, then 5. For code 7 the
    // second draw decides item 11: 50 leaves it out and 102 adds it.
    LevelXmlSyntax::randomColors = {3, 5};
    const struct {
        int code, extra;
        const char* bubble;
        std::vector<int> chance = {};
    } cases[] = {
        {1, 0, "1"},
        {64, 0, "8"},
        {13, 0, "3 item 1"},
        {95, 6, "8 item 1 item 3"},
        {92, 0, "8 item 11"},
        {41, 0, "2 item 11"},
        {52, 0, "5/4"},
        {59, 0, "9 item 17"},
        {7, 0, "5 item 12", {1, 50}},
        {7, 0, "3 item 11 item 12", {0, 102}},
        {107, 0, "5 item 1", {3}},
        {29, 0, "3/5", {0, 0, 2, 1}},  // the second is drawn until it differs
        {1, 3, "1 item 14 panda 2"},
        {1, 11, "1 item 23 source 1"},
        {1, 12, "1 layers 2"},
        {1, 102, "1 item 5 item 14 panda 1"},
        {1, 108, "1 item 16 chained 1"},
        {1, 109, "1 item 2 item 5"},
        {1, 77, "1"},
        {0, 0, "none"},
        {17, 6, "0 item 3"},  // a stone in ice
        {300, 0, "0"},
        {-1, 0, "0"},
    };
    for (const auto& c : cases) {
        draws(c.chance);
        B::Ptr bubble = B::create(c.code, c.extra, 4, 7);
        EXPECT_EQ(text(bubble), c.bubble) << c.code << ' ' << c.extra;
        // Nothing may be left over, so the table also fixes how many numbers a code draws. One
        // draw more or less would shift the colours of the bubbles after it.
        EXPECT_TRUE(rands().empty());
        // An unknown code such as 300 still gives a bubble, of colour 0, and keeps its code.
        EXPECT_TRUE(!bubble || (bubble->col == 4 && bubble->row == 7 && bubble->levelCode == c.code));
    }
}

TEST_F(Factories, TagLines) {
    // Here -1 means that a tag is absent, while 0 is a real colour: {2, 0, 0, 0} gives "2/4", but
    // the unknown colour 99 adds no second half. Unknown bubble codes differ from the other format
    // too: 999 becomes colour 8, not 0. A link's code may stand first, as 17 does, or in the
    // second tag, as 48 does.
    const struct {
        int code, first, colour, second, randomId;
        const char* bubble;
    } cases[] = {
        {2, 0, -1, -1, -1, "2"},
        {2, 0, 0, 0, -1, "2/4"},  // 0 is blue
        {70, 0, 69, -1, -1, "6/5"},
        {2, 0, 99, 0, -1, "2"},
        {1, 51, -1, 224, -1, "1 item 1 chained 1"},
        {1, 62, -1, -1, -1, "1 fill 1"},
        {2, 62, -1, -1, -1, "2"},
        {1, 0, -1, 14, -1, "1 minus2 1"},
        {1, 15, -1, 159, -1, "1 rope 1 plus2 1"},
        {1, 87, -1, -1, -1, "1 item 14 panda 1"},
        {1, 88, -1, 212, -1, "1 vine 2 vine code 212"},
        {1, 131, -1, 161, -1, "1 ghost 2 pointer 3"},
        {1, 123, -1, 168, -1, "1 shield 120 step -1 dirt 1"},
        {1, 133, -1, 172, -1, "1 shield 60 step 1 lantern 1"},
        {1, 0, -1, 48, -1, "1 chain 48"},
        {17, 0, 3, -1, -1, "3 chain 17"},
        {1, 157, -1, -1, -1, "1"},  // a crystal
        {10, 0, -1, -1, -1, "0"},   // a stone
        {999, 0, -1, -1, -1, "8"},
    };
    for (const auto& c : cases) {
        B::Ptr bubble = B::create(c.code, c.first, c.colour, c.second, c.randomId, 0, 0);
        EXPECT_EQ(text(bubble), c.bubble) << c.code << ' ' << c.first << ' ' << c.colour << ' ' << c.second;
    }
}

// A run of one random code keeps its colour where the level says so.
TEST_F(Factories, RunsOfARandomCode) {
    // Slot 1 holds the colours for code 28, which the runs below use.
    LevelXmlSyntax::mirrowenRandomColors[1] = {1, 2, 3, 4, 5, 6};
    auto run = [&](bool global, std::vector<int> codes) {
        LevelXmlSyntax::mirrowenRandomIsGlobal[1] = global;
        // Made before the draws are set, so that a run left by an earlier call cannot lend its
        // colour to this one.
        B::create(1, 0, -1, -1, -1, 0, 0);  // ends what ran before
        std::vector<int> chance, colours;
        // By remainder of 6 these give 0, 0, 0, 1, 1, 1, 2 and so on, so a new colour comes after
        // three draws. Two bubbles that draw for themselves therefore differ, and equal colours
        // prove a kept run.
        for (int i = 0; i < 40; ++i) chance.push_back(6 * i + i / 3);  // moves on with each bubble
        draws(chance);
        for (int code : codes) {
            B::Ptr b = B::create(code, 0, -1, -1, -1, 0, 0);
            // Only the random code is collected; a 1 among the codes serves to break the run.
            if (code == 28) colours.push_back(b->colour);
        }
        return colours;
    };
    auto same = run(true, {28, 28, 28});
    EXPECT_TRUE(same[0] == same[1] && same[1] == same[2]);
    auto fresh = run(true, {28, 1, 28});
    EXPECT_NE(fresh[0], fresh[1]);
    auto each = run(false, {28, 28});
    EXPECT_NE(each[0], each[1]);
}

TEST_F(Factories, Records) {
    // In the third row the draw 0 gives 2, which is already the second colour, so 1 is drawn and
    // gives 6; the last draw, 3, leaves item 11 out, where 2 in the next row adds it. The row with
    // first colour 6 works the other way round: 1 would repeat 6, and 0 gives 2. Item numbers
    // without meaning, 26 and -3, are dropped.
    LevelXmlSyntax::randomColors = {2, 6};
    const struct {
        BubbleConfigData record;
        const char* bubble;
        std::vector<int> chance = {};
    } cases[] = {
        {{1, 2, 0, 1, 3, 0, {}}, "3"},
        {{1, 2, 0, 1, 3, 4, {{I::Ice, -1}, {I::Gem, -1}}}, "3/4 item 1 item 3"},
        {{1, 2, 0, 1, 0, 2, {{I::RandomColour, -1}}}, "6/2 item 12", {0, 1, 3}},
        {{1, 2, 0, 1, 0, 0, {{I::RandomColour, -1}}}, "2 item 11 item 12", {0, 2}},
        {{1, 2, 0, 1, 6, 0, {{I::RandomSecondColour, -1}}}, "6/2 item 13", {1, 0}},
        {{1, 2, 1, 1, 1, 0, {{I::PandaBall, -1}}}, "1 item 14 panda 1"},
        {{1, 2, 0, 1, 1, 0, {{I::Alien, -1}}}, "1 item 22 alien 1"},
        {{1, 2, 0, 1, 1, 0, {{26, -1}, {-3, -1}}}, "1"},
        {{1, 2, 0, 5, 1, 0, {{I::RandomColour, -1}}}, "none"},
    };
    for (const auto& c : cases) {
        draws(c.chance);
        B::Ptr bubble = B::create(c.record);
        EXPECT_EQ(text(bubble), c.bubble);
        EXPECT_TRUE(!bubble || (bubble->col == 1 && bubble->row == 2));
    }
}

TEST_F(Factories, ALevelOfOneColourIsNoTrap) {
    // Drawing until a second colour differs would not end with a single colour to choose from.
    // These calls must return, and with that colour.
    LevelXmlSyntax::randomColors = {4};
    EXPECT_EQ(B::WithColor(4), 4);
    EXPECT_EQ(B::create(29, 0, 0, 0)->colour, 4);
    EXPECT_EQ(B::create(28, 0, 28, 0, -1, 0, 0)->colour, 4);
}

// Else a new one takes the place of another in the levels that players know.
TEST_F(Factories, NoTwoKindsHaveTheSameCode) {
    for (const auto codes : {&Kind::keywordLine, &Kind::tagLine}) {
        // A map for each format, since the same number may mean different things in the two: 17 is
        // a stone in one and a chain link in the other.
        std::map<int, int> kinds;
        // A last code of 0 stands for a single code, which max covers: {17, 0} checks just 17. A
        // first code of 0 is an unused entry and is skipped. When a code is taken, emplace leaves
        // the earlier kind in place and returns it, so the comparison names the clash.
        for (int type = 0; type < BubbleTypes::Count; ++type)
            for (const auto& [first, last] : kindOf(type).*codes)
                for (int code = first; code && code <= std::max(first, last); ++code)
                    EXPECT_EQ(kinds.emplace(code, type).first->second, type) << "code " << code;
    }
}
