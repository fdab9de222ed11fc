/*
 * Drags, taps and steps a scrolling list, and checks what its rows hear, where it rests and what
 * it draws; a last test covers a button and a bar. y grows upwards: unscrolled, row 0 lies at 400
 * to 500 on the screen, and scrolling raises the rows by up to 1000 - 400 = 600. When the list
 * takes a finger over, the pressed row hears a cancel. The glide after a release plays out in
 * further steps.
 */
#include "engine/widgets.h"

#include "engine/painter.h"
#include "engine/stage.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

// A list of 300 x 400 at (100, 100), with ten rows of 100 that are buttons.
class ScrollTest : public testing::Test {
protected:
    ScrollTest() {
        stage::replace(std::make_unique<Scene>());
        view = stage::scene()->make<ScrollView>();
        view->setPosition(100, 100);
        view->setSize({300, 400});
        view->setInnerSize({300, 1000});
        for (int i = 0; i < 10; ++i) {
            Node* row = view->add(std::make_unique<Node>(), 0, std::to_string(i));
            row->setSize({300, 100});
            row->setY(static_cast<float>(900 - 100 * i));
            row->onTouch([this](Node& sender, TouchKind kind) {
                if (kind != TouchKind::Moved) heard += sender.name() + "bmec"[static_cast<int>(kind)] + " ";
            });
        }
    }
    ~ScrollTest() override { stage::clear(); }

    static void steps(int count) {
        while (count-- > 0) stage::step();
    }
    std::string drag(Vec2 from, Vec2 by, int inSteps) {
        heard.clear();
        touch::dispatch(TouchKind::Began, 0, from);
        // With inSteps 0 the loop is skipped, and the division with it, which makes a tap.
        // Otherwise the last move lands on from + by, where the finger lifts.
        for (int i = 1; i <= inSteps; ++i) {
            touch::dispatch(TouchKind::Moved, 0, from + by * (static_cast<float>(i) / static_cast<float>(inSteps)));
            stage::step();
        }
        touch::dispatch(TouchKind::Ended, 0, from + by);
        return heard;
    }
    std::string tap(Vec2 at) { return drag(at, {}, 0); }

    ScrollView* view;
    std::string heard;
};

TEST_F(ScrollTest, TakesADragAwayFromTheButtonUnderIt) {
    EXPECT_EQ(tap({200, 450}), "0b 0e ");
    EXPECT_EQ(drag({200, 450}, {0, 8}, 4), "0b 0e ") << "a finger is never quite still";
    // The lift at (290, 455) is still inside row 0, so its end is due unless the list has taken
    // the finger.
    EXPECT_EQ(drag({200, 450}, {90, 5}, 4), "0b 0e ") << "not along the way of the list";
    EXPECT_EQ(view->percent(), 0);
    EXPECT_EQ(drag({200, 350}, {0, 140}, 10), "1b 1c ");
    EXPECT_GT(view->percent(), 10);

    for (auto& row : view->children()) row->setSwallowsTouches(false);
    view->jumpToPercent(0);
    EXPECT_EQ(drag({200, 350}, {0, 140}, 10), "1b 1c ");
    EXPECT_GT(view->percent(), 10);

    view->jumpToPercent(0);
    view->setInnerSize({300, 400});  // all is seen: nothing to scroll
    // The rows keep their y, so with an inner height of 400 row 6, at y 300, is now the top one.
    // The lift at 370 is outside it, hence a cancel without any scrolling.
    EXPECT_EQ(drag({200, 450}, {0, -80}, 10), "6b 6c ");
    EXPECT_EQ(view->scrolled(), Vec2{});
}

TEST_F(ScrollTest, CutsOffWhatLeavesIt) {
    EXPECT_EQ(tap({200, 550}), "");
    EXPECT_EQ(tap({200, 50}), "");
    view->jumpToPercent(100);
    EXPECT_EQ(view->scrolled(), (Vec2{0, 600}));
    EXPECT_EQ(tap({200, 101}), "9b 9e ");
    // Fully scrolled, row 5 lies at 500 to 600, so only the view's edge at 500 keeps this tap from
    // it.
    EXPECT_EQ(tap({200, 550}), "");
}

TEST_F(ScrollTest, GlidesOnAndComesToRestWithinItsEnds) {
    int moves = 0;
    view->onScroll([&] { ++moves; });
    drag({200, 200}, {0, 100}, 5);
    const float released = view->scrolled().y;
    steps(5);
    EXPECT_GT(view->scrolled().y, released + 20);
    EXPECT_EQ(tap({200, 300}), "") << "a gliding list is caught, not pressed through";
    const float caught = view->scrolled().y;
    steps(60);
    EXPECT_EQ(view->scrolled().y, caught);
    EXPECT_NE(tap({200, 300}), "");

    // Five drags of 900 push far past the 600 there are. The exact compares demand that the list
    // rests right on its end, and the unchanged count that onScroll falls silent there.
    for (float way : {900.0f, -900.0f}) {
        for (int i = 0; i < 5; ++i) drag({200, 300}, {0, way}, 6);
        steps(120);
        EXPECT_EQ(view->percent(), way > 0 ? 100 : 0);
        EXPECT_EQ(view->scrolled().y, way > 0 ? 600 : 0);
        const int before = moves;
        steps(10);
        EXPECT_EQ(moves, before);
    }

    view->run(view->scrollToPercent(0.5f, 50));
    steps(30);
    EXPECT_NEAR(view->percent(), 50, 0.01);
}

TEST_F(ScrollTest, AListInsideAListTakesItsOwnWay) {
    auto* shelf = view->make<ScrollView>();  // over the first row
    shelf->setHorizontal(true);
    shelf->setPosition(0, 900);
    shelf->setSize({300, 100});
    shelf->setInnerSize({900, 100});
    drag({200, 450}, {-60, 20}, 5);
    EXPECT_GT(shelf->scrolled().x, 20);
    EXPECT_EQ(view->scrolled(), Vec2{});
    // Lets the shelf's glide die out, or the next compare could catch it still moving.
    steps(100);
    const Vec2 rested = shelf->scrolled();
    drag({200, 450}, {-20, 60}, 5);
    EXPECT_EQ(shelf->scrolled(), rested);
    EXPECT_GT(view->scrolled().y, 20);
}

// Sees what the innermost clip shows.
class Eye : public Painter {
public:
    void quad(const Texture&, const Vertex (&)[4], Blend, const Shader*) override {}
    void triangles(const Texture&, std::span<const Vertex>, Blend, const Shader*) override {}
    const Texture& white() const override { std::abort(); }
    void pushClip(const Rect& world) override { clips.push_back(world); }
    void popClip() override { clips.pop_back(); }
    // The compares are strict: rectangles that only share an edge do not overlap.
    bool sees(const Rect& r) const override {
        const Rect& c = clips.back();
        return r.x < c.x + c.width && c.x < r.x + r.width && r.y < c.y + c.height && c.y < r.y + r.height;
    }
    bool defer(int, const Node&, const Transform&, Color) override { return false; }
    // The whole screen lies at the bottom of the stack, so back() is valid with no clip pushed,
    // and a size of 1 after drawing shows that pushes and pops balance.
    std::vector<Rect> clips{{0, 0, 720, 1280}};
};

TEST_F(ScrollTest, DrawsOnlyTheRowsInSight) {
    struct Mark : Node {
        explicit Mark(std::string& drawn) : drawn_(drawn) {}
        void draw(Painter& painter, const Transform&, Color tint) const override {
            EXPECT_EQ(static_cast<Eye&>(painter).clips.back(), (Rect{100, 100, 300, 400}));
            // The view's opacity and the mark's multiply: 128 * 128 / 255 is about 64.
            EXPECT_EQ(tint, (Color{255, 255, 255, 64}));
            drawn_ += parent()->name();
        }
        std::string& drawn_;
    };
    std::string drawn;
    for (auto& row : view->children()) row->make<Mark>(drawn)->setOpacity(128);
    view->setOpacity(128);
    Eye eye;
    stage::draw(eye);
    // Row 4 lies at 0 to 100, just under the clip that begins at 100; it is the one beyond.
    EXPECT_EQ(drawn, "01234") << "and one beyond, for what hangs over";
    EXPECT_EQ(eye.clips.size(), 1u);
    drawn.clear();
    view->jumpToPercent(100);
    stage::draw(eye);
    EXPECT_EQ(drawn, "56789");
}

TEST(Widgets, ButtonsFeelOnlyWhenEnabledAndBarsFill) {
    stage::replace(std::make_unique<Scene>());
    auto* button = stage::scene()->make<Button>();
    button->setSize({50, 50});
    button->setAnchor({});
    int taps = 0;
    button->onTouch([&](Node&, TouchKind kind) { taps += kind == TouchKind::Ended; });
    for (bool enabled : {true, false, true}) {
        button->setEnabled(enabled);
        touch::tap({20, 20});
    }
    EXPECT_EQ(taps, 2);

    auto* bar = stage::scene()->make<Bar>();
    bar->setPercent(250);
    EXPECT_EQ(bar->shownPart(), 1);
    bar->setPercent(-3);
    EXPECT_EQ(bar->shownPart(), 0);
    bar->setPercent(0);
    bar->run(sequence({delay(0.5f), bar->percentTo(0.5f, 80)}));
    bar->setPercent(40);  // it starts from what is shown when it begins
    // The run waits 30 steps, then takes 30 from 40 to 80, so step 45 is halfway, at 60. Starting
    // from the 0 shown when run() was called would give 40.
    for (int i = 0; i < 45; ++i) stage::step();
    EXPECT_NEAR(bar->percent(), 60, 0.1);
    stage::clear();
}

}  // namespace
