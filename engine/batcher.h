// The painter on OpenGL ES 2. Gathers the triangles of a whole frame, then hands them over in as few calls as their
// order allows.
#pragma once

#include "engine/graphics.h"
#include "engine/painter.h"

#include <vector>

namespace engine {

class Program;

class Batcher : public Painter {
public:
    Batcher();
    ~Batcher() override;
    Batcher(const Batcher&) = delete;

    void begin(Size design, const graphics::Pixels& place);
    int end(Color background);  // draws; returns the number of draw calls

    void quad(const Texture&, const Vertex (&corners)[4], Blend, const Shader*) override;
    void triangles(const Texture&, std::span<const Vertex> corners, Blend, const Shader*) override;
    const Texture& white() const override;
    void pushClip(const Rect& world) override;
    void popClip() override;
    bool sees(const Rect& world) const override;
    bool defer(int globalZ, const Node&, const Transform& parent, Color parentTint) override;

private:
    struct Run {  // neighbours that go out in one call
        const Texture* texture;
        const Shader* shader;
        int clip;
        int globalZ;
        std::size_t firstVertex;  // indices count from here
        std::size_t firstIndex, indices;
    };
    struct Later {
        int globalZ;
        const Node* node;
        Transform parent;
        Color tint;
    };

    Run& runFor(const Texture&, const Shader*, std::size_t vertices);
    void drawRuns();

    std::vector<Vertex> vertices_;
    std::vector<std::uint16_t> indices_;
    std::vector<Run> runs_;
    std::vector<Rect> clips_;  // of this frame; the first is the whole design area
    std::vector<int> clipStack_;
    std::vector<Later> later_;
    const Node* playing_ = nullptr;
    int globalZ_ = 0;
    Size design_;
    graphics::Pixels place_;
    unsigned buffers_[2] = {0, 0};
    int context_ = 0;
};

}  // namespace engine
