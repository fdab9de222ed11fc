// Lifetimes: whatever a node does to itself and others, in the middle of whatever.
#include "engine/notify.h"
#include "engine/stage.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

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
    void (*arm)(Counted&, std::function<void()>);
} kWays[] = {
    {"action", [](Counted& n, std::function<void()> f) { n.run(sequence({call(f), call([] { FAIL(); })})); }},
    {"action under an ease", [](Counted& n, std::function<void()> f) {
         n.run(ease(Ease::SineIn, sequence({call(f), delay(0.01f), call([] { FAIL(); })})));
     }},
    {"tick", [](Counted& n, std::function<void()> f) { n.every(0.001f, "tick", [f](float) { f(); }); }},
    {"update", [](Counted& n, std::function<void()> f) { n.updated = f; n.setUpdating(true); }},
    {"notification", [](Counted& n, std::function<void()> f) { notify::observe(n, "news", f); }},
    {"touch", [](Counted& n, std::function<void()> f) {
         n.onTouch([f](Node&, TouchKind kind) { if (kind == TouchKind::Ended) f(); });
     }},
    {"raw touch", [](Counted& n, std::function<void()> f) { n.listen({.began = [f](const Touch&) { f(); return true; }}); }},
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
            Handle<Counted> nodes[3];
            int calls = 0;
            for (auto& handle : nodes) {
                Counted* node = parent->make<Counted>();
                node->make<Counted>();
                node->setSize({50, 50});
                handle = node;
                way.arm(*node, [&calls, &deed, node] {
                    ++calls;
                    deed.act(*node);
                });
            }
            for (int i = 0; i < 4; ++i) {
                touch::tap({10, 10});
                notify::post("news");
                stage::step();
            }
            const bool alone = &deed == &kDeeds[0] || &deed == &kDeeds[3];
            EXPECT_EQ(calls, alone ? 3 : 1);
            for (auto& handle : nodes) EXPECT_FALSE(handle);
        }
    }
}

}  // namespace
