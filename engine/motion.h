// What moves a node: its actions, steppers, ticks and update(). Only nodes with something to do are kept in the list
// that a step of the game walks, so that idle nodes cost nothing.
#pragma once

#include <memory>
#include <string_view>

namespace engine {

class Node;

// Something that belongs to a node and moves with it: a timeline, a skeleton's clip. It is stepped together with the
// actions while the node stands in the running scene and is not paused, and dies with the node.
class Stepper {
public:
    virtual ~Stepper() = default;
    // Moves on by dt seconds. False: it stands still, and costs nothing until motion::wake().
    // Like any callback it may remove the node; it is kept alive until the end of the step.
    virtual bool step(Node& node, float dt) = 0;
};

}  // namespace engine

namespace engine::motion {

// The node owns the stepper from now on. It sleeps until it is woken. One for each key: a second one is thrown away,
// and the first is returned.
Stepper* attach(Node& node, std::string_view key, std::unique_ptr<Stepper> stepper);
Stepper* find(const Node& node, std::string_view key);  // null when there is none

// From the next step on it moves: waking never moves anything inside the call.
void wake(Node& node, Stepper& stepper);

}  // namespace engine::motion
