// When a lesson comes, what stays stored, and where its tap goes. tests/play/lessons.play plays those of the levels.
#include "game/lessons/guide_overlay.h"

#include "engine/files.h"
#include "engine/notify.h"
#include "engine/stage.h"
#include "game/shell/quit_game.h"
#include "host/desktop/screen_door.h"
#include "tests/new_player.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

// Checks when ThatGuideSinger shows a GuideStep and where a tap goes then. progress holds the
// stored step and pressed counts the button's presses. Both live outside the fixture because the
// plain functions in kProgress cannot capture anything, so the constructor sets them to 0 before
// each test.
int progress = 0, pressed = 0;
constexpr GuideStep::Progress kProgress{[] { return progress; }, [](int step) { progress = step; }};
// Due when progress is 1, and showing it moves progress to 2.
constexpr GuideStep kSecond{.progress = &kProgress, .due = 1, .says = "3"};

class Lessons : public NewPlayer {
protected:
    Lessons() {
        progress = pressed = 0;
        target = button(*stage::scene());
        lesson = stage::scene()->add(ThatGuideSinger::create(), 1);
    }

    static Node* button(Node& parent) {
        Node* made = parent.make<Node>();
        made->setPosition(300, 500);
        made->setAnchor({0.5f, 0.5f});
        made->setSize({80, 80});
        // Only a lift counts, so a cancelled touch presses nothing.
        made->onTouch([](Node&, TouchKind kind) { pressed += kind == TouchKind::Ended; });
        return made;
    }

    Node* target;
    ThatGuideSinger* lesson;
};

TEST_F(Lessons, ComeWhenTheyAreDueAndNothingIsInTheWay) {
    EXPECT_FALSE(lesson->tryShow(kSecond, {target})) << "the first has not been shown";
    progress = 1;
    Node* popUp = show<LayerQuitFlag>(*stage::scene(), "quit");
    EXPECT_FALSE(lesson->tryShow(kSecond, {target})) << "a pop-up covers it";
    EXPECT_EQ(progress, 1) << "so it will come later";
    EXPECT_TRUE(lesson->tryShow(kSecond, {button(*popUp)})) << "on the pop-up itself";
    EXPECT_EQ(progress, 2) << "stored before anybody has tapped";
    progress = 1;
    EXPECT_FALSE(lesson->tryShow(kSecond, {target})) << "another lesson is up";

    // The new lesson is made while the old scene may still be there. When the old one goes, it
    // must not clear an instance that is no longer its own.
    stage::replace(std::make_unique<Scene>());
    auto* next = stage::scene()->add(ThatGuideSinger::create());
    EXPECT_EQ(ThatGuideSinger::instance, next);
    stage::step();
    EXPECT_EQ(ThatGuideSinger::instance, next) << "the old scene has gone since";
    next->remove();
    stage::step();
    EXPECT_EQ(ThatGuideSinger::instance, nullptr);
}

TEST_F(Lessons, PassTheTapOnOrKeepIt) {
    Node listener;
    int told = 0;
    notify::observe(listener, "guide_taped", [&] { ++told; });
    // The button covers 260 to 340 by 460 to 540, so (500, 500) misses it and the lesson stays.
    // With a reach of {100, 100} even a tap at (600, 1200) presses it. Ends closes the lesson
    // without a press.
    const struct {
        GuideStep step;
        Vec2 tap;
        int pressed;
        bool ends;
    } cases[] = {
        {{.says = "3"}, {300, 500}, 1, true},
        {{.says = "3"}, {500, 500}, 0, false},
        {{.says = "3", .reach = {100, 100}}, {600, 1200}, 1, true},
        {{.says = "3", .tap = GuideStep::Ends, .reach = {100, 100}}, {300, 500}, 0, true},
    };
    for (const auto& one : cases) {
        pressed = told = 0;
        // Hidden first, since tryShow() refuses while another lesson is up, and the second row
        // leaves it up.
        lesson->setVisible(false);
        ASSERT_TRUE(lesson->tryShow(one.step, {target}));
        // A touch that is cancelled must not end the lesson.
        touch::dispatch(TouchKind::Began, 0, one.tap);
        touch::dispatch(TouchKind::Cancelled, 0, one.tap);
        EXPECT_TRUE(lesson->visible());
        touch::tap(one.tap);
        EXPECT_EQ(pressed, one.pressed);
        EXPECT_EQ(told, one.pressed);
        EXPECT_EQ(lesson->visible(), !one.ends);
    }
    // The observer holds told by reference, so it must be gone before told is.
    notify::forget(listener);

    lesson->setVisible(false);
    ASSERT_TRUE(lesson->tryShow({.says = "3"}, {target}));
    target->setPosition(300, -500);
    stage::step();
    EXPECT_FALSE(lesson->visible()) << "what it pointed at has flown off, so nobody could end it";
}

}  // namespace
