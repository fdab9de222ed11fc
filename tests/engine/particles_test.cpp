/*
 * Runs particle effects on a real stage, writing each effect file itself, and watches them through
 * count() and through a painter that records quads. One step is a sixtieth of a second, so rates,
 * lives and speeds from the files can be turned into exact numbers of steps. The fixture's order
 * counts: the root folder and the files have to be there before the pictures are read, and the
 * stage needs a scene before an effect is added.
 */
#include "engine/particles.h"

#include "engine/chance.h"
#include "engine/files.h"
#include "engine/log.h"
#include "engine/painter.h"
#include "engine/pictures.h"
#include "engine/stage.h"

#include <gtest/gtest.h>

#include <unistd.h>
#include <filesystem>
#include <fstream>

using namespace engine;
namespace fs = std::filesystem;

namespace {

// Takes note of where the middle of each quad lies.
class Places : public Painter {
public:
    void quad(const Texture&, const Vertex (&c)[4], Blend, const Shader*) override {
        // c[0] and c[2] are opposite corners, so their mean is the middle even when the quad is
        // turned.
        seen.push_back({(c[0].x + c[2].x) / 2, (c[0].y + c[2].y) / 2});
    }
    void triangles(const Texture&, std::span<const Vertex>, Blend, const Shader*) override {}
    const Texture& white() const override { return page_; }
    void pushClip(const Rect&) override {}
    void popClip() override {}
    // Claims to see everything, so that no quad is left out for lying outside a screen.
    bool sees(const Rect&) const override { return true; }
    bool defer(int, const Node&, const Transform&, Color) override { return false; }
    std::vector<Vec2> seen;

private:
    PixelPage page_{1, 1};
};

class ParticlesTest : public testing::Test {
protected:
    ParticlesTest() {
        folder_ = fs::temp_directory_path() / ("particles_test_" + std::to_string(getpid()));
        fs::create_directories(folder_);
        files::setRoot(folder_);
        // The effects below name the picture "dot", so it has to be listed before
        // pictures::reload() reads this file.
        write("pictures.txt", "page\t0\tpage\t8\t8\npicture\tdot\t0\t0\t0\t8\t8\t1\t0\t0\t8\t8\t0\t0\t0\t0\n");
        write("burst", R"(<particles picture="dot"><emit seconds="0.1" burst="5" rate="60" x="0~50" y="0~50"/>
                          <move life="0.5"/></particles>)");
        write("attached", R"(<particles picture="dot" stays="no"><emit burst="1"/><move life="9"/></particles>)");
        write("falling", R"(<particles picture="dot"><emit seconds="0" burst="1"/>
                            <move life="9" angle="90" speed="60" gravity="-120"/></particles>)");
        pictures::reload();
        stage::replace(std::make_unique<Scene>());
        stage::step();
        // Drops whatever the setting up complained about, so the tests see only their own
        // complaints.
        log::forgetComplaints();
    }
    ~ParticlesTest() override {
        stage::clear();
        fs::remove_all(folder_);
    }
    void write(const char* name, const std::string& text) { std::ofstream(folder_ / name) << text; }
    // The scene owns the effect, which may remove itself when done; the handle then turns empty,
    // where a plain pointer would dangle. It is empty from the start if the file could not be
    // loaded.
    Handle<Particles> effect(const char* file) {
        auto* made = stage::scene()->add(Particles::create(file));
        if (made) made->setPosition(100, 100);
        return made;
    }
    std::vector<Vec2> places() {
        Places painter;
        stage::draw(painter);
        return painter.seen;
    }
    void steps(int count) {
        while (count-- > 0) stage::step();
    }

    fs::path folder_;
};

TEST_F(ParticlesTest, EmitForTheirTimeThenGo) {
    auto burst = effect("burst");
    steps(1);
    // The burst of 5 and one sixtieth of 60 a second: 6. Emission lasts 0.1 seconds, 6 steps, so
    // the total ends at 5 + 6 = 11.
    EXPECT_EQ(burst->count(), 6);
    steps(10);
    EXPECT_EQ(burst->count(), 11);
    // A particle lives 0.5 seconds, 30 steps, so the last of them has died by now and the effect
    // may go.
    steps(40);
    EXPECT_FALSE(burst) << "removes itself";

    auto kept = effect("burst");
    kept->setRemoveWhenDone(false);
    steps(50);
    ASSERT_TRUE(kept);
    EXPECT_EQ(kept->count(), 0);
    kept->restart();
    // A negative time means without end. At 60 a second and half a second of life about 30 are
    // alive at once, and the opening burst is long gone after 600 steps.
    kept->setEmission(-1);
    steps(600);
    EXPECT_NEAR(kept->count(), 30, 1) << "half a second's worth, for ever";
    kept->stop();
    // No new ones come after stop(), and the youngest needs 30 steps to die.
    steps(31);
    EXPECT_EQ(kept->count(), 0);
}

TEST_F(ParticlesTest, FlyAsTheFileSays) {
    effect("falling");
    // The first step emits, so this is one second of flight. An angle of 90 points to the right: x
    // = 100 + 60. Gravity pulls y down by half of 120, from 100 to 40.
    steps(61);
    ASSERT_EQ(places().size(), 1u);
    EXPECT_NEAR(places()[0].x, 160, 1);
    EXPECT_NEAR(places()[0].y, 40, 2);
}

TEST_F(ParticlesTest, StayBehindUnlessTheyBelongToTheNode) {
    // After the node has moved, "falling" is still where it was born, plus one step of flight (60
    // / 60 = 1), while "attached" has gone along to 500.
    for (auto [file, x] : {std::pair{"falling", 101.0f}, std::pair{"attached", 500.0f}}) {
        auto node = effect(file);
        steps(1);
        node->setPosition(500, 100);
        steps(1);
        ASSERT_EQ(places().size(), 1u);
        EXPECT_NEAR(places()[0].x, x, 0.1f) << file;
        // Taken away so that the next round finds a single quad again.
        node->remove();
        steps(1);
    }
}

TEST_F(ParticlesTest, RepeatExactlyAndLeaveTheGamesChanceAlone) {
    std::vector<Vec2> seen[2];
    for (auto& run : seen) {
        stage::clear();
        stage::replace(std::make_unique<Scene>());
        chance::fix(7);
        int first = chance::rand();
        // Fixed again, so the next number has to be first. If the particles drew from the game's
        // chance, the check after their five steps would see a later number.
        chance::fix(7);
        effect("burst");
        steps(5);
        run = places();
        EXPECT_EQ(chance::rand(), first);
    }
    EXPECT_FALSE(seen[0].empty());
    EXPECT_EQ(seen[0], seen[1]);
}

TEST_F(ParticlesTest, AFileThatAsksForABillionGetsWhatAPhoneCanDraw) {
    // 3e38 fits no whole number type in common use, and the file's own limit of 1e9 is no help, so
    // the engine's own ceiling has to hold.
    write("flood", "<particles picture='dot'><emit rate='1e9' burst='3e38' most='1e9'/><move life='9'/></particles>");
    auto flood = effect("flood");
    steps(3);
    EXPECT_EQ(flood->count(), 10000);
}

TEST_F(ParticlesTest, FaultsInAFileAreNamedWithTheirLine) {
    const struct {
        const char *name, *text, *complaint;
        bool loads;
    } cases[] = {
        {"torn", "<particles", "torn:", false},
        {"other", "<layout/>", "expected <particles>", false},
        {"typo", "<particles picture='dot'>\n<emit burts='3'/></particles>", "typo:2: <emit> has no burts", true},
        {"number", "<particles picture='dot'><emit burst='3~x'/></particles>", "number:1:", true},
        {"colour", "<particles picture='dot'><start color='#12'/></particles>", "colour:1:", true},
        {"sign", "<particles picture='dot'><start color='#-12345'/></particles>", "sign:1:", true},
        {"blank", "<particles/>", "expected a picture", true},
    };
    for (const auto& c : cases) {
        log::forgetComplaints();
        write(c.name, c.text);
        EXPECT_EQ(Particles::create(c.name) != nullptr, c.loads) << c.name;
        // Guards the access to the first complaint in the next line.
        ASSERT_FALSE(log::complaints().empty()) << c.name;
        EXPECT_NE(log::complaints()[0].find(c.complaint), std::string::npos) << log::complaints()[0];
    }
    EXPECT_EQ(Particles::create("nowhere"), nullptr);
}

}  // namespace
