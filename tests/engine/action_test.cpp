/*
 * Checks the actions that move, turn, fade and time the nodes of a scene, at 60 steps a second.
 * Each test gets a new scene with one node, gives it descriptions of actions and moves time on by
 * hand with steps(), so results can be compared to the exact step. The tests cover how long chains
 * last, how overlapping moves add up, where each kind of action ends, and what calls may do to the
 * node that runs them. The last one covers repeated ticks.
 */
#include "engine/stage.h"

#include <gtest/gtest.h>

#include <cmath>

using namespace engine;

namespace {

class ActionTest : public testing::Test {
protected:
    // The scene owns the node, so the pointer is good only until the scene is replaced or cleared.
    ActionTest() {
        stage::replace(std::make_unique<Scene>());
        node = stage::scene()->make<Node>();
    }
    ~ActionTest() override { stage::clear(); }
    static void steps(int count) {
        while (count-- > 0) stage::step();
    }
    Node* node;
};

TEST_F(ActionTest, ChainsLastAsLongAsTheirSum) {
    const struct {
        std::vector<float> waits;
        int rounds;
    } chains[] = {
        {{1}, 1},        {{0.1f}, 10}, {{0.01f}, 100}, {{0.3167f, 0.4167f}, 1}, {{0.0333f, 0.0071f, 0, 0.15f}, 20},
        {{1 / 3.0f}, 3},
    };
    for (auto& chain : chains) {
        double sum = 0;
        std::vector<Action> links;
        for (float wait : chain.waits) {
            sum += wait * chain.rounds;
            links.push_back(delay(wait));
            // An empty call after each wait splits the chain into links. Were each link rounded up
            // to whole steps, 100 waits of 0.01 s would last 100 steps, not 60.
            links.push_back(call([] {}));
        }
        const long start = stage::steps();
        long end = 0;
        node->run(sequence({repeat(chain.rounds, sequence(links)), call([&] { end = stage::steps(); })}));
        // Longer than the longest chain, which takes 229 steps.
        steps(300);
        // The end falls on the first step at or after the sum: 0.7334 s is 44.004 steps, so 45.
        // The 0.001 keeps float noise from turning an exact 60 into 61.
        EXPECT_EQ(end - start, std::ceil(sum * 60 - 0.001)) << sum;
    }
}

TEST_F(ActionTest, MovesAddUp) {
    // The four moves cancel out: 7 - 11 + 5 - 1 = 0 across and 3 + 1 - 6 + 2 = 0 upwards. After
    // any number of bounces the node must be back where it was.
    auto bounce =
        sequence({moveBy(0.2f, {7, 3}), moveBy(0.3f, {-11, 1}), moveBy(0.1f, {5, -6}), moveBy(0.2f, {-1, 2})});
    node->setPosition(100, 100);
    for (int i = 0; i < 50; ++i) {  // each starts in the middle of the one before
        node->run(bounce);
        // A bounce lasts 0.8 s, or 48 steps, so up to four run at the same time.
        steps(13);
    }
    steps(60);
    EXPECT_NEAR(node->position().x, 100, 0.01);
    EXPECT_NEAR(node->position().y, 100, 0.01);

    node->run(moveTo(0.5f, {333.3f, 77.7f}));
    steps(30);
    EXPECT_EQ(node->position(), (Vec2{333.3f, 77.7f}));
    node->run(moveTo(0.5f, {0, 0}));
    // Both run at once. The moveTo must add its share to each step instead of setting the place,
    // or the 50 of the moveBy would be lost.
    node->run(moveBy(0.2f, {0, 50}));
    steps(30);
    EXPECT_NEAR(node->position().y, 50, 0.01);
}

TEST_F(ActionTest, TurnsTheShorterWay) {
    node->setRotation(-300);
    node->run(rotateTo(1, 0));
    steps(30);
    // -300 points the same way as 60, so the shorter way to 0 is 60 degrees, with 30 left at half
    // time. The remainder makes -330 and 30 equal.
    EXPECT_NEAR(std::remainder(node->rotation() - 30, 360), 0, 0.01);
    steps(30);
    EXPECT_EQ(node->rotation(), 0);
}

// Whatever the way, it ends where it should: plain, at once, eased, and eased among others.
TEST_F(ActionTest, EndsWhereItSays) {
    using Make = std::function<Action(float)>;
    const struct {
        const char* name;
        Make make;
        std::function<float(Node&)> seen;
        // What `seen` must give after half the time, for a way that is straight, and at the end.
        float middle, end;
    } cases[] = {
        {"moveTo",
         [](float s) {
             return moveTo(s, {10, 50});
         },
         [](Node& n) { return n.position().y; }, 25, 50},
        {"moveBy",
         [](float s) {
             return moveBy(s, {10, 50});
         },
         [](Node& n) { return n.position().y; }, 25, 50},
        {"jumpTo",
         [](float s) {
             // At half time the jump is at its top: half of 50 plus the height of 100 makes 125.
             return jumpTo(s, {10, 50}, 100, 1);
         },
         [](Node& n) { return n.position().y; }, 125, 50},
        {"jumpBy",
         [](float s) {
             // With two jumps, half time falls between them, where the height is 0 and 25 remains.
             return jumpBy(s, {10, 50}, 100, 2);
         },
         [](Node& n) { return n.position().y; }, 25, 50},
        {"bezierTo",
         [](float s) {
             // Both control points are at 100 and the ends at 0, so the middle of the curve is 3/8
             // * 100 + 3/8 * 100 = 75.
             return bezierTo(s, {0, 100}, {0, 100}, {0, 0});
         },
         [](Node& n) { return n.position().y; }, 75, 0},
        {"scaleTo", [](float s) { return scaleTo(s, 1, 3); }, [](Node& n) { return n.scaleY(); }, 2, 3},
        {"scaleBy", [](float s) { return scaleBy(s, 3); }, [](Node& n) { return n.scaleX(); }, 2, 3},
        {"rotateBy", [](float s) { return rotateBy(s, 720); }, [](Node& n) { return n.rotation(); }, 360, 720},
        {"turnBy", [](float s) { return turnBy(s, 90, 0, 0); }, [](Node& n) { return n.turn().x; }, 45, 90},
        {"fadeOut", fadeOut, [](Node& n) { return static_cast<float>(n.opacity()); }, 128, 0},
        {"tintTo",
         [](float s) {
             return tintTo(s, {55, 0, 0});
         },
         [](Node& n) { return static_cast<float>(n.color().r); }, 155, 55},
        {"tween", [](float s) { return tween(s, 2, 4, [](Node& n, float v) { n.setX(v); }); },
         [](Node& n) { return n.position().x; }, 3, 4},
    };
    const struct {
        const char* name;
        std::function<Action(Make)> wrap;
        // True where half the time is also half the way, so that `middle` can be checked.
        bool straight;
    } ways[] = {
        {"plain", [](Make make) { return make(0.5f); }, true},
        {"at once", [](Make make) { return make(0); }, false},
        {"eased", [](Make make) { return ease(Ease::SineInOut, make(0.5f)); }, true},  // half way in the middle
        {"swinging over", [](Make make) { return ease(Ease::SineOut, ease(Ease::BackOut, make(0.5f))); }, false},
        {"eased among others",
         [](Make make) {
             // The longest part lasts 0.5 s, so the whole does too. The curve is symmetrical and
             // passes the middle at half time like the plain way.
             return ease(Ease::QuartInOut, together({make(0.5f), delay(0.2f), sequence({delay(0.4f), call([] {})})}));
         },
         true},
    };
    for (auto& each : cases) {
        for (auto& way : ways) {
            SCOPED_TRACE(std::string(each.name) + " " + way.name);
            // New nodes for each pair, since many cases count on the place, size, colour or angle
            // a node starts with.
            Node* one = stage::scene()->make<Node>();
            Node* two = stage::scene()->make<Node>();
            Action action = way.wrap(each.make);
            one->run(action);
            two->run(sequence({delay(0.1f), action}));  // a description runs on many nodes
            steps(15);
            if (way.straight) {
                // Opacity and colour are whole numbers: half of 255 is 127.5, seen as 127 or 128,
                // and the tolerance lets both pass.
                EXPECT_NEAR(each.seen(*one), each.middle, 0.51f);
            }
            // Makes 36 steps in all: 6 of delay and 30 of action for the second node, which
            // therefore ends just now.
            steps(21);
            EXPECT_NEAR(each.seen(*one), each.end, 0.001f);
            EXPECT_NEAR(each.seen(*two), each.end, 0.001f);
            EXPECT_FALSE(one->hasActions());
        }
    }
}

TEST_F(ActionTest, StartsNoneOfItsStepsInsideTheCall) {
    Node* later = stage::scene()->make<Node>();
    // With an action already running, this node may still have its turn after `node` in the same
    // step. What the call gives it must wait all the same.
    later->run(delay(5));  // stands after `node` in whatever list there is
    std::vector<long> at;
    auto note = call([&] { at.push_back(stage::steps()); });
    node->run(sequence({note, call([&] {
                            later->run(note);
                            node->run(note);
                        }),
                        note}));
    EXPECT_TRUE(at.empty());
    const long start = stage::steps();
    steps(3);
    // The two notes of the sequence fall in the first step. The two that were started inside its
    // call, on either node, come one step later.
    EXPECT_EQ(at, (std::vector<long>{start + 1, start + 1, start + 2, start + 2}));
}

TEST_F(ActionTest, CallsMayStopPauseAndStartOver) {
    std::string heard;
    auto say = [&](const char* what) { return call([&heard, what] { heard += what; }); };
    // The pause takes hold at once, within the sequence: "b" is not said in the same step but only
    // after resume().
    node->run(sequence({say("a"), call([&] { node->pause(); }), say("b")}));
    steps(3);
    EXPECT_EQ(heard, "a");
    node->resume();
    steps(1);
    EXPECT_EQ(heard, "ab");

    // The call stops the very sequence it stands in, so "!" is never said. "d" is started after
    // the stop and so survives it.
    node->run(sequence({say("c"), call([&] {
                            node->stopActions();
                            node->run(say("d"));
                        }),
                        say("!")}));
    // Neither this one nor the next has begun when the call above stops everything, so "e" and "!"
    // stay unsaid although they have tags of their own.
    node->run(together({call([&] { node->stopActions(7); }), say("e")}), 8);
    node->run(say("!"), 7);
    steps(3);
    EXPECT_EQ(heard, "abcd") << "stopActions() also stops what has not begun";

    int rounds = 0;
    node->run(forever(call([&] { ++rounds; })), 3);
    steps(10);
    EXPECT_EQ(rounds, 10) << "a round without duration goes round once a step";
    node->stopActions(3);
    steps(10);
    EXPECT_EQ(rounds, 10);
}

TEST_F(ActionTest, TicksKeepTheirTime) {
    const struct {
        float interval;
        int calls;
    } ticks[] = {{2, 3}, {1, 6}, {0.1f, 60}, {0.009f, 666}, {1 / 60.0f, 360}, {0, 360}};
    // In 360 steps, or 6 s, an interval of 0.009 s fits 666 times, so some steps must make two
    // calls. With 0 there is one call a step.
    for (auto& tick : ticks) {
        int calls = 0;
        node->every(tick.interval, "tick", [&](float) { ++calls; });  // takes the place of the one before
        steps(360);
        EXPECT_EQ(calls, tick.calls) << tick.interval;
    }

    // A class and the one it stems from each have their second; asking again starts it anew.
    int base = 0, own = 0;
    node->unschedule("tick");
    node->every(1, "base second", [&](float) { ++base; });
    node->every(1, "own second", [&](float) {
        // Takes itself off from inside its own call, so its count stays at 2 however long the test
        // goes on.
        if (++own == 2) node->unschedule("own second");
    });
    steps(59);
    // One step before it was due, it is asked for again and starts from nothing. It is next due at
    // step 119, while the other second, left alone, comes at 60.
    node->every(1, "base second", [&](float) { ++base; });
    EXPECT_EQ(base + own, 0) << "first after a whole interval";
    steps(59);
    EXPECT_EQ(base, 0);
    EXPECT_EQ(own, 1);
    // This makes 298 steps in all. The base second has come at 119, 179 and 239, and would come
    // again at 299.
    steps(180);
    EXPECT_EQ(base, 3);
    EXPECT_EQ(own, 2);
}

}  // namespace
