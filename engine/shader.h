// Shader programs. All share one vertex shader; a sprite's own fragment shader changes only how its pixels look.
// docs/drawing.md tells what such a file can use.
#pragma once

#include "engine/painter.h"

#include <string>

namespace engine {

class Program : public Shader {
public:
    Program(std::string name, std::string fragment) : name_(std::move(name)), fragment_(std::move(fragment)) {}
    ~Program() override;

    // Makes it the current one. False (and one complaint) when the graphics card does not take it.
    bool use(const float (&projection)[16]) const;

private:
    void build() const;

    std::string name_, fragment_;
    mutable unsigned program_ = 0;
    mutable int projection_ = -1;
    mutable int context_ = 0;
};

const Program& plainProgram();

}  // namespace engine
