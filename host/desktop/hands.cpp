/*
 * Finds what a finger could press on the current scene. The walk goes through the tree in drawing
 * order and collects the nodes that feel touches; a button counts when no later one of them lies
 * over its middle. Whether a node lies under a point also depends on the lists around it.
 */
#include "host/desktop/hands.h"

#include "engine/stage.h"
#include "engine/widgets.h"

#include <algorithm>

using namespace engine;

namespace host {

bool isUnder(const Node& node, Vec2 at) {
    if (!node.hit(at)) return false;
    // A row scrolled out of its list still has its place in the tree, but the list no longer
    // covers that point, so the row does not count.
    for (const Node* each = node.parent(); each; each = each->parent())
        if (dynamic_cast<const ScrollView*>(each) && !each->hit(at)) return false;
    return true;
}

Vec2 middleOf(const Node& node) { return node.toWorld({node.size().width / 2, node.size().height / 2}); }

void forEachSeen(Node& node, const std::function<void(Node&)>& what) {
    if (!node.visible() || node.scaleX() == 0 || node.scaleY() == 0) return;
    const std::vector<Node*> children = node.inDrawingOrder();
    // Children with a negative z are drawn before their parent, the others after it. This relies
    // on inDrawingOrder() putting the negative ones first.
    const auto above = std::ranges::find_if(children, [](const Node* child) { return child->z() >= 0; });
    for (auto child = children.begin(); child != above; ++child) forEachSeen(**child, what);
    what(node);
    for (auto child = above; child != children.end(); ++child) forEachSeen(**child, what);
}

std::vector<Node*> buttonsInReach() {
    std::vector<Node*> feeling, buttons;
    forEachSeen(*stage::scene(), [&](Node& node) {
        if (node.touchEnabled()) feeling.push_back(&node);
    });
    for (auto node = feeling.begin(); node != feeling.end(); ++node) {
        const Vec2 at = middleOf(**node);
        const auto covers = [at](const Node* other) { return isUnder(*other, at); };
        // Only nodes further on in the list can lie on top. Those without a handler are no buttons
        // themselves, but they still cover what is below them.
        if ((*node)->touchHandler() && isUnder(*stage::scene(), at) && covers(*node) &&
            std::none_of(node + 1, feeling.end(), covers))
            buttons.push_back(*node);
    }
    return buttons;
}

}  // namespace host
