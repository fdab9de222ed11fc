#include "game/bubbles/bubble.h"

#include "engine/painter.h"
#include "game/shell/node_helpers.h"

using namespace engine;

Node* RelaxBubbleWhen::setBody(std::string_view layout) { return bodyNode = add(layoutOrNothing(layout)); }

// Most rows of a long board lie off the screen.
void RelaxBubbleWhen::visit(Painter& painter, const Transform& parent, Color parentTint) const {
    if (type == BubbleTypes::Empty) return;
    constexpr float reach = 120;  // with what sticks out of it
    Vec2 at = parent.apply(position());
    if (!painter.sees({at.x - reach, at.y - reach, 2 * reach, 2 * reach})) return;
    Node::visit(painter, parent, parentTint);
}

SubtypeBubbleEmpty::SubtypeBubbleEmpty() : RelaxBubbleWhen(BubbleTypes::Empty) {}
