// Draws textured triangles, in the order they are given. Neighbours with the same texture, blend and shader go to the
// graphics card in one call.
#pragma once

#include "engine/geometry.h"

#include <cstdint>
#include <memory>
#include <span>
#include <string_view>
#include <vector>

namespace engine {

class Node;

struct Vertex {
    float x, y, z;        // z = 0 is the design area
    float u, v;           // 0 to 1, from the top left of the texture
    std::uint32_t color;  // premultiplied, red in the lowest byte
};

inline std::uint32_t packed(Color c) {
    auto pre = [&](int v) { return static_cast<std::uint32_t>((v * c.a + 127) / 255); };
    return pre(c.r) | pre(c.g) << 8 | pre(c.b) << 16 | static_cast<std::uint32_t>(c.a) << 24;
}

// The point `at` of a node that stands in the world as `placed` says.
inline Vertex vertexAt(const Transform& placed, Vec2 at, float u, float v, std::uint32_t color) {
    const Vec2 world = placed.apply(at);
    return {world.x, world.y, placed.depth(at), u, v, color};
}

enum class Blend : std::uint8_t { Normal, Additive };

// A picture in the graphics card's memory. Known by its size at once, loaded when first drawn, loaded again after the
// graphics context was lost.
class Texture {
public:
    virtual ~Texture() = default;
    virtual Size size() const = 0;  // in its own pixels
    // Makes it ready to be drawn and returns the graphics card's number for it. Only the painter calls this.
    virtual unsigned load() const { return 0; }
    virtual void prepare() const {}  // it will be drawn soon: what can be done in the background begins
};

// A texture that code fills: glyphs, snapshots. Pixels are premultiplied, red in the lowest byte, from the top left.
// It may be written at any time, also while a scene is being drawn; what was written is there when the frame is shown.
class PixelPage : public Texture {
public:
    PixelPage(int width, int height);
    ~PixelPage() override;
    void write(int x, int y, int width, int height, std::span<const std::uint32_t> pixels);
    Size size() const override { return {static_cast<float>(width_), static_cast<float>(height_)}; }
    unsigned load() const override;

private:
    int width_, height_;
    std::vector<std::uint32_t> pixels_;  // kept: the graphics card may forget them
    mutable int dirtyFrom_, dirtyTo_;    // rows that the card does not have yet
    mutable unsigned texture_ = 0;
    mutable int context_ = 0;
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
    // Node::visit() hands over every node with a globalZ. True: it is visited again after everything else (above 0) or
    // before it (below 0), and nothing of it is to be drawn now. False: this is that later visit, draw it.
    virtual bool defer(int globalZ, const Node& node, const Transform& parent, Color parentTint) = 0;
};

}  // namespace engine
