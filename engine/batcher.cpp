/*
 * Turns one frame's quads and triangles into OpenGL draw calls. begin() empties the lists; quad()
 * and triangles() append vertices and 16-bit indices, and runFor() decides whether they join the
 * last run or open a new one. defer() puts a node aside until end(), which visits such nodes,
 * sorts the runs by globalZ, clears the surface and has drawRuns() upload everything once.
 * Textures, shaders and deferred nodes are held by pointer, so they must live until end() returns.
 */
#include "engine/batcher.h"

#include "engine/node.h"
#include "engine/shader.h"

#include <algorithm>
#include <cstddef>

namespace engine {
namespace {

constexpr std::size_t kMostVertices = 65536;  // that 16-bit indices reach

// An eye above the middle of the design area, far enough that the plane z = 0 fills the view exactly. What comes nearer
// grows.
void projectionFor(Size design, float (&out)[16]) {
    // Half the height over the eye's distance is the tangent of half the angle: 0.5 / 0.866 =
    // 0.577, that of 30 degrees.
    float eye = design.height * 0.866f;  // a view of 60 degrees
    float nearest = eye * 0.1f, farthest = eye * 10;
    float depthScale = (farthest + nearest) / (farthest - nearest);
    float depthShift = 2 * farthest * nearest / (farthest - nearest) / eye;
    // Column by column, as OpenGL reads it. The last row makes w = 1 - z / eye: 1 at z = 0, where
    // x from 0 to the design width becomes -1 to 1, and 0.5 at z = eye / 2, where everything
    // stands twice as far from the middle.
    const float columns[16] = {2 / design.width,
                               0,
                               0,
                               0,  //
                               0,
                               2 / design.height,
                               0,
                               0,  //
                               0,
                               0,
                               -depthScale / eye,
                               -1 / eye,  //
                               -1,
                               -1,
                               depthScale - depthShift,
                               1};
    std::copy(std::begin(columns), std::end(columns), out);
}

Rect common(const Rect& a, const Rect& b) {
    float left = std::max(a.x, b.x), bottom = std::max(a.y, b.y);
    return {left, bottom, std::max(0.0f, std::min(a.x + a.width, b.x + b.width) - left),
            std::max(0.0f, std::min(a.y + a.height, b.y + b.height) - bottom)};
}

bool outside(const Vertex (&c)[4], const Rect& clip) {
    auto all = [&](auto test) { return test(c[0]) && test(c[1]) && test(c[2]) && test(c[3]); };
    if (!all([](const Vertex& v) { return v.z == 0; })) return false;  // perspective may bring it in
    // All four corners must lie beyond the same edge. A quad that is out of sight but beyond no
    // single edge is kept, and the scissor hides it.
    return all([&](const Vertex& v) { return v.x <= clip.x; }) ||
           all([&](const Vertex& v) { return v.x >= clip.x + clip.width; }) ||
           all([&](const Vertex& v) { return v.y <= clip.y; }) ||
           all([&](const Vertex& v) { return v.y >= clip.y + clip.height; });
}

}  // namespace

Batcher::Batcher() : context_(graphics::context()) { glGenBuffers(2, buffers_); }

Batcher::~Batcher() {
    // Buffer names belong to the context that made them; in a newer one the same numbers may stand
    // for other buffers.
    if (context_ == graphics::context()) glDeleteBuffers(2, buffers_);
}

void Batcher::begin(Size design, const graphics::Pixels& place) {
    design_ = design;
    place_ = place;
    vertices_.clear();
    indices_.clear();
    runs_.clear();
    later_.clear();
    clips_.assign(1, {0, 0, design.width, design.height});
    clipStack_.assign(1, 0);
    globalZ_ = 0;
}

// Only the last run can be joined, since reaching further back would change the order of painting.
// Call it before adding the vertices, then raise the run's index count; the reference holds until
// the next run is added.
Batcher::Run& Batcher::runFor(const Texture& texture, const Shader* shader, std::size_t vertices) {
    int clip = clipStack_.back();
    if (!runs_.empty()) {
        Run& last = runs_.back();
        if (last.texture == &texture && last.shader == shader && last.clip == clip && last.globalZ == globalZ_ &&
            vertices_.size() - last.firstVertex + vertices <= kMostVertices)
            return last;
    }
    // A new run keeps the base of the one before while its indices still fit, which spares
    // drawRuns() new vertex pointers. With 65534 vertices since the base, a quad would make 65538,
    // so the base moves to the present end and indices start at 0 again.
    std::size_t base = runs_.empty() ? 0 : runs_.back().firstVertex;
    if (vertices_.size() - base + vertices > kMostVertices) base = vertices_.size();
    return runs_.emplace_back(Run{&texture, shader, clip, globalZ_, base, indices_.size(), 0});
}

// With premultiplied colours, light that is added is a colour without opacity: it needs no state of its own.
static std::uint32_t blended(std::uint32_t color, Blend blend) {
    // The top byte is the opacity. At 0 the blend function of drawRuns() keeps all that lies
    // beneath and adds the colour to it.
    return blend == Blend::Additive ? color & 0x00ffffffu : color;
}

void Batcher::quad(const Texture& texture, const Vertex (&corners)[4], Blend blend, const Shader* shader) {
    if (outside(corners, clips_[clipStack_.back()])) return;
    Run& run = runFor(texture, shader, 4);
    auto first = static_cast<std::uint16_t>(vertices_.size() - run.firstVertex);
    vertices_.insert(vertices_.end(), std::begin(corners), std::end(corners));
    if (blend != Blend::Normal)
        for (auto v = vertices_.end() - 4; v != vertices_.end(); ++v) v->color = blended(v->color, blend);
    auto at = [&](int i) { return static_cast<std::uint16_t>(first + i); };
    // Two triangles that share the diagonal from corner 0 to corner 2, so the corners must go
    // round the outline.
    const std::uint16_t corner[6] = {at(0), at(1), at(2), at(0), at(2), at(3)};
    indices_.insert(indices_.end(), std::begin(corner), std::end(corner));
    run.indices += 6;
}

void Batcher::triangles(const Texture& texture, std::span<const Vertex> corners, Blend blend, const Shader* shader) {
    // 65535, so that longer lists are cut between triangles. One or two corners left over at the
    // end are dropped.
    constexpr std::size_t most = kMostVertices / 3 * 3;
    while (corners.size() >= 3) {
        std::size_t count = std::min(most, corners.size() / 3 * 3);
        Run& run = runFor(texture, shader, count);
        for (const Vertex& corner : corners.first(count)) {
            indices_.push_back(static_cast<std::uint16_t>(vertices_.size() - run.firstVertex));
            vertices_.push_back(corner);
            vertices_.back().color = blended(corner.color, blend);
        }
        run.indices += count;
        corners = corners.subspan(count);
    }
}

const Texture& Batcher::white() const {
    static const PixelPage* page = [] {  // never destroyed: at exit the graphics context may be gone already
        auto made = new PixelPage(1, 1);
        const std::uint32_t pixel = 0xffffffff;
        made->write(0, 0, 1, 1, {&pixel, 1});
        return made;
    }();
    return *page;
}

void Batcher::pushClip(const Rect& world) {
    // Cut by the clip in force, so an inner clip never shows more than the outer one. The
    // rectangle stays in clips_ after popClip(), as runs refer to it by number.
    clips_.push_back(common(clips_[clipStack_.back()], world));
    clipStack_.push_back(static_cast<int>(clips_.size()) - 1);
}

void Batcher::popClip() {
    if (clipStack_.size() > 1) clipStack_.pop_back();
}

bool Batcher::sees(const Rect& world) const {
    Rect seen = common(clips_[clipStack_.back()], world);
    return seen.width > 0 && seen.height > 0;
}

bool Batcher::defer(int globalZ, const Node& node, const Transform& parent, Color parentTint) {
    // end() is visiting this very node, and false lets it be painted now. A node that defers
    // itself on each visit would otherwise be queued without end.
    if (playing_ == &node) return false;
    later_.push_back({globalZ, &node, parent, parentTint});
    return true;
}

int Batcher::end(Color background) {
    // Deferred nodes are painted without the clips that were in force where they were put aside.
    clipStack_.assign(1, 0);
    for (std::size_t i = 0; i < later_.size(); ++i) {  // grows while it is played
        // A copy, because a visit may defer further nodes and so move the list's memory.
        Later next = later_[i];
        globalZ_ = next.globalZ;
        playing_ = next.node;
        next.node->visit(*this, next.parent, next.tint);
    }
    playing_ = nullptr;
    // Stable, so runs of equal globalZ keep their order. What was painted directly has 0, so
    // negative values go beneath it. Vertices and indices stay put, as each run knows where its
    // own begin.
    if (!later_.empty())
        std::stable_sort(runs_.begin(), runs_.end(), [](const Run& a, const Run& b) { return a.globalZ < b.globalZ; });

    glViewport(place_.x, place_.y, place_.width, place_.height);
    // Clearing obeys the scissor but not the viewport, so what lies around the place takes the
    // background colour too.
    glDisable(GL_SCISSOR_TEST);
    glClearColor(background.r / 255.0f, background.g / 255.0f, background.b / 255.0f, background.a / 255.0f);
    glClear(GL_COLOR_BUFFER_BIT);
    if (!runs_.empty()) drawRuns();
    return static_cast<int>(runs_.size());
}

void Batcher::drawRuns() {
    float projection[16];
    projectionFor(design_, projection);
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    glEnable(GL_BLEND);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glActiveTexture(GL_TEXTURE0);
    glBindBuffer(GL_ARRAY_BUFFER, buffers_[0]);
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(vertices_.size() * sizeof(Vertex)), vertices_.data(),
                 GL_STREAM_DRAW);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffers_[1]);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(indices_.size() * sizeof(std::uint16_t)),
                 indices_.data(), GL_STREAM_DRAW);
    for (unsigned i = 0; i < 3; ++i) glEnableVertexAttribArray(i);

    auto offset = [](std::size_t bytes) { return reinterpret_cast<const void*>(bytes); };
    // No run has this base, so the first one sets the vertex pointers. ES 2 cannot add an offset
    // to the indices in a draw call; moving the pointers does it instead.
    std::size_t base = ~std::size_t{0};
    const Shader* shader = nullptr;
    int clip = 0;
    plainProgram().use(projection);
    for (const Run& run : runs_) {
        if (run.firstVertex != base) {
            base = run.firstVertex;
            std::size_t start = base * sizeof(Vertex);
            glVertexAttribPointer(0, 3, GL_FLOAT, GL_FALSE, sizeof(Vertex), offset(start + offsetof(Vertex, x)));
            glVertexAttribPointer(1, 2, GL_FLOAT, GL_FALSE, sizeof(Vertex), offset(start + offsetof(Vertex, u)));
            glVertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, GL_TRUE, sizeof(Vertex),
                                  offset(start + offsetof(Vertex, color)));
        }
        if (run.shader != shader) {
            shader = run.shader;
            // A shader that the card does not take leaves the sprite in its plain look.
            if (!shader || !static_cast<const Program*>(shader)->use(projection)) plainProgram().use(projection);
        }
        if (run.clip != clip) {
            clip = run.clip;
            if (clip) {
                const Rect& c = clips_[clip];
                // Edges are rounded, not widths, so that clips side by side meet without a gap.
                // With 3 units on 10 pixels, 0 to 1 covers pixels 0 to 3 and 1 to 2 covers 3 to 7.
                auto x = [&](float p) { return static_cast<int>(std::lround(p * place_.width / design_.width)); };
                auto y = [&](float p) { return static_cast<int>(std::lround(p * place_.height / design_.height)); };
                glEnable(GL_SCISSOR_TEST);
                glScissor(place_.x + x(c.x), place_.y + y(c.y), x(c.x + c.width) - x(c.x), y(c.y + c.height) - y(c.y));
            } else {
                glDisable(GL_SCISSOR_TEST);
            }
        }
        glBindTexture(GL_TEXTURE_2D, run.texture->load());
        glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(run.indices), GL_UNSIGNED_SHORT,
                       offset(run.firstIndex * sizeof(std::uint16_t)));
    }
    glDisable(GL_SCISSOR_TEST);
}

}  // namespace engine
