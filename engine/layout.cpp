/*
 * Builds trees of nodes from parsed layout files. loadLayout gets the parsed file and build makes
 * its root; filled applies the settings and then makes, fills and adds each child in turn. A child
 * that is itself a layout goes through loadLayout again, so build counts how deep it is and stops
 * a layout that holds itself. Each root remembers its file, which layoutAround finds from a node
 * inside.
 */
#include "engine/layout.h"

#include "engine/label.h"
#include "engine/layout_attributes.h"
#include "engine/layout_file.h"
#include "engine/log.h"
#include "engine/particles.h"
#include "engine/skeleton.h"
#include "engine/stage.h"
#include "engine/timeline.h"
#include "engine/widgets.h"

namespace engine {
namespace {

constexpr int kDeepest = 16;  // layouts and skeletons inside each other; more means that one holds itself

// Knows its file, for complaints. A parsed file stays for ever.
struct Root : Node {
    explicit Root(const std::string& of) : file(of) {}
    const std::string& file;
};

std::unique_ptr<Node> embedded(const NodeSpec& spec) {
    // Comes back to build(), so the depth count covers layouts inside layouts.
    auto node = loadLayout(spec.source);
    if (!node) return nullptr;
    for (const Setting& s : spec.settings)
        if (s.what->kind == AttributeKind::Frames)
            timelineOn(*node, spec.source)
                ->play(static_cast<int>(s.number[0]), static_cast<int>(s.number[1]), s.number[2] != 0);
    return node;
}

std::unique_ptr<Node> sprite(std::unique_ptr<Sprite> node, const std::string& picture) {
    if (!picture.empty()) node->setPicture(picture);
    return node;
}

std::unique_ptr<Node> fresh(const NodeSpec& spec) {
    switch (spec.kind) {
        case Kind::Node:
            return std::make_unique<Node>();
        case Kind::Image:
            return spec.source.empty() ? std::make_unique<Sprite>() : std::make_unique<Sprite>(spec.source);
        case Kind::Bar:
            return sprite(std::make_unique<Bar>(), spec.source);
        case Kind::Text:
            return std::make_unique<Label>();
        case Kind::Scroll:
            return std::make_unique<ScrollView>();
        case Kind::Color:
            // White and without a size until the settings are applied.
            return std::make_unique<ColorBox>(Color{}, Size{});
        case Kind::Particles:
            return Particles::create(spec.source);
        case Kind::Skeleton:
            return Skeleton::create(spec.source);
        case Kind::Layout:
            return embedded(spec);
        case Kind::Panel: {
            auto panel = std::make_unique<Node>();
            panel->setTouchEnabled(true);
            return panel;
        }
        case Kind::Button: {
            auto button = std::make_unique<Button>();
            // A missing pressed or disabled picture falls back to the normal one.
            if (!spec.source.empty())
                button->setPictures(spec.source, spec.pressed.empty() ? spec.source : spec.pressed,
                                    spec.disabled.empty() ? spec.source : spec.disabled);
            return button;
        }
    }
    return nullptr;
}

// Takes the node and hands it back, calling itself for each child. For an embedded layout the node
// already has its own children, and those of `spec` are added to them.
std::unique_ptr<Node> filled(std::unique_ptr<Node> node, const NodeSpec& spec) {
    for (const Setting& setting : spec.settings) setting.what->apply(*node, setting);
    for (const NodeSpec& child : spec.children) {
        auto made = fresh(child);
        // What cannot be loaded has complained; its place in the tree stays, marked.
        if (!made) made = std::make_unique<Sprite>(child.source);
        // Set before the child's settings are applied, so that they can still change it. An
        // embedded layout keeps the anchor that its root came with.
        if (child.kind != Kind::Layout) made->setAnchor({0.5f, 0.5f});
        made = filled(std::move(made), child);
        // Read after filling, since settings may change it, and before the call, where `made` may
        // be moved from before another argument is evaluated.
        int z = made->z();
        node->add(std::move(made), z, child.name);
    }
    return node;
}

}  // namespace

// Half of the height beyond the layout's: 100 more give 50. It is negative when the design area is
// lower.
float extraRoom() { return (stage::designSize().height - kLayoutHeight) / 2; }

ScreenFrames screenFrames(std::string_view file) {
    auto parsed = layoutFile(file);
    return parsed ? parsed->frames : ScreenFrames{};
}

std::unique_ptr<Node> build(const LayoutFile& file) {
    // Counts the builds now in progress, not all of them: Level lowers it again on every way out.
    // The 17th inside the others is refused, and its parent puts a marked sprite in its place.
    static int depth = 0;
    struct Level {
        Level() { ++depth; }
        ~Level() { --depth; }
    } level;
    if (depth <= kDeepest) return filled(std::make_unique<Root>(file.file), file.root);
    log::complain("layout " + file.file + " holds itself");
    return nullptr;
}

std::unique_ptr<Node> loadLayout(std::string_view file) {
    auto parsed = layoutFile(file);
    return parsed ? build(*parsed) : nullptr;
}

// Starts at the node itself and stops at the nearest root, so within an embedded layout it names
// the inner file. Empty when no root is above.
std::string_view layoutAround(const Node& node) {
    const Node* at = &node;
    while (at && !dynamic_cast<const Root*>(at)) at = at->parent();
    return at ? static_cast<const Root*>(at)->file : std::string_view();
}

}  // namespace engine
