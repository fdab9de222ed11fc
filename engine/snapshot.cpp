/*
 * Draws nodes again outside their own place in the tree. snapshot() renders them once into a page
 * of screen size and returns a node that shows it; Mirror visits them anew at every draw. Both go
 * through visitInPlace(), which rebuilds what the ancestors would have passed down.
 */
#include "engine/snapshot.h"

#include "engine/graphics.h"
#include "engine/stage.h"

namespace engine {
namespace {

class Snapshot : public Node {
public:
    Snapshot(Size size, std::unique_ptr<PixelPage> picture) : picture_(std::move(picture)) { setSize(size); }

    void draw(Painter& painter, const Transform& t, Color tint) const override {
        if (!picture_ || !tint.a) return;
        auto corner = [&](Vec2 at, float u, float v) { return vertexAt(t, at, u, v, packed(tint)); };
        Size s = size();
        // v runs from 1 at the lower edge to 0 at the upper one, so the first row of pixels is at
        // the top.
        painter.quad(*picture_, {corner({0, 0}, 0, 1), corner({s.width, 0}, 1, 1), corner({s.width, s.height}, 1, 0),
                                 corner({0, s.height}, 0, 0)});
    }

private:
    std::unique_ptr<PixelPage> picture_;  // none when the game runs without a screen
};

// Place and tint come from the parent upwards; the node's own are left to visit().
void visitInPlace(const Node& node, Painter& painter, Color tint = {}) {
    Transform place;
    if (const Node* parent = node.parent()) {
        place = parent->world();
        for (; parent; parent = parent->parent()) tint = parent->color() * tint;
    }
    node.visit(painter, place, tint);
}

}  // namespace

std::unique_ptr<Node> snapshot(std::span<Node* const> nodes) {
    Size design = stage::designSize();
    const graphics::Pixels screen = graphics::screenPixels();
    auto pixels = graphics::drawApart(screen.width, screen.height, {0, 0, 0, 0}, [&](Painter& painter) {
        for (const Node* node : nodes)
            if (node) visitInPlace(*node, painter);
    });
    std::unique_ptr<PixelPage> picture;
    if (!pixels.empty()) {
        picture = std::make_unique<PixelPage>(screen.width, screen.height);
        picture->write(0, 0, screen.width, screen.height, pixels);
    }
    return std::make_unique<Snapshot>(design, std::move(picture));
}

void Mirror::draw(Painter& painter, const Transform&, Color tint) const {
    // The mirror's own transform is ignored, but its tint is multiplied in, so fading the mirror
    // fades what it shows.
    for (const Handle<Node>& node : nodes_)
        if (node && node->visibleInTree()) visitInPlace(*node.get(), painter, tint);
}

}  // namespace engine
