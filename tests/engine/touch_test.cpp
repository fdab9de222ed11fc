/*
 * Feeds fingers to the stage and checks which nodes and listeners hear of them, and in what order.
 * Handlers append a name and a letter to one string, heard, which is compared whole, so order,
 * repeats and silence all count. Touches go in as complete taps or as single events with a finger
 * number, and steps of the stage let time pass, 60 to the second. Later tests ask when a tap
 * counts after something new has appeared; touch state outlives a round of their loops, so
 * forgetAll() starts each round.
 */
#include "engine/meant.h"
#include "engine/stage.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

class TouchTest : public testing::Test {
protected:
    TouchTest() { stage::replace(std::make_unique<Scene>()); }
    ~TouchTest() override { stage::clear(); }

    // A button of 100 x 100 that writes down what it feels: began, moved, ended, cancelled.
    Node* button(const std::string& name, Node* parent = stage::scene(), int z = 0) {
        // The default parent is looked up at each call, so a button made after stage::replace()
        // goes to the new scene.
        Node* node = parent->add(std::make_unique<Node>(), z, name);
        node->setSize({100, 100});
        // The kind's value picks the letter, so "bmec" must keep the order of TouchKind.
        node->onTouch(
            [this](Node& sender, TouchKind kind) { heard += sender.name() + "bmec"[static_cast<int>(kind)] + " "; });
        return node;
    }
    std::string tap(Vec2 at = {50, 50}) {
        heard.clear();
        touch::tap(at);
        return heard;
    }
    std::string heard;
};

constexpr auto Began = TouchKind::Began, Moved = TouchKind::Moved, Ended = TouchKind::Ended;

TEST_F(TouchTest, WhatIsDrawnLastFeelsFirst) {
    Node* low = button("low");
    Node* group = stage::scene()->make<Node>();
    Node* high = button("high", group);
    const std::string lowOnly = "lowb lowe ", highOnly = "highb highe ";

    const struct {
        const char* what;
        // All cases share the same nodes, so undo must restore just what change set, or the next
        // case starts from a different tree.
        std::function<void()> change, undo;
        const std::string& feels;
    } cases[] = {
        {"the younger sibling", [] {}, [] {}, highOnly},
        {"z before age", [&] { low->setZ(1); }, [&] { low->setZ(0); }, lowOnly},
        {"global z before all", [&] { low->setGlobalZ(1); }, [&] { low->setGlobalZ(0); }, lowOnly},
        {"global z below all", [&] { group->setGlobalZ(-1); }, [&] { group->setGlobalZ(0); }, lowOnly},
        {"hidden", [&] { high->setVisible(false); }, [&] { high->setVisible(true); }, lowOnly},
        {"below a hidden node", [&] { group->setVisible(false); }, [&] { group->setVisible(true); }, lowOnly},
        {"below a scale of 0", [&] { group->setScale(0); }, [&] { group->setScale(1); }, lowOnly},
        {"disabled", [&] { high->setTouchEnabled(false); }, [&] { high->setTouchEnabled(true); }, lowOnly},
        {"seen through", [&] { high->setOpacity(0); }, [&] { high->setOpacity(255); }, highOnly},
        {"elsewhere", [&] { group->setX(51); }, [&] { group->setX(0); }, lowOnly},
        {"grown",
         [&] {
             // Scaled by 100 from its corner, it reaches from -900 to 9100 and so still covers the
             // tap at 50.
             high->setPosition(-900, -900);
             high->setScale(100);
         },
         [&] {
             high->setPosition(0, 0);
             high->setScale(1);
         },
         highOnly},
        {"mirrored away", [&] { high->setScale(-1, 1); }, [&] { high->setScale(1); }, lowOnly},
    };
    for (auto& each : cases) {
        each.change();
        EXPECT_EQ(tap(), each.feels) << each.what;
        each.undo();
    }

    high->setSwallowsTouches(false);
    EXPECT_EQ(tap(), "highb lowb highe lowe ");
    Node* veil = stage::scene()->make<Node>();
    // It covers everything but is passed over until touch is enabled; then it swallows the tap
    // even with no handler of its own.
    veil->setSize(stage::designSize());
    EXPECT_EQ(tap(), "highb lowb highe lowe ");
    veil->setTouchEnabled(true);
    EXPECT_EQ(tap(), "");
}

TEST_F(TouchTest, EndsOnlyOnAButtonThatIsStillThere) {
    const struct {
        const char* what;
        std::function<void(Node&)> meanwhile;
        // Where the finger lifts decides between ended and cancelled: the button reaches from 0 to
        // 100, and the way there does not matter.
        Vec2 lift;
        const char* feels;
    } cases[] = {
        {"inside", [](Node&) {}, {90, 90}, "xb xe "},
        {"outside", [](Node&) {}, {150, 50}, "xb xc "},
        {"there and back",
         [](Node&) {
             touch::dispatch(Moved, 1, {150, 50});
         },
         {50, 50},
         "xb xm xe "},
        {"hidden meanwhile", [](Node& x) { x.setVisible(false); }, {50, 50}, "xb xc "},
        {"disabled meanwhile", [](Node& x) { x.setTouchEnabled(false); }, {50, 50}, "xb xc "},
        {"removed meanwhile", [](Node& x) { x.remove(); }, {50, 50}, "xb "},
        {"the screen was taken away", [](Node&) { touch::cancelAll(); }, {50, 50}, "xb xc "},
        {"a second finger",
         [](Node&) {
             touch::tap({50, 50}, 2);
         },
         {50, 50},
         "xb xe "},
        {"a new press though the last never ended",
         [](Node&) {
             // The old press is cancelled before the new one begins, so a lost end cannot leave
             // the button held.
             touch::dispatch(Began, 1, {50, 50});
         },
         {50, 50},
         "xb xc xb xe "},
    };
    for (auto& each : cases) {
        heard.clear();
        Node* x = button("x");
        touch::dispatch(Began, 1, {50, 50});
        each.meanwhile(*x);
        touch::dispatch(Ended, 1, each.lift);
        EXPECT_EQ(heard, each.feels) << each.what;
        stage::scene()->removeChildren();
    }
}

TEST_F(TouchTest, AFingerThatLiesStillMakesRoom) {
    // After 120 steps, 2 s, a finger that came down near the left or right edge and moved no more
    // than 12 loses its button to a second finger's tap, though not to holdBack(). One that came
    // down at 72, or moved by 13, keeps it at 599 steps; at 600 isDown() no longer counts it.
    const struct {
        const char* what;
        float from, moves;
        int waits;  // steps
        bool isDown;
        const char *nextComes, *somethingOpens;  // what the first one feels, as it lifts after that
    } cases[] = {
        {"it has just come", 50, 0, 119, true, "xe ", "xe "},
        {"a thumb rests on the edge, and trembles", 50, 12, 120, true, "xc ", "xe "},
        {"so does the other one", 670, -12, 120, true, "xc ", "xe "},
        {"who has moved holds it still", 50, 13, 599, true, "xe ", "xe "},
        {"who aims holds it still", 72, 0, 599, true, "xe ", "xe "},
        {"it is forgotten", 72, 0, 600, false, "xc ", "xc "},
    };
    button("x")->setSize({720, 100});
    for (auto& each : cases) {
        SCOPED_TRACE(each.what);
        for (bool opens : {false, true}) {
            touch::forgetAll();
            touch::dispatch(Began, 1, {each.from, 50});
            touch::dispatch(Moved, 1, {each.from + each.moves, 50});
            for (int i = 0; i < each.waits; ++i) stage::step();
            EXPECT_EQ(touch::isDown(), each.isDown);
            // Cleared after the wait, so the "xc " expected of the forgotten finger shows that its
            // button is told only when something follows, not at step 600.
            heard.clear();
            opens ? touch::holdBack() : touch::tap({500, 500}, 2);
            touch::dispatch(Ended, 1, {50, 50});
            EXPECT_EQ(heard, opens ? each.somethingOpens : each.nextComes);
        }
    }
}

// The tutorial taps for the player, from inside the release of its own button and with the same finger.
TEST_F(TouchTest, MayBeTouchedFromInsideAHandler) {
    button("target")->setPosition(200, 0);
    Node* hand = stage::scene()->make<Node>();
    hand->setSize({100, 100});
    int presses = 0;
    hand->onTouch([&](Node&, TouchKind kind) {
        if (kind != Began) touch::tap({250, 50});
        // The bound of 3 ends the recursion should the nested tap be felt, so a mistake shows as a
        // wrong count of presses.
        if (kind == Began && ++presses < 3) touch::tap({50, 50});  // its own button is held already
        if (kind == Began) touch::tap({-500, 9999});
    });
    EXPECT_EQ(tap(), "targetb targete ");
    EXPECT_EQ(presses, 1);
}

TEST_F(TouchTest, ListenersClaimFingers) {
    // The result of began claims the finger: without a claim the listener hears no more of it, and
    // its swallowing has no effect.
    auto listener = [this](const char* name, bool claims, bool swallows) {
        auto say = [this, name](const char* what) {
            return [this, name, what](const Touch&) { heard += std::string(name) + what; };
        };
        return TouchListener{.began =
                                 [=](const Touch& t) {
                                     say("b ")(t);
                                     return claims;
                                 },
                             .moved = say("m "),
                             .ended = say("e "),
                             .cancelled = say("c "),
                             .swallows = swallows};
    };
    Node* board = stage::scene()->make<Node>();  // no size: an aim feels the whole screen
    Node* map = board->make<Node>();
    button("x");
    auto watcher = listener("w", true, true);
    // Despite claiming and swallowing, a watcher hears only the start: the finger goes on to the
    // others, and no end comes back.
    watcher.onlyWatches = true;
    stage::scene()->listen(watcher);
    board->listen(listener("aim", true, true));
    map->listen(listener("map", false, true));

    EXPECT_EQ(tap(), "wb xb xe ") << "a button keeps the finger from the aim, not from who watches";
    EXPECT_EQ(tap({500, 500}), "wb mapb aimb aime ");

    heard.clear();
    // This replaces the map's first listener. It now claims without swallowing, so map and aim
    // both follow each finger.
    map->listen(listener("map", true, false));
    touch::dispatch(Began, 1, {500, 500});
    touch::dispatch(Began, 2, {600, 500});
    touch::dispatch(Moved, 2, {50, 50});
    // Once removed, the map hears nothing more, not even a cancel; the aim alone gets finger 1's
    // end and finger 2's cancel.
    map->remove();
    touch::dispatch(Ended, 1, {50, 50});
    touch::cancelAll();
    EXPECT_EQ(heard, "wb mapb aimb wb mapb aimb mapm aimm aime aimc ");
}

TEST_F(TouchTest, NothingIsFeltWhileScenesChange) {
    button("old");
    touch::dispatch(Began, 1, {50, 50});
    stage::replace(std::make_unique<Scene>(), 0.6f);
    button("new");
    touch::dispatch(Ended, 1, {50, 50});
    EXPECT_EQ(heard, "oldb oldc ");
    EXPECT_EQ(tap(), "");
    // The change of 0.6 s takes 36 steps; one more is past it.
    for (int i = 0; i < 37; ++i) stage::step();
    EXPECT_EQ(tap(), "newb newe ");
}

TEST_F(TouchTest, WhatComesUpOnANewSceneIsNewToo) {
    for (bool opens : {false, true}) {
        touch::forgetAll();
        stage::replace(std::make_unique<Scene>(), 0.6f);
        // After 30 of 36 steps the scenes are still changing. The second tap comes at step 58, on
        // the settled scene, yet only 28 steps after holdBack(), which is too soon for it to be
        // meant.
        for (int i = 0; i < 30; ++i) stage::step();
        tap();
        if (opens) touch::holdBack();
        for (int i = 0; i < 28; ++i) stage::step();
        tap({500, 500});
        EXPECT_EQ(touch::isMeant(), !opens);
    }
}

TEST_F(TouchTest, WhatHasJustComeDoesNotFeelTheSameSpot) {
    button("b")->setSize({300, 300});
    tap({50, 50});
    touch::holdBack();
    // 40 away from the last tap is still the same spot, 70 is not, and after 30 steps the spot no
    // longer matters.
    EXPECT_EQ(tap({90, 50}), "");
    EXPECT_EQ(tap({120, 50}), "bb be ");
    for (int i = 0; i < 30; ++i) stage::step();
    EXPECT_EQ(tap({90, 50}), "bb be ");
}

// The faster a hand taps, the longer must something have been there before it costs. One may roll in rhythm.
TEST_F(TouchTest, OneTapHasOneMeaning) {
    const struct {
        const char* what;
        void (*happens)();
        int pace;          // steps from tap to tap
        // Steps until the first tap that is in rhythm, and the first that is meant, so both are
        // multiples of pace: at 26, he who hammers rolls on the third tap, 78, and pays on the
        // sixth, 156.
        int rolls, costs;  // after so many
        float moves = 0;   // the hand, before its first tap
    } cases[] = {
        {"he has rested", touch::holdBack, 38, 38, 38},
        {"he taps calmly", touch::holdBack, 27, 54, 54},
        {"he moves there", touch::holdBack, 30, 30, 30, 100},
        {"he hammers", touch::holdBack, 26, 78, 156},
        {"he taps twice and on", touch::holdBack, 19, 152, 152},
        {"he has rested after a show", touch::showEnded, 38, 38, 38},
        {"he taps calmly after a show", touch::showEnded, 27, 27, 54},
        {"he hurries a show", touch::showEnded, 20, 20, 160},
        {"he hurries it more", touch::showEnded, 19, 152, 152},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.what);
        touch::forgetAll();
        tap({50, 50});
        each.happens();
        int rolls = 0, costs = 0;
        for (int now = each.pace; now < 200; now += each.pace) {
            for (int i = 0; i < each.pace; ++i) stage::step();
            tap({50 + each.moves, 50});
            // 0 stands for not yet; it cannot clash with a real time, as now starts at pace.
            if (!rolls && touch::isInRhythm()) rolls = now;
            if (!costs && touch::isMeant()) costs = now;
            EXPECT_EQ(touch::isMeant(), costs > 0) << "once heard, each tap counts";
        }
        EXPECT_EQ(rolls, each.rolls);
        EXPECT_EQ(costs, each.costs);
    }
}

}  // namespace
