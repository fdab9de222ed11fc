// Animated characters and effects: parts with named animations, from ".skel" files. docs/layouts.md tells how they are
// written: a skeleton is a layout whose timeline is cut into named clips.
#pragma once

#include "engine/node.h"

#include <memory>
#include <string>
#include <string_view>

namespace engine {

class Skeleton : public Node {
public:
    // Null (and a complaint) when the file cannot be loaded.
    static std::unique_ptr<Skeleton> create(std::string_view file, float scale = 1);
    ~Skeleton() override;

    // An animation that has ended holds its last pose. Unknown names are ignored, with a complaint.
    void setAnimation(std::string_view name, bool loop);
    // Starts `delay` seconds from now, or, with a delay of 0, when the one before has ended.
    void addAnimation(std::string_view name, bool loop, float delay = 0);
    void setTimeScale(float factor);      // 0 stands still
    void setSkin(std::string_view name);  // an empty name is the plain look
    float duration(std::string_view name) const;
    std::string animation() const;  // the playing one

private:
    Skeleton();
    struct State;
    std::unique_ptr<State> state_;
    void update(float dt) override;
};

}  // namespace engine
