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
        Node* node = parent->add(std::make_unique<Node>(), z, name);
        node->setSize({100, 100});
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
    veil->setSize(stage::designSize());
    EXPECT_EQ(tap(), "highb lowb highe lowe ");
    veil->setTouchEnabled(true);
    EXPECT_EQ(tap(), "");
}

TEST_F(TouchTest, EndsOnlyOnAButtonThatIsStillThere) {
    const struct {
        const char* what;
        std::function<void(Node&)> meanwhile;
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

// The tutorial taps for the player, from inside the release of its own button and with the same finger.
TEST_F(TouchTest, MayBeTouchedFromInsideAHandler) {
    button("target")->setPosition(200, 0);
    Node* hand = stage::scene()->make<Node>();
    hand->setSize({100, 100});
    int presses = 0;
    hand->onTouch([&](Node&, TouchKind kind) {
        if (kind != Began) touch::tap({250, 50});
        if (kind == Began && ++presses < 3) touch::tap({50, 50});  // its own button is held already
        if (kind == Began) touch::tap({-500, 9999});
    });
    EXPECT_EQ(tap(), "targetb targete ");
    EXPECT_EQ(presses, 1);
}

TEST_F(TouchTest, ListenersClaimFingers) {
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
    watcher.onlyWatches = true;
    stage::scene()->listen(watcher);
    board->listen(listener("aim", true, true));
    map->listen(listener("map", false, true));

    EXPECT_EQ(tap(), "wb xb xe ") << "a button keeps the finger from the aim, not from who watches";
    EXPECT_EQ(tap({500, 500}), "wb mapb aimb aime ");

    heard.clear();
    map->listen(listener("map", true, false));
    touch::dispatch(Began, 1, {500, 500});
    touch::dispatch(Began, 2, {600, 500});
    touch::dispatch(Moved, 2, {50, 50});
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
    for (int i = 0; i < 37; ++i) stage::step();
    EXPECT_EQ(tap(), "newb newe ");
}

// What has come up below a finger is not what its next tap means; what costs waits for a hand that has rested. One may
// roll in rhythm.
TEST_F(TouchTest, OneTapHasOneMeaning) {
    button("b")->setSize({300, 300});
    enum Listens { No, Rolls, All };  // what does: neither, what one does again and again, also what costs
    struct Tap {
        int after;  // steps
        Vec2 at;
        bool felt;
        Listens listens;
    };
    const struct {
        const char* what;
        std::function<void()> happens;
        std::vector<Tap> taps;
    } cases[] = {
        {"something opens",
         touch::holdBack,
         {{29, {90, 50}, false, No}, {1, {90, 50}, true, No}, {26, {90, 50}, true, No}, {38, {}, true, All}}},
        {"elsewhere one feels at once", touch::holdBack, {{1, {120, 50}, true, No}, {38, {}, true, All}}},
        {"who taps on calmly has seen it", touch::holdBack, {{27, {50, 50}, false, No}, {27, {50, 50}, true, All}}},
        {"who hammers sees it later",
         touch::holdBack,
         {{26, {50, 50}, false, No}, {26, {50, 50}, true, No}, {26, {50, 50}, true, No}, {26, {50, 50}, true, Rolls}}},
        {"a hand that moves there means it", touch::holdBack, {{30, {120, 50}, true, All}}},
        {"something closes", touch::uncovered, {{24, {50, 50}, false, No}, {24, {}, true, No}, {24, {}, true, Rolls}}},
        {"a hurried show ends",
         touch::showEnded,
         {{19, {50, 50}, true, No}, {20, {50, 50}, true, Rolls}, {38, {50, 50}, true, All}}},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.what);
        for (int i = 0; i < 40; ++i) stage::step();
        tap();
        each.happens();
        for (const Tap& next : each.taps) {
            for (int i = 0; i < next.after; ++i) stage::step();
            EXPECT_EQ(!tap(next.at).empty(), next.felt) << next.after;
            EXPECT_EQ(touch::isMeant(), next.listens == All) << next.after;
            EXPECT_EQ(touch::isInRhythm(), next.listens != No) << next.after;
        }
    }
}

}  // namespace
