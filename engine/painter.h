// Draws textured triangles, in the order they are given. Neighbours with the same texture, blend and shader go to the
// graphics card in one call.
#pragma once

#include "engine/geometry.h"

#include <cstdint>
#include <memory>
#include <span>
#include <string>

namespace engine {

class Node;

struct Vertex {
    float x, y, z;        // z = 0 is the design area
    float u, v;
    std::uint32_t color;  // premultiplied, red in the lowest byte
};

inline std::uint32_t packed(Color c) {
    auto pre = [&](int v) { return static_cast<std::uint32_t>((v * c.a + 127) / 255); };
    return pre(c.r) | pre(c.g) << 8 | pre(c.b) << 16 | static_cast<std::uint32_t>(c.a) << 24;
}

enum class Blend : std::uint8_t { Normal, Additive };

// A picture in the graphics card's memory. Known by its size at once, loaded when first drawn, loaded again after the
// graphics context was lost.
class Texture {
public:
    virtual ~Texture() = default;
    virtual Size size() const = 0;
};

// A fragment shader of its own for a sprite: "grey" and the like. Built when first drawn, again after context loss.
class Shader {
public:
    virtual ~Shader() = default;
};
std::shared_ptr<Shader> loadShader(std::string_view fragmentFile);  // null (and a complaint) when it cannot be read

class Painter {
public:
    virtual ~Painter() = default;
    // Counter-clockwise from the lower left.
    virtual void quad(const Texture& texture, const Vertex (&corners)[4], Blend blend = Blend::Normal,
                      const Shader* shader = nullptr) = 0;
    virtual void triangles(const Texture& texture, std::span<const Vertex> corners, Blend blend = Blend::Normal,
                           const Shader* shader = nullptr) = 0;
    virtual const Texture& white() const = 0;
    // Only the world rectangle is drawn until popClip(); clips inside clips cut each other.
    virtual void pushClip(const Rect& world) = 0;
    virtual void popClip() = 0;
    // Whether anything of the world rectangle can be seen: lets big nodes skip what is off the screen.
    virtual bool sees(const Rect& world) const = 0;
    // Drawn after everything else (above 0) or before it (below 0).
    virtual void defer(int globalZ, const Node& node, const Transform& parent, Color parentTint) = 0;
};

}  // namespace engine
