// What reaches the pixels. The scenes are drawn headless, on a small atlas page made here: a picture "four" of 8 x 8
// pixels with a red, green, blue and white quarter, and "dot", all white.
#include "engine/files.h"
#include "engine/graphics.h"
#include "engine/log.h"
#include "engine/pictures.h"
#include "engine/screen.h"
#include "engine/snapshot.h"
#include "engine/sprite.h"
#include "engine/stage.h"
#include "engine/streak.h"
#include "host/desktop/picture_file.h"

#include <gtest/gtest.h>
#include <zstd.h>

#include <unistd.h>
#include <cstdlib>
#include <filesystem>
#include <fstream>

namespace engine {
// GoogleTest finds this through the namespace of Color, so it has to stand in engine. Without int
// the channels would be printed as characters.
void PrintTo(Color c, std::ostream* out) { *out << int{c.r} << ',' << int{c.g} << ',' << int{c.b}; }
}  // namespace engine

using namespace engine;
namespace fs = std::filesystem;

namespace {

constexpr Color kRed{255, 0, 0}, kGreen{0, 255, 0}, kBlue{0, 0, 255}, kWhite, kBlack{0, 0, 0};

// Each test gets a fresh fixture with its own folder, atlas and scene. The usual course is to put
// nodes into scene(), call look() to draw them, and ask at() for single points; at() shows the
// state of the last look(), not later changes.
class Drawing : public testing::Test {
protected:
    // The order counts: the page and the table must be on disk before pictures::reload(), and the
    // video driver must be chosen before screen::open(). The complaints are forgotten last, so
    // that a test counts those it causes itself.
    Drawing() {
        folder_ = fs::temp_directory_path() / ("drawing_test_" + std::to_string(getpid()));
        fs::create_directories(folder_);
        writePage(kRed);
        write("bad.pixels", "this is no page");
        // After the name come the page, the place and size on it, the scale, the margin at the
        // left and below, the whole size, and four borders. "framed" has 8 pixels at scale 0.4,
        // which makes 20 points. "trimmed" keeps 8 x 8 of a picture of 16 x 16, with 4 points
        // missing at its left and 2 below.
        write("pictures.txt",
              "page\t0\tpage.pixels\t16\t8\n"
              "page\t1\tbad.pixels\t16\t8\n"
              "picture\tfour\t0\t0\t0\t8\t8\t1\t0\t0\t8\t8\t0\t0\t0\t0\n"
              "picture\tframed\t0\t0\t0\t8\t8\t0.4\t0\t0\t20\t20\t8\t8\t8\t8\n"
              "picture\ttrimmed\t0\t0\t0\t8\t8\t1\t4\t2\t16\t16\t0\t0\t0\t0\n"
              "picture\tdot\t0\t10\t2\t4\t4\t1\t0\t0\t4\t4\t0\t0\t0\t0\n"
              "picture\tdamaged\t1\t0\t0\t8\t8\t1\t0\t0\t8\t8\t0\t0\t0\t0\n");
        write("grey.fsh",
              "void main() { vec4 c = texture2D(u_texture, v_texCoord) * v_color;\n"
              "gl_FragColor = vec4(vec3((c.r + c.g + c.b) / 3.0), c.a); }");
        write("broken.fsh", "void main() { gl_FragColor = nonsense; }");
        files::setRoot(folder_);
        pictures::reload();
        setenv("SDL_VIDEODRIVER", "offscreen", 1);
        opened_ = screen::open("test", 720, 1280);
        stage::setDesignSize({720, 1280});
        stage::replace(std::make_unique<Scene>());
        stage::step();
        log::forgetComplaints();
    }
    ~Drawing() override {
        stage::clear();
        screen::close();
        fs::remove_all(folder_);
    }
    // A fatal assertion cannot stand in a constructor, so the result of opening the screen is kept
    // there and checked here, before the test body runs.
    void SetUp() override { ASSERT_TRUE(opened_); }

    // Columns 8 and 9 repeat the colours at the right edge of "four", so that sampling at its edge
    // does not mix in the white beyond. "dot" lies in that white. Tests write the page again with
    // another first colour to learn whether it was read from disk anew.
    void writePage(Color first) {
        std::vector<std::uint32_t> page(16 * 8, packed(kWhite));
        for (int y = 0; y < 8; ++y)
            for (int x = 0; x < 10; ++x)  // with a rim, as the builder makes it
                page[y * 16 + x] = packed(y < 4 ? (x < 4 ? first : kGreen) : (x < 4 ? kBlue : kWhite));
        // The buffer starts at the largest size the compressed page can need and is then cut to
        // what was written.
        std::string bytes(ZSTD_compressBound(page.size() * 4), '\0');
        bytes.resize(ZSTD_compress(bytes.data(), bytes.size(), page.data(), page.size() * 4, 1));
        write("page.pixels", bytes);
    }
    void write(const char* name, const std::string& content) {
        std::ofstream(folder_ / name, std::ios::binary) << content;
    }

    Node& scene() { return *stage::scene(); }
    // 80 x 80 points large, its lower left corner at (100, 100).
    Sprite& sprite(std::string_view picture) {
        auto* made = scene().make<Sprite>(picture);
        made->setSize({80, 80});
        // A sprite is placed by its middle: 140 - 40 = 100. The 8 pixels of "four" become 80
        // points, so each quarter is 40 points wide.
        made->setPosition(140, 140);
        return *made;
    }
    // Draws into a picture of its own, one pixel to a design point, on black, so a point that
    // nothing covers reads as kBlack.
    void look() {
        pixels_ = graphics::drawApart(720, 1280, kBlack, [](Painter& painter) { stage::draw(painter); });
    }
    // Design points count y upwards, rows run down from the top: y = 175 lies in row 1279 - 175 =
    // 1104. Red is the lowest byte of a pixel. Alpha is not read but set to 255, so that the
    // result compares equal to the opaque constants.
    Color at(int x, int y) const {  // design points
        std::uint32_t p = pixels_.at(static_cast<std::size_t>(1279 - y) * 720 + x);
        return {static_cast<std::uint8_t>(p), static_cast<std::uint8_t>(p >> 8), static_cast<std::uint8_t>(p >> 16),
                255};
    }

    fs::path folder_;
    bool opened_ = false;
    std::vector<std::uint32_t> pixels_;
};

TEST_F(Drawing, ASpriteShowsItsPictureInEveryShape) {
    struct Probe {
        int x, y;
        Color color;
    };
    struct Case {
        const char* what;
        const char* picture;
        std::function<void(Sprite&)> change;
        std::vector<Probe> seen;
    };
    // One point in each quarter, 5 points from the corner, and four points just outside the edges,
    // as the sprite covers 100 to 179.
    const std::vector<Probe> plain{{105, 175, kRed},  {175, 175, kGreen}, {105, 105, kBlue}, {175, 105, kWhite},
                                   {99, 140, kBlack}, {180, 140, kBlack}, {140, 99, kBlack}, {140, 180, kBlack}};
    // The bar is cut at 100 + 0.75 * 80 = 160, so 155 is seen and 162 is not. A ring opens
    // clockwise from the top: a quarter fills the upper right, and five eighths end at 225
    // degrees, on the diagonal to the lower left corner, with (130, 105) before it and (103, 110)
    // behind it. "trimmed" is drawn 5 times as large, so its margins are 20 and 10 points and its
    // pixels cover 120 to 160 by 110 to 150.
    const Case cases[] = {
        {"plain", "four", [](Sprite&) {}, plain},
        {"flipped in x", "four", [](Sprite& s) { s.setFlip(true, false); }, {{105, 175, kGreen}, {175, 105, kBlue}}},
        {"flipped in y", "four", [](Sprite& s) { s.setFlip(false, true); }, {{105, 175, kBlue}, {175, 105, kGreen}}},
        {"mirrored", "four", [](Sprite& s) { s.setScale(-1, 1); }, {{105, 175, kGreen}, {175, 105, kBlue}}},
        {"a quarter turn clockwise",
         "four",
         [](Sprite& s) { s.setRotation(90); },
         {{175, 175, kRed}, {175, 105, kGreen}}},
        {"scale 0", "four", [](Sprite& s) { s.setScale(0); }, {{140, 140, kBlack}}},
        {"a bar of three quarters",
         "four",
         [](Sprite& s) { s.setShownPart(0.75f); },
         {{105, 175, kRed}, {155, 175, kGreen}, {162, 175, kBlack}}},
        {"an empty bar", "four", [](Sprite& s) { s.setShownPart(0); }, {{101, 175, kBlack}}},
        {"a ring of a quarter",
         "four",
         [](Sprite& s) { s.setShownTurn(0.25f); },
         {{175, 175, kGreen}, {175, 135, kBlack}, {105, 175, kBlack}}},
        {"a ring of five eighths",
         "four",
         [](Sprite& s) { s.setShownTurn(0.625f); },
         {{175, 105, kWhite}, {130, 105, kBlue}, {103, 110, kBlack}, {105, 175, kBlack}}},
        {"a margin that was cut off",
         "trimmed",
         [](Sprite&) {},  // 4 of 16 points left, 2 below
         {{118, 140, kBlack},
          {122, 112, kBlue},
          {158, 148, kGreen},
          {162, 140, kBlack},
          {140, 108, kBlack},
          {140, 152, kBlack}}},
        {"a frame of 8 points that does not stretch", "framed", [](Sprite&) {}, plain},
        {"smaller than its frame",
         "framed",
         [](Sprite& s) {
             // Two borders of 8 points do not fit into 8, yet the sprite must stay within its
             // size, 136 to 144, and still show its corners.
             s.setSize({8, 8});
         },
         {{137, 143, kRed}, {142, 137, kWhite}, {145, 140, kBlack}}},
    };
    for (const Case& c : cases) {
        Sprite& s = sprite(c.picture);
        c.change(s);
        look();
        for (const Probe& p : c.seen) EXPECT_EQ(at(p.x, p.y), p.color) << c.what << " at " << p.x << ',' << p.y;
        // The sprite has to be gone before the next case, or it would show where that case expects
        // black.
        s.remove();
        stage::step();
    }
    EXPECT_TRUE(log::complaints().empty());
}

TEST_F(Drawing, ColourAndOpacityReachTheChildrenAndLightAddsUp) {
    scene().make<ColorBox>(Color{100, 100, 100}, Size{720, 1280});
    Sprite& parent = sprite("dot");
    parent.setColor({200, 255, 0});
    parent.setOpacity(128);
    auto* child = parent.make<ColorBox>(Color{255, 100, 255}, Size{10, 10});
    // Children are placed from the lower left corner of their parent, so the box covers 50 to 60
    // by 100 to 110, outside the parent itself.
    child->setPosition(-50, 0);
    Sprite& light = sprite("dot");
    light.setPosition(340, 140);
    light.setColor({50, 0, 200});
    light.setBlend(Blend::Additive);
    look();
    auto near = [](Color a, Color b) { return abs(a.r - b.r) < 3 && abs(a.g - b.g) < 3 && abs(a.b - b.b) < 3; };
    // Opacity 128 is about one half: 200 / 2 + 100 / 2 = 150 for red, 255 / 2 + 50 = 178 for
    // green. The child's colour is first multiplied by its parent's, giving (200, 100, 0), and
    // then takes the same half. Additive light skips the mixing: 100 + 50 = 150, and 100 + 200
    // stops at 255.
    EXPECT_PRED2(near, at(140, 140), (Color{150, 178, 50}));
    EXPECT_PRED2(near, at(55, 105), (Color{150, 100, 50}));
    EXPECT_PRED2(near, at(340, 140), (Color{150, 100, 255}));
}

TEST_F(Drawing, GlobalZBeatsTheTree) {
    auto* below = sprite("dot").make<ColorBox>(kRed, Size{40, 80});
    scene().make<ColorBox>(kBlue, Size{200, 150})->setPosition(100, 100);
    // The first child is the white dot, which the blue box covers by its place in the tree. Its
    // green child must come out above the blue all the same.
    auto* above = scene().children().front()->make<ColorBox>(kGreen, Size{40, 40});
    below->setGlobalZ(-1);
    above->setGlobalZ(1);
    look();
    EXPECT_EQ(at(110, 110), kGreen);
    EXPECT_EQ(at(110, 170), kBlue);
    // With the blue box hidden, the dot's own white is seen at this point and not the red child.
    scene().children().back()->setVisible(false);
    look();
    EXPECT_EQ(at(110, 170), kWhite) << "what has a z below 0 lies under its own parent, too";
}

TEST_F(Drawing, WhatComesNearerGrowsAroundTheMiddle) {
    auto* box = scene().make<ColorBox>(kWhite, Size{100, 100});
    box->setPosition(310, 590);
    look();
    EXPECT_EQ(at(310, 590), kWhite);
    EXPECT_EQ(at(309, 590), kBlack);
    // The box spans 310 to 410 by 590 to 690, so its middle is that of the screen, (360, 640). To
    // reach (300, 580) its edge must move from 50 to 60 points from there, which takes a growth of
    // at least 1.2.
    box->setDepth(300);
    look();
    EXPECT_EQ(at(300, 580), kWhite);
}

TEST_F(Drawing, AScreenFullOfSpritesGoesOutInOneCall) {
    // 20000 sprites have 80000 corners, and 16 bits end at 65535. Both pictures used here lie on
    // the same page, so no change of texture forces another call.
    for (int i = 0; i < 20000; ++i) {  // more corners than 16 bits count
        Sprite& small = sprite("four");
        small.setSize({4, 4});
        small.setPosition(static_cast<float>(i % 700), 600);
    }
    Sprite& last = sprite("dot");
    sprite("dot").setPosition(-500, 0);
    screen::draw();
    EXPECT_LE(screen::drawCalls(), 2);
    look();
    EXPECT_EQ(at(140, 140), kWhite);
    // Hiding the late sprite must turn its place black, which proves that the white came from its
    // own corners and not from some earlier sprite's.
    last.setVisible(false);
    look();
    EXPECT_EQ(at(140, 140), kBlack);
}

TEST_F(Drawing, MissingAndDamagedPicturesAreMarkedAndNamed) {
    Sprite& missing = sprite("nowhere.png");
    EXPECT_EQ(missing.size(), (Size{80, 80}));
    look();
    EXPECT_NE(at(120, 150), kBlack);
    ASSERT_EQ(log::complaints().size(), 1u);
    EXPECT_NE(log::complaints()[0].find("nowhere.png"), std::string::npos);

    Sprite& kept = sprite("four");
    kept.setPosition(340, 140);
    // A failed setPicture() returns false and leaves the old picture in place, so "four" is still
    // there to be seen below.
    EXPECT_FALSE(kept.setPicture("gone.png"));
    Sprite& damaged = sprite("damaged");
    damaged.setPosition(540, 140);
    look();
    EXPECT_EQ(at(305, 175), kRed);
    EXPECT_EQ(at(540, 140), (Color{255, 0, 255}));
    ASSERT_EQ(log::complaints().size(), 3u);
    // The complaints come in order: nowhere.png, gone.png, and then the page file that could not
    // be read, named instead of the picture on it.
    EXPECT_NE(log::complaints()[2].find("bad.pixels"), std::string::npos);
}

// The file on disk changes; who sees that has read it again.
TEST_F(Drawing, APageGoesWhenNothingOnItIsDrawnForTenSecondsAndComesBack) {
    Sprite& shown = sprite("four");
    // Lets time pass at 60 steps a second but draws just once in each second and once at the end,
    // which is enough to show that a visible page is in use.
    auto play = [](int seconds) {
        for (int i = 0; i < seconds * 60; ++i) {
            stage::step();
            if (i % 60 == 0) screen::draw();
        }
        screen::draw();
    };
    look();
    // The red page is already loaded by now. From here on red means that it was kept, and blue
    // that it was dropped and read again.
    writePage(kBlue);
    play(12);
    look();
    EXPECT_EQ(at(105, 175), kRed) << "it was drawn all the time";
    shown.setVisible(false);
    play(9);
    shown.setVisible(true);
    look();
    EXPECT_EQ(at(105, 175), kRed);
    shown.setVisible(false);
    play(11);
    shown.setVisible(true);
    look();
    EXPECT_EQ(at(105, 175), kBlue);
}

TEST_F(Drawing, WhenMemoryIsShortOnlyThePagesOfTheLastFrameStay) {
    Sprite& shown = sprite("four");
    look();
    writePage(kBlue);
    // The visible round must come first: once the blue page has been read, red can no longer show
    // that a page was kept. In the second round the last frame does not need the page, so
    // keepOnlySeen() drops it and the next look() reads the new file.
    for (bool visible : {true, false}) {
        shown.setVisible(visible);
        stage::step();
        screen::draw();
        pictures::keepOnlySeen();
        shown.setVisible(true);
        look();
        EXPECT_EQ(at(105, 175), visible ? kRed : kBlue);
    }
}

TEST_F(Drawing, ShadersChangeTheLookAndABrokenOneDoesNot) {
    sprite("four").setShader(loadShader("grey.fsh"));
    Sprite& plain = sprite("four");
    plain.setPosition(340, 140);
    plain.setShader(loadShader("broken.fsh"));
    EXPECT_EQ(loadShader("nowhere.fsh"), nullptr);
    look();
    // The red quarter turns grey: (255 + 0 + 0) / 3 = 85. The sprite with the broken shader keeps
    // its plain colours, and the two complaints are for the broken and the missing file.
    EXPECT_EQ(at(105, 175), (Color{85, 85, 85}));
    EXPECT_EQ(at(305, 175), kRed);
    EXPECT_EQ(log::complaints().size(), 2u);
}

TEST_F(Drawing, TheSameSceneGivesTheSameFileAlsoAfterTheContextWasLost) {
    sprite("four").setRotation(30);
    sprite("nowhere.png").setShader(loadShader("grey.fsh"));
    Node* shown[] = {scene().children().front().get()};
    scene().add(snapshot(shown))->setPosition(200, 200);
    auto file = [&](const char* name) {
        EXPECT_TRUE(host::savePicture(folder_ / name));
        std::ifstream in(folder_ / name, std::ios::binary);
        return std::string(std::istreambuf_iterator<char>(in), {});
    };
    std::string before = file("a.png");
    // After this the page, the shader and the snapshot must all be made again, and the second file
    // has to match the first byte for byte. The check on the size keeps two empty files from
    // passing as equal.
    screen::contextLost();
    EXPECT_GT(before.size(), 1000u);
    EXPECT_EQ(before, file("b.png"));
}

TEST_F(Drawing, ASnapshotShowsCoveredNodesInTheirPlace) {
    Node& holder = *scene().make<Node>();
    holder.setPosition(200, 300);
    holder.setScale(2);
    holder.setColor({255, 0, 0});
    auto* box = holder.make<ColorBox>(kWhite, Size{50, 50});
    scene().make<ColorBox>(kBlack, Size{720, 1280});
    // A null among the nodes is allowed.
    Node* shown[] = {box, nullptr};
    Node* picture = scene().add(snapshot(shown));
    // The holder is removed before the first look(), so what is seen comes from the snapshot
    // alone. It must have kept the holder's place, scale and colour: 50 points doubled cover 200
    // to 299 by 300 to 399, and the white box is red.
    holder.remove();
    stage::step();
    look();
    EXPECT_EQ(at(200, 300), kRed);
    EXPECT_EQ(at(299, 399), kRed);
    EXPECT_EQ(at(199, 300), kBlack);
    EXPECT_EQ(at(300, 399), kBlack);
    EXPECT_EQ(picture->size(), stage::designSize());
}

TEST_F(Drawing, AMirrorShowsCoveredNodesAsTheyMove) {
    auto* box = scene().make<ColorBox>(kRed, Size{50, 50});
    scene().make<ColorBox>(kBlack, Size{720, 1280});
    auto* mirror = scene().make<Mirror>();
    // The mirror's own position must not shift what it shows: the box appears at (200, 300), not
    // at (207, 307).
    mirror->setPosition(7, 7);
    mirror->show({box});
    box->setPosition(200, 300);
    look();
    EXPECT_EQ(at(200, 300), kRed);
    EXPECT_EQ(at(199, 300), kBlack);
    // No step runs between this and the next look(), so the mirror has to let go of a removed node
    // at once.
    box->remove();
    look();
    EXPECT_EQ(at(200, 300), kBlack);
}

TEST_F(Drawing, AStreakFollowsAndStartsAfreshWhenShownAgain) {
    auto* streak = scene().make<Streak>(0.5f, 5.0f, 20.0f, kWhite, "dot");
    auto fly = [&](float from, float y) {
        for (int i = 0; i <= 10; ++i) {
            streak->setPosition(from + static_cast<float>(i) * 10, y);
            stage::step();
        }
    };
    fly(100, 200);
    look();
    EXPECT_GT(at(190, 200).r, 200);
    EXPECT_GT(at(190, 200).r, at(130, 200).r) << "the older end is fainter";
    EXPECT_EQ(at(190, 220), kBlack);

    // The streak is never drawn or stepped while hidden, so it must notice the change itself.
    // Otherwise a line would run from its last place, (200, 200), to (100, 800), and the middle of
    // that line is (150, 500), the point checked below.
    streak->setVisible(false);
    streak->setPosition(100, 800);
    streak->setVisible(true);  // within one step
    fly(100, 800);
    look();
    EXPECT_GT(at(190, 800).r, 200);
    EXPECT_EQ(at(150, 500), kBlack) << "no line from the old place";

    // 40 steps are two thirds of a second, longer than the 0.5 the streak was made with.
    for (int i = 0; i < 40; ++i) stage::step();
    look();
    EXPECT_EQ(at(190, 800), kBlack) << "what stands still has no trail";
}

TEST_F(Drawing, AWideWindowHasThePictureInItsMiddle) {
    ASSERT_TRUE(screen::open("wide", 1280, 640));
    screen::keepShape();
    scene().add(std::make_unique<ColorBox>(kRed, stage::designSize()));
    screen::draw();
    // The design of 720 x 1280 fits the height of 640 at half size, so it is 360 pixels wide and
    // covers 460 to 820. The probes lie 10 pixels to either side of both edges.
    for (const auto& [x, color] : {std::pair{450, kBlack}, {470, kRed}, {810, kRed}, {830, kBlack}}) {
        std::uint32_t pixel = 0;
        glReadPixels(x, 320, 1, 1, GL_RGBA, GL_UNSIGNED_BYTE, &pixel);
        EXPECT_EQ(pixel, packed(color)) << x;
    }
    EXPECT_EQ(screen::designPoint(0.5f, 0.5f), (Vec2{360, 640}));
    // Window fractions count from the upper left and design points from the lower left, so 1 at
    // the bottom becomes y = 0. Points beside the picture are not clamped: x = 0.25 is pixel 320
    // and gives (320 - 460) * 2 = -280.
    EXPECT_EQ(screen::designPoint(460 / 1280.0f, 1), (Vec2{0, 0}));
    EXPECT_LT(screen::designPoint(0.25f, 1).x, 0);
}

TEST_F(Drawing, SizesAreKnownWithoutAScreen) {
    screen::close();
    Sprite& s = *scene().make<Sprite>("trimmed");
    // The size comes from the table, not from a loaded page, and is the whole 16 x 16 with the
    // margin that was cut off.
    EXPECT_EQ(s.size(), (Size{16, 16}));
    Node* shown[] = {&s};
    EXPECT_EQ(snapshot(shown)->size(), stage::designSize());
    screen::draw();
    EXPECT_FALSE(host::savePicture(folder_ / "none.png"));
}

}  // namespace
