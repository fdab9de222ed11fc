// Screens from layout files, and the timelines that move them. docs/layouts.md tells how such a file is written.
#pragma once

#include "engine/node.h"

#include <functional>
#include <memory>
#include <string_view>

namespace engine {

class Label;

// A fresh tree from the file, or null (and a complaint) when it cannot be loaded. A file is parsed once and then
// copied.
std::unique_ptr<Node> loadLayout(std::string_view file);
std::string_view layoutAround(const Node& node);  // the file that it stands in, for complaints; empty: none

// Layouts are drawn for a screen of this height. A taller one has this much more room above, and as much below.
constexpr float kLayoutHeight = 1280;
float extraRoom();

// The parts of a layout's timeline in which it comes, waits and goes. `idle` is empty when it just stands.
struct Frames {
    int first = 0, last = 0;
    float seconds() const { return static_cast<float>(last - first) / 60; }
};
struct ScreenFrames {
    Frames open{0, 20}, idle, close{80, 100};
};
ScreenFrames screenFrames(std::string_view file);

// Puts on a text what its says="…" stands for. The game sets it, since the engine knows no languages.
inline std::function<void(Label&, const std::string& says)> sayOnLabel;

// Moves the nodes of a layout. It belongs to a file, not to a tree: it can run on any node, and drives the nodes that
// it finds by name below that one. Standing still, it writes nothing: what code sets then, stays.
class Timeline {
public:
    virtual ~Timeline() = default;
    virtual void play(int first, int last, bool loop) = 0;  // frames of 1/60 s; replaces what is playing
    virtual void goOn(int first, int last, bool loop) = 0;  // the same; what does not change stays as code has set it
    virtual void hold(int frame) = 0;                       // shows the frame, and stands
    virtual void stop() = 0;                                // stands where it is
    virtual int frame() const = 0;
    virtual int lastFrame() const = 0;  // of the file
    virtual bool playing() const = 0;
    virtual void setSpeed(float factor) = 0;
};

// The timeline of `file` on the node. It lives as long as the node does; asking again for the same file gives the same
// one. A missing file gives an empty timeline that does nothing.
Timeline* timelineOn(Node& node, std::string_view file);

}  // namespace engine
