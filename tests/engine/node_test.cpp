// Lifetimes: whatever a node does to itself and others, in the middle of whatever.
#include "engine/notify.h"
#include "engine/stage.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

// Counts its own births, deaths, entries and exits. The counters are shared by all instances and
// are not reset between tests, so a test compares differences or relies on alive having come back
// to 0.
struct Counted : Node {
    static inline int alive = 0, entered = 0, left = 0;
    Counted() { ++alive; }
    ~Counted() override { --alive; }
    void onEnter() override { ++entered; }
    void onExit() override { ++left; }
    void update(float) override { updated(); }
    std::function<void()> updated = [] {};
};

class NodeTest : public testing::Test {
protected:
    NodeTest() { stage::replace(std::make_unique<Scene>()); }
    // The stage is emptied first; only then can the counters show whether each node was freed and
    // each entry matched by an exit.
    ~NodeTest() override {
        stage::clear();
        EXPECT_EQ(Counted::alive, 0);
        EXPECT_EQ(Counted::entered, Counted::left);
    }
    static void steps(int count) {
        while (count-- > 0) stage::step();
    }
    static Scene& scene() { return *stage::scene(); }
};

// Ways by which a node comes to be called.
const struct Way {
    const char* name;
    // Makes the node call the given function by this way; the rest of the table differs only in
    // who does the calling.
    void (*arm)(Counted&, std::function<void()>);
} kWays[] = {
    {"action",
     [](Counted& n, std::function<void()> f) {
         // Once f has taken the node away, the rest of its sequence must not run, so the next call
         // fails the test.
         n.run(sequence({call(f), call([] { FAIL(); })}));
     }},
    {"action under an ease",
     [](Counted& n, std::function<void()> f) {
         // The same below an ease, which runs the sequence from inside another action, with a
         // delay so that the end lies in a later moment.
         n.run(ease(Ease::SineIn, sequence({call(f), delay(0.01f), call([] { FAIL(); })})));
     }},
    {"tick", [](Counted& n, std::function<void()> f) { n.every(0.001f, "tick", [f](float) { f(); }); }},
    {"update",
     [](Counted& n, std::function<void()> f) {
         n.updated = f;
         n.setUpdating(true);
     }},
    {"notification", [](Counted& n, std::function<void()> f) { notify::observe(n, "news", f); }},
    {"touch",
     [](Counted& n, std::function<void()> f) {
         n.onTouch([f](Node&, TouchKind kind) {
             if (kind == TouchKind::Ended) f();
         });
     }},
    {"raw touch",
     [](Counted& n, std::function<void()> f) {
         // f() may destroy the node and this function object with it, so nothing captured is used
         // after the call.
         n.listen({.began = [f](const Touch&) {
             f();
             return true;
         }});
     }},
};

const struct Deed {
    const char* name;
    void (*act)(Node& self);
} kDeeds[] = {
    {"removes itself", [](Node& self) { self.remove(); }},
    {"removes its parent", [](Node& self) { self.parent()->remove(); }},
    {"removes all its siblings", [](Node& self) { self.parent()->removeChildren(); }},
    {"destroys itself at once", [](Node& self) { self.detach().reset(); }},
    {"ends the scene", [](Node&) { stage::replace(std::make_unique<Scene>()); }},
};

TEST_F(NodeTest, MayGoInTheMiddleOfAnything) {
    for (auto& way : kWays) {
        for (auto& deed : kDeeds) {
            SCOPED_TRACE(std::string(deed.name) + " in its " + way.name);
            stage::replace(std::make_unique<Scene>());
            Node* parent = stage::scene()->make<Counted>();
            // Handles turn empty when their node is freed, so they can be asked safely after the
            // deed, which plain pointers could not.
            Handle<Counted> nodes[3];
            int calls = 0;
            for (auto& handle : nodes) {
                Counted* node = parent->make<Counted>();
                node->make<Counted>();
                // All three lie at the same place, so each is under the tap at (10, 10).
                node->setSize({50, 50});
                handle = node;
                way.arm(*node, [&calls, &deed, node] {
                    ++calls;
                    deed.act(*node);
                });
            }
            // Three nodes may need three taps, where the topmost one keeps a touch from those
            // below it; the fourth round shows that nobody is called again.
            for (int i = 0; i < 4; ++i) {
                touch::tap({10, 10});
                notify::post("news");
                stage::step();
            }
            // The first and fourth deeds end only the node that does them, so each of the three is
            // called once. The others take the siblings along, and the first call is the last one.
            // This goes by position in kDeeds, so reordering that table means changing this line.
            const bool alone = &deed == &kDeeds[0] || &deed == &kDeeds[3];
            EXPECT_EQ(calls, alone ? 3 : 1);
            for (auto& handle : nodes) EXPECT_FALSE(handle);
        }
    }
}

TEST_F(NodeTest, HoldsStillOutsideTheRunningSceneAndMovesOnAfterwards) {
    auto owned = std::make_unique<Counted>();
    Counted& node = *owned;
    int ticks = 0;
    // 60 units in one second, at 60 steps a second, make one unit per step: the positions below
    // count the steps spent in the running scene.
    node.run(moveBy(1, {60, 0}));
    node.every(0, "tick", [&](float) { ++ticks; });
    steps(10);
    EXPECT_EQ(node.position().x, 0);

    scene().add(std::move(owned));
    steps(10);
    EXPECT_NEAR(node.position().x, 10, 0.01);
    // detach() gives back a pointer to Node, so it is released and cast down to the type it was
    // made as. The object stays the same, which keeps the reference node valid throughout.
    owned.reset(static_cast<Counted*>(node.detach().release()));
    steps(10);
    scene().add(std::move(owned));
    steps(10);
    // The ten steps outside the scene count for nothing: 10 before and 10 after make 20.
    EXPECT_NEAR(node.position().x, 20, 0.01);
    EXPECT_EQ(ticks, 20);

    Counted* other = scene().make<Counted>();
    other->setPosition(500, 500);
    node.moveUnder(*other);  // keeps its position values, and never stops
    node.moveUnder(node);    // nonsense is refused
    steps(10);
    EXPECT_EQ(node.parent(), other);
    EXPECT_NEAR(node.position().x, 30, 0.01);
    EXPECT_EQ(ticks, 30);
    // Two nodes are in the scene now. The difference is compared, as taking a node out and putting
    // it back adds to both counters.
    EXPECT_EQ(Counted::entered - Counted::left, 2);
}

TEST_F(NodeTest, HooksMayChangeTheTree) {
    struct Restless : Counted {
        // Adds siblings until there are four and then removes the first, so the list of children
        // grows and shrinks while the tree is still being entered.
        void onEnter() override {
            Counted::onEnter();
            Node* around = parent();
            if (around->children().size() < 4) around->make<Restless>();
            if (around->children().size() == 4) around->children().front()->remove();
        }
        void onExit() override {
            Counted::onExit();
            // Read before remove(), because the siblings have to be reached through it after this
            // node has left.
            Node* around = parent();
            remove();
            around->removeChildren();
        }
    };
    auto parent = std::make_unique<Counted>();
    parent->make<Restless>();
    parent->make<Restless>();
    // Enters and leaves within one statement; the following step gives the stage its chance to
    // free what was removed.
    scene().add(std::move(parent))->remove();
    steps(1);
    EXPECT_EQ(Counted::alive, 0);
    EXPECT_EQ(Counted::entered, Counted::left);
}

TEST_F(NodeTest, LateCallsDieWithTheirParent) {
    Counted* parent = scene().make<Counted>();
    int calls = 0;
    parent->after(0.5f, [&] { ++calls; });
    parent->after(0.6f, [&] { parent->remove(); });
    parent->after(0.7f, [&] { ++calls; });
    // A full second, so the call due at 0.7 would come if the removal at 0.6 had not cancelled it.
    steps(60);
    EXPECT_EQ(calls, 1);
}

TEST_F(NodeTest, TwoScenesLiveDuringAFade) {
    Handle<Counted> old = scene().make<Counted>();
    stage::replace(std::make_unique<Scene>(), 0.6f);
    // The fade of 0.6 seconds lasts 36 steps: one before its end both scenes run, one after it the
    // old scene is freed.
    steps(35);
    EXPECT_TRUE(old && old->running());
    EXPECT_TRUE(scene().running());
    steps(2);
    EXPECT_FALSE(old);
    EXPECT_EQ(Counted::alive, 0);
}

TEST_F(NodeTest, DrawsByZThenByAge) {
    const struct {
        int z;
        const char* name;
    } children[] = {{0, "c"}, {2, "e"}, {-1, "b"}, {0, "d"}, {-100, "a"}, {2, "f"}};
    for (auto& each : children)
        scene().add(std::make_unique<Node>(), each.z, each.name)->add(std::make_unique<Node>(), 0, "x");
    auto order = [] {
        std::string names;
        struct Look : Node {
            using Node::drawOrder;
        };
        for (Node* node : (scene().*&Look::drawOrder)()) names += node->name();
        return names;
    };
    EXPECT_EQ(order(), "abcdef");
    // Among equal z the order of adding decides: "c" came before "e" and "f", so it is drawn ahead
    // of them although its z was changed last.
    scene().child("c")->setZ(2);  // added before "e"
    EXPECT_EQ(order(), "abdcef");
    scene().child("a")->remove();
    EXPECT_EQ(order(), "bdcef");
    // Each child has an "x" below it. find() returns the one under the first child in drawing
    // order, which is "b" now, and not the one added first.
    EXPECT_EQ(scene().find("x"), scene().at("b/x"));
    EXPECT_EQ(scene().at("b/nothing/x"), nullptr);
    EXPECT_EQ(scene().child(""), nullptr);
}

TEST_F(NodeTest, PlacesItselfInTheWorld) {
    Node* parent = scene().make<Node>();
    parent->setPosition(100, 200);
    // For the node below: (0, 50) turned clockwise is (50, 0), and with the parent's (100, 200) it
    // comes to (150, 200). Its corner lies at (-10, 45) in the parent, doubled in x (-20, 45),
    // turned (45, 20), so at (145, 220).
    parent->setRotation(90);  // clockwise: up becomes right
    parent->setScale(2, 1);
    Node* node = parent->make<Node>();
    node->setSize({20, 10});
    node->setAnchor({0.5f, 0.5f});
    node->setPosition(0, 50);
    auto near = [](Vec2 a, Vec2 b) { return (a - b).length() < 0.001f; };
    EXPECT_TRUE(near(node->worldPosition(), {150, 200}));
    EXPECT_TRUE(near(node->toWorld({0, 0}), {145, 220}));
    EXPECT_TRUE(near(node->toLocal({145, 220}), {0, 0}));
    // Carried back into the node these are about (19.5, 9) and (19.5, 11), just inside and just
    // outside its height of 10.
    EXPECT_TRUE(node->hit({154, 181}));
    EXPECT_FALSE(node->hit({156, 181}));
    node->setSize({40, 10});  // grows around its anchor
    EXPECT_TRUE(near(node->toWorld({20, 5}), {150, 200}));
    parent->setScale(0);
    // A scale of 0 cannot be undone, so nothing is hit and toLocal() answers with zero instead of
    // dividing by it.
    EXPECT_FALSE(node->hit({100, 200}));
    EXPECT_EQ(node->toLocal({100, 200}), Vec2{});
}

}  // namespace
