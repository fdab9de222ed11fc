/*
 * Measures and shapes text without any stage or painter, since a label is expected to know its
 * size as soon as its text is set. The fixture points the file layer at the content folder and
 * empties the complaint log before each test, so a test can count complaints exactly. Sizes are
 * compared with one another or with wide ranges rather than with exact pixels.
 */
#include "engine/label.h"

#include "engine/files.h"
#include "engine/fonts.h"
#include "engine/log.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

struct Labels : testing::Test {
    void SetUp() override {
        files::setRoot(CONTENT_FOLDER);
        log::forgetComplaints();
    }

    // Builds a new label for each call, so nothing of an earlier measurement can reach the next
    // one.
    Size sizeOf(std::string_view text, std::string_view font = WesternFont) {
        Label label;
        label.setFont(font);
        label.setFontSize(50);
        label.setText(text);
        return label.size();
    }
};

}  // namespace

TEST_F(Labels, KnowTheirSizeAtOnceAndWithoutAScreen) {
    Size one = sizeOf("Play");
    EXPECT_GT(one.width, 60);
    EXPECT_LT(one.width, 150);
    EXPECT_GT(one.height, 50);

    const struct {
        const char* text;
        float width, height;
    } cases[] = {{"", 0, 0},
                 {"Play  ", one.width, one.height},  // spaces at the end would push a centred text aside
                 {"Play\r", one.width, one.height},
                 {"Play\nPl", one.width, 2 * one.height},
                 {"Play\n", one.width, 2 * one.height}};
    for (const auto& c : cases) EXPECT_EQ(sizeOf(c.text), (Size{c.width, c.height})) << c.text;
    EXPECT_EQ(log::complaints().size(), 0u);
}

TEST_F(Labels, StayOnTheirMiddleWhenTheTextGrows) {
    Label label;
    label.setAnchor({0.5f, 0.5f});
    label.setPosition(100, 100);
    for (const char* text : {"9", "10", "123,456"}) {
        label.setText(text);
        // The label has no parent, so its own middle in world coordinates must be the position it
        // was given, however wide the text gets.
        Vec2 middle = label.toWorld({label.size().width / 2, label.size().height / 2});
        EXPECT_NEAR(middle.x, 100, 0.01) << text;
        EXPECT_NEAR(middle.y, 100, 0.01) << text;
    }
}

TEST_F(Labels, AreShapedAsEachScriptAsks) {
    const Font& font = Font::find(WesternFont);
    auto glyphs = [&](std::string_view text) { return font.shape(text).glyphs; };
    // front() and back() on an empty list would be undefined, so a font that yields no glyphs
    // stops the test here.
    ASSERT_FALSE(glyphs("1").empty());

    EXPECT_EQ(glyphs("العب 12").front().glyph, glyphs("1").front().glyph) << "Arabic runs to the left, numbers stay";
    EXPECT_EQ(glyphs("Play العب").front().glyph, glyphs("P").front().glyph) << "an English line with Arabic in it";
    EXPECT_NE(glyphs("عع").front().glyph, glyphs("ع").front().glyph) << "Arabic letters join";
    EXPECT_EQ(glyphs("कि").back().glyph, glyphs("क").back().glyph) << "this Hindi vowel stands before its letter";
    EXPECT_FLOAT_EQ(font.shape("ที่").width, font.shape("ท").width) << "Thai marks take no room";
}

TEST_F(Labels, ShowWhatIsMissingAndSaySoOnce) {
    EXPECT_EQ(sizeOf("Play", "scroll/none.ttf"), sizeOf("Play"));
    EXPECT_GT(sizeOf("\U00013000").width, 0);  // no font has hieroglyphs: a box
    sizeOf("\U00013000", "scroll/none.ttf");
    // Bytes that are no valid UTF-8 draw nothing, but the line keeps its height.
    EXPECT_EQ(sizeOf("\xff\xfe"), (Size{0, sizeOf("x").height}));
    // The missing font and the hieroglyph were each asked for twice, yet three complaints are all
    // there may be.
    EXPECT_EQ(log::complaints().size(), 3u);
}
