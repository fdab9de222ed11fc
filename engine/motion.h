// What moves a node: its actions, steppers, ticks and update(). Only nodes with something to do are kept in the list
// that a step of the game walks, so that idle nodes cost nothing.
#pragma once

#include "engine/action.h"

#include <cstddef>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Something that belongs to a node and moves with it: a timeline, a skeleton's clip. It is stepped together with the
// actions while the node stands in the running scene and is not paused, and dies with the node.
class Stepper {
public:
    virtual ~Stepper() = default;
    // Moves on by dt seconds. False: it stands still, and costs nothing until motion::wake().
    // Like any callback it may remove the node; it is kept alive until the end of the step.
    virtual bool step(Node& node, float dt) = 0;
};

// All that moves one node. For the engine's own use; games go through Node.
//
// Whatever is started during a step moves from the next one on, wherever in the list its node stands. Whatever is
// stopped during a step is only marked, and thrown away at the end: it may be what is running right now.
class Motion {
public:
    static Motion& of(Node& node);
    static const Motion* ifAny(const Node& node);
    explicit Motion(Node& node) : node_(&node) {}
    ~Motion();

    void run(Action action, int tag);
    void stopActions();
    void stopActions(int tag);
    bool hasActions(int tag) const;  // -1: any
    void every(float seconds, std::string_view key, std::function<void(float)> call);
    void unschedule(std::string_view key);
    void setUpdating(bool on);
    void setPaused(bool paused);
    Stepper* attach(std::string_view key, std::unique_ptr<Stepper> stepper);
    Stepper* find(std::string_view key) const;
    void wake(Stepper& stepper);

    void join();   // the list of those that move, if there is anything to do
    void leave();  // ... and out of it
    void end();    // for good

    // Asked by chains after each link: a call may have stopped the chain, or removed its node.
    static bool interrupted();
    static void stepAll(float dt);
    // Keeps what belonged to a node that dies in the middle of a step until its end.
    static void bury(std::unique_ptr<Motion> motion);

private:
    struct Running {
        Action what;
        std::unique_ptr<ActionRun> run;
        int tag;
        long since;
        bool over = false;
    };
    struct Tick {
        std::string key;
        std::function<void(float)> call;
        double interval, waited;
        long since;
        bool over = false;
    };
    struct Attached {
        std::string key;
        std::unique_ptr<Stepper> stepper;
        long since;
        bool awake = false;
    };

    bool moves() const;
    bool busy() const;
    void stepActions(float dt);
    void update(float dt);
    void tick(float dt);
    void tidy();

    Node* node_;
    std::vector<std::unique_ptr<Running>> actions_;
    std::vector<std::unique_ptr<Tick>> ticks_;
    std::vector<std::unique_ptr<Attached>> steppers_;
    std::ptrdiff_t place_ = -1;  // in the list of those that move
    long updatingSince_ = 0;
    bool updating_ = false, paused_ = false;

    static std::vector<Motion*>& moving();
    static std::vector<std::unique_ptr<Motion>>& buried();
    static long steps_, now_;  // now_: the number of the running step, 0 between steps
    static const Motion* stepping_;
    static const Running* current_;
};

}  // namespace engine

namespace engine::motion {

// The node owns the stepper from now on. It sleeps until it is woken. One for each key: a second one is thrown away,
// and the first is returned.
Stepper* attach(Node& node, std::string_view key, std::unique_ptr<Stepper> stepper);
Stepper* find(const Node& node, std::string_view key);  // null when there is none

// From the next step on it moves: waking never moves anything inside the call.
void wake(Node& node, Stepper& stepper);

// Until this node is gone, nothing moves but it and what stands on it.
void holdAllBut(Node& shown);

}  // namespace engine::motion
