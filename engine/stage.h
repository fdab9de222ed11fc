// The running scene, and the one step that moves everything.
#pragma once

#include "engine/node.h"

#include <memory>

namespace engine {

// The root of what is shown. Its size is the design area. A scene with physics steps them in its own update().
class Scene : public Node {
public:
    Scene();
};

}  // namespace engine

namespace engine::stage {

constexpr float kStep = 1.0f / 60;

Size designSize();  // 720 x 1280, or 720 x 1440 on tall screens
void setDesignSize(Size size);

Scene* scene();  // the running one; during a change of scenes the new one
// Both scenes live during the fade: the new one is built before the old one goes. No touches until the fade has ended.
void replace(std::unique_ptr<Scene> next, float fadeSeconds = 0);
// Until this node is gone, everything moves eight times as fast: whoever taps during a show sees its end soon, with the
// result that waiting would have had. The clock does not hurry.
void hurry(Node& show);
void end();  // the game asks to be closed
bool ended();

// One step of 1/60 s, in this order: what the phone's threads left; actions and timelines; per-step updates; interval
// ticks; removed nodes are freed; changed settings are committed. Touches come in before the step.
void step();
long steps();  // since the start

// Work for the start of the next step. The only function here that other threads may call.
void post(std::function<void()> what);

void draw(Painter& painter);  // reads only

// Ends the scene and everything that runs. Tests start afresh with it.
void clear();

}  // namespace engine::stage
