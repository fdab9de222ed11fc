// Live nodes drawn into a picture, at the place and in the look that they have on the screen now.
#pragma once

#include "engine/node.h"

#include <memory>
#include <span>

namespace engine {

// A node of the size of the design area that shows them. It keeps the picture, not the nodes.
std::unique_ptr<Node> snapshot(std::span<Node* const> nodes);

}  // namespace engine
