// What a layout or skeleton file says, parsed once and never changed: trees are made from it, timelines run on it.
// docs/layouts.md tells how such a file is written. The asset builder checks its sources with the same parser.
#pragma once

#include "engine/action.h"
#include "engine/layout.h"
#include "engine/node.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace tinyxml2 {
class XMLElement;
}

namespace engine {

enum class Property : std::uint8_t { Position, Scale, Rotation, Opacity, Color, Visible, Picture, Anchor };

struct Key {
    int frame = 0;
    Ease ease = Ease::Linear;  // on the way to this key
    float value[3] = {0, 0, 0};
};

struct Track {
    std::size_t target = 0;  // one of Moves::paths
    Property property = Property::Position;
    std::vector<Key> keys;  // by frame, never empty
    int edge = 0;           // of a node that stands at the upper (1) or lower (-1) edge of the screen
    bool jumps() const { return property == Property::Visible || property == Property::Picture; }
};

// What moves, and how: the timeline of a layout, or one animation of a skeleton.
struct Moves {
    std::vector<std::string> paths;     // of the moved nodes, below the one that the timeline runs on
    std::vector<std::string> pictures;  // what the keys of picture tracks count
    std::vector<Track> tracks;
    int lastFrame = 0;
};

struct Attribute;

// One attribute as it stands in the file: kept only when it is given, so that an embedded layout keeps the rest.
struct Setting {
    const Attribute* what = nullptr;
    float number[4] = {0, 0, 0, 0};
    std::string text;
};

enum class Kind : std::uint8_t { Node, Image, Button, Text, Bar, Scroll, Panel, Layout, Particles, Skeleton, Color };

struct NodeSpec {
    Kind kind = Kind::Node;
    std::string name;
    std::string source;             // the picture, or the file of an embedded layout, skeleton or particles
    std::string pressed, disabled;  // pictures of a button
    Vec2 position;
    std::vector<Setting> settings;
    std::vector<NodeSpec> children;
};

struct LayoutFile {
    struct Clip {
        std::string name;
        Moves moves;
    };
    struct Skin {
        std::string name;
        std::vector<std::pair<std::string, std::string>> pictures;  // node path, picture
    };
    std::string file;
    ScreenFrames frames;
    NodeSpec root;
    Moves moves;
    std::vector<Clip> clips;  // of a skeleton
    std::vector<Skin> skins;
};

using LayoutComplaint = std::function<void(const tinyxml2::XMLElement& where, const std::string& what)>;

// Skips what it does not understand, and says so.
LayoutFile parseLayout(const tinyxml2::XMLElement& root, const LayoutComplaint& complain);

// "panel/board"; null when the file does not hold it.
const NodeSpec* findNode(const NodeSpec& root, std::string_view path);

// From the content folder, parsed at the first call. Null, and a complaint, when it cannot be read.
std::shared_ptr<const LayoutFile> layoutFile(std::string_view file);

// The nodes that the file describes, below a fresh root. Null, and a complaint, for a file that holds itself.
std::unique_ptr<Node> build(const LayoutFile& file);

}  // namespace engine
