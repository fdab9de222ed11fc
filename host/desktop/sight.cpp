/*
 * Finds what keeps a node from being seen or touched, in three questions that build on each other:
 * is it there, is it covered, does a finger on its middle reach it. Each one asks the former first
 * and passes its answer on, so the cheap tests of boxes and opacity come before the drawing of two
 * pictures. Covers are looked for in the current scene, so there has to be one. Places are
 * compared as upright boxes in world coordinates, which for a tilted node are larger than the
 * node.
 */
#include "host/desktop/sight.h"

#include "engine/particles.h"
#include "engine/screen.h"
#include "engine/skeleton.h"
#include "engine/sprite.h"
#include "engine/stage.h"
#include "engine/widgets.h"
#include "game/lessons/guide_overlay.h"
#include "host/desktop/hands.h"

#include <algorithm>
#include <cstdlib>
#include <functional>

using namespace engine;

namespace host {

namespace {

// Used from both ends: at 25 or less a node is unseen, and a picture must be above 230 to count as
// a cover.
constexpr int kFaint = 25;  // of 255: what has no more opacity is not seen

struct Box {
    Vec2 low, high;
    // Boxes that only touch have nothing in common. For boxes apart, common() gives a low beyond
    // its high, which is read here as empty.
    bool isEmpty() const { return low.x >= high.x || low.y >= high.y; }
};

// All four corners are needed, as a turn can make each of them the lowest: 100 by 20, turned by a
// quarter, becomes 20 by 100.
Box boxOf(const Node& node) {
    const auto [width, height] = node.size();
    const Transform world = node.world();
    Box box{world.apply({0, 0}), world.apply({0, 0})};
    for (const Vec2 corner : {Vec2{width, 0}, Vec2{0, height}, Vec2{width, height}}) {
        const Vec2 at = world.apply(corner);
        box.low = {std::min(box.low.x, at.x), std::min(box.low.y, at.y)};
        box.high = {std::max(box.high.x, at.x), std::max(box.high.y, at.y)};
    }
    return box;
}

Box common(const Box& a, const Box& b) {
    return {{std::max(a.low.x, b.low.x), std::max(a.low.y, b.low.y)},
            {std::min(a.high.x, b.high.x), std::min(a.high.y, b.high.y)}};
}

Box screenBox() { return {{0, 0}, {stage::designSize().width, stage::designSize().height}}; }

// Skeletons and sparks have no box: their place counts.
bool isPoint(const Node& node) { return dynamic_cast<const Skeleton*>(&node) || dynamic_cast<const Particles*>(&node); }

// `opacity` is what the parents leave; the node's own is multiplied in here. 40 under parents of
// 128 gives 128 * 40 / 255 = 20, too faint, and its children are not asked. A node outside the
// window still has them asked, as they may lie beyond its box.
bool showsAnything(const Node& node, Box window, int opacity) {
    opacity = opacity * node.opacity() / 255;
    if (!node.visible() || opacity <= kFaint) return false;
    const Box box = boxOf(node);
    if (!common(box, window).isEmpty()) return true;
    // A box without size would be empty in the test above, so one unit at its place stands for it.
    if (isPoint(node) && !common({box.low, box.low + Vec2{1, 1}}, window).isEmpty()) return true;
    // Children are cut off at the edge of the view. `window` is a copy, so the node's siblings
    // keep theirs.
    if (dynamic_cast<const ScrollView*>(&node)) window = common(box, window);
    return std::ranges::any_of(node.children(),
                               [&](const auto& child) { return showsAnything(*child, window, opacity); });
}

// Both pictures must have the same size. A colour of 100 equals 112 but not 113; 19 pixels that
// differ are let pass, 20 are not. The top byte of a pixel is not compared.
bool looksTheSame(const std::vector<std::uint32_t>& one, const std::vector<std::uint32_t>& other) {
    constexpr int little = 12, few = 20;  // of 255; pixels
    int differ = 0;
    for (std::size_t i = 0; i < one.size() && differ < few; ++i) {
        if (one[i] == other[i]) continue;
        for (int shift = 0; shift < 24; shift += 8)
            if (std::abs(static_cast<int>(one[i] >> shift & 255) - static_cast<int>(other[i] >> shift & 255)) >
                little) {
                ++differ;
                break;
            }
    }
    return differ < few;
}

// Drawing costs time: only asked when something lies over the node.
bool changesNothing(Node& node) {
    // The node's opacity is put back before returning, so the caller finds it unchanged. An empty
    // picture proves nothing and counts as a change.
    const auto with = screen::pixels();
    const int opacity = node.opacity();
    node.setOpacity(0);
    const auto without = screen::pixels();
    node.setOpacity(opacity);
    return !with.empty() && looksTheSame(with, without);
}

// The last thing drawn over the node that `counts`, and is no part of it.
const Node* above(const Node& node, const std::function<bool(const Node&)>& counts) {
    // Nodes visited before this one lie below it. Those that carry it are left out like its own
    // parts, and each later match replaces the former. A node that is not visited itself has
    // nothing above it.
    const Node* found = nullptr;
    bool later = false;
    forEachSeen(*stage::scene(), [&](Node& each) {
        if (&each == &node) later = true;
        if (later && !node.carries(&each) && !each.carries(&node) && counts(each)) found = &each;
    });
    return found;
}

bool isPicture(const Node& node) { return dynamic_cast<const Sprite*>(&node) || dynamic_cast<const ColorBox*>(&node); }

int opacityOf(const Node& node) {
    int opacity = 255;
    for (const Node* each = &node; each; each = each->parent()) opacity = opacity * each->opacity() / 255;
    return opacity;
}

// A picture that leaves nothing of the node's box free. It may still have holes.
const Node* coverOf(const Node& node) {
    // Only the part on the screen has to be covered: for a node from -50 to 50, a picture that
    // begins at 0 is enough.
    const Box box = common(boxOf(node), screenBox());
    return above(node, [&](const Node& each) {
        const Box other = boxOf(each);
        return isPicture(each) && opacityOf(each) > 255 - kFaint && other.low.x <= box.low.x &&
               other.low.y <= box.low.y && other.high.x >= box.high.x && other.high.y >= box.high.y;
    });
}

// The lesson takes the finger, but it points at the node: a player sees no difference.
bool pointsAt(const Node& cover, const Node& node) {
    if (!ThatGuideSinger::points()) return false;
    const ThatGuideSinger& lesson = *ThatGuideSinger::instance;
    if (lesson.passesAnywhere() && lesson.find("veil") == &cover) return true;
    return lesson.find("button") == &cover &&
           (isUnder(node, cover.worldPosition()) || middleOf(node) == cover.worldPosition());
}

}  // namespace

// The root and parents whose names are empty or begin with '~' are left out: root, panel, ~3, play
// becomes "panel/play".
std::string pathOf(const Node& node) {
    std::string path = node.name();
    for (const Node* each = node.parent(); each && each->parent(); each = each->parent())
        if (!each->name().empty() && each->name()[0] != '~')
            path = path.empty() ? each->name() : each->name() + "/" + path;
    return path;
}

std::string whyNotThere(const Node& node) {
    if (!node.visibleInTree()) return "it is hidden";
    if (opacityOf(node) <= kFaint) return "it is transparent";
    // showsAnything() narrows the window only on its way down, so the views around the node must
    // be counted here.
    Box window = screenBox();
    for (const Node* each = node.parent(); each; each = each->parent())
        if (dynamic_cast<const ScrollView*>(each)) window = common(boxOf(*each), window);
    // The parent's opacity goes in, not the node's, which would otherwise count twice: 128 would
    // become 64.
    return showsAnything(node, window, node.parent() ? opacityOf(*node.parent()) : 255) ? "" : "it is off the screen";
}

std::string whyUnseen(Node& node) {
    if (const std::string why = whyNotThere(node); !why.empty()) return why;
    const Node* cover = coverOf(node);
    // The box of a picture with holes covers more than the picture does, so the pixels have the
    // last word.
    return cover && changesNothing(node) ? pathOf(*cover) + " lies over it" : "";
}

std::string whyOutOfReach(Node& node) {
    if (const std::string why = whyUnseen(node); !why.empty()) return why;
    const Vec2 at = middleOf(node);
    // One visible edge is enough to be seen, but the finger goes to the middle, which may still be
    // outside.
    if (!isUnder(*stage::scene(), at)) return "its middle is off the screen";
    const Node* cover = above(node, [at](const Node& each) { return each.touchEnabled() && isUnder(each, at); });
    return cover && !pointsAt(*cover, node) ? pathOf(*cover) + " lies over it" : "";
}

}  // namespace host
