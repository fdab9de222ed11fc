// What a node does over time: moves, fades, waits, calls.
//
// An Action is a description and never changes; the same one can run on many nodes. The rules that callers rely on:
//  - starting an action runs none of its steps inside the call;
//  - steps without duration run in the same step of the game in which the one before them ended, and time left over
//    flows on, so that a chain lasts the same whatever the frame times are;
//  - moveBy adds to wherever the node is, so that several add up; rotateTo takes the shorter way round;
//  - a call may remove its own node, stop or start actions on it, or end the scene.
#pragma once

#include "engine/geometry.h"

#include <functional>
#include <memory>
#include <vector>

namespace engine {

class Node;

// The running state of one action on one node.
class ActionRun {
public:
    virtual ~ActionRun() = default;
    // Moves on by dt seconds. Returns the time left over when it has ended, or a negative number while it goes on.
    virtual float step(Node& node, float dt) = 0;
    // Shows the state at this part of the way, for eases: 0 to 1, and a little beyond for those that swing over. False
    // for what can only go forwards.
    virtual bool show(Node&, float) { return false; }
};

class ActionSpec {
public:
    virtual ~ActionSpec() = default;
    virtual std::unique_ptr<ActionRun> begin() const = 0;
    virtual float duration() const { return 0; }
};

using Action = std::shared_ptr<const ActionSpec>;

Action delay(float seconds);
Action call(std::function<void()> what);
Action callWithNode(std::function<void(Node&)> what);
Action show();
Action hide();
Action removeSelf();

Action moveTo(float seconds, Vec2 to);
Action moveBy(float seconds, Vec2 by);
Action bezierTo(float seconds, Vec2 control1, Vec2 control2, Vec2 to);  // all in the parent's space
Action jumpTo(float seconds, Vec2 to, float height, int jumps);
Action jumpBy(float seconds, Vec2 by, float height, int jumps);
Action scaleTo(float seconds, float to);
Action scaleTo(float seconds, float toX, float toY);
Action scaleBy(float seconds, float factor);
Action rotateTo(float seconds, float degrees);  // clockwise
Action rotateBy(float seconds, float degrees);
Action turnBy(float seconds, float aroundX, float aroundY, float aroundZ);  // out of the plane too
Action fadeTo(float seconds, int opacity);                                  // 0 to 255
Action fadeIn(float seconds);
Action fadeOut(float seconds);
Action tintTo(float seconds, Color to);  // leaves the opacity alone
// Any other change over time: `start` reads how the node is when the change begins, and gives what shows a part of it.
Action change(float seconds, std::function<std::function<void(Node&, float)>(Node&)> start);
Action tween(float seconds, float from, float to, std::function<void(Node&, float)> set);

Action sequence(std::vector<Action> steps);
Action together(std::vector<Action> parts);
Action repeat(int times, Action what);
Action forever(Action what);

enum class Ease {
    Linear,
    SineIn,
    SineOut,
    SineInOut,
    CubicIn,
    CubicOut,
    CubicInOut,
    QuartIn,
    QuartOut,
    QuartInOut,
    BackIn,
    BackOut,
    BackInOut
};
float eased(Ease ease, float t);
Action ease(Ease ease, Action what);  // `what` has a duration; eases may stand inside eases

}  // namespace engine
