// Nodes shown once more, at the place and in the look that they have on the screen: as a picture, or live.
#pragma once

#include "engine/node.h"

#include <memory>
#include <span>
#include <vector>

namespace engine {

// A node of the size of the design area that shows them. It keeps the picture, not the nodes.
std::unique_ptr<Node> snapshot(std::span<Node* const> nodes);

// Draws nodes that stand elsewhere, above what covers them there. They move on, and feel only where they stand.
class Mirror : public Node {
public:
    void show(std::vector<Handle<Node>> nodes) { nodes_ = std::move(nodes); }
    void draw(Painter&, const Transform&, Color) const override;

private:
    std::vector<Handle<Node>> nodes_;
};

}  // namespace engine
