/*
 * Turns the XML of a layout or skeleton file into a LayoutFile: a tree of NodeSpecs and the tracks
 * of keys that move them. layoutFile() reads the file and hands the document to a Parser, which
 * builds the whole tree first, then resolves the paths of the moves against it, and for a skeleton
 * goes on to its clips and skins. Text becomes values in parseValue() for attributes and in key()
 * for moves; both only report failure, and the Parser complains about the element at hand. A
 * complaint does not stop the parse. Results are kept by file name and shared.
 */
#include "engine/layout_file.h"

#include "engine/files.h"
#include "engine/layout_attributes.h"
#include "engine/log.h"

#include <tinyxml2.h>

#include <cstdlib>
#include <cstring>
#include <unordered_map>

using tinyxml2::XMLElement;

namespace engine {
namespace {

// It also keeps frames small enough for a float to hold each whole number exactly, since frames
// are read as floats.
constexpr int kLongestTimeline = 100000;  // frames; what is longer is a slip of the pen

// The words are views into `text`, which must outlive them. Runs of blanks count as one gap, and a
// blank text gives no words.
std::vector<std::string_view> words(std::string_view text) {
    std::vector<std::string_view> out;
    for (std::size_t at = 0; (at = text.find_first_not_of(" \t\r\n", at)) != text.npos;) {
        // The last word has no blank after it, and npos is then cut down to the end of the text.
        std::size_t end = std::min(text.find_first_of(" \t\r\n", at), text.size());
        out.push_back(text.substr(at, end - at));
        at = end;
    }
    return out;
}

// "12", "12 34" or "12,34"; false when it is anything but `least` to `most` numbers.
bool numbers(std::string_view text, int least, int most, float* out) {
    // strtof() needs a terminating zero, and a view may end in the middle of a longer text: in
    // "0:360,640" the frame is just "0".
    std::string copy(text);
    const char* at = copy.c_str();
    int count = 0;
    for (;;) {
        while (*at == ' ' || *at == ',' || *at == '\n' || *at == '\t') ++at;
        // Reached at the end of the text, with all numbers read; only here can the call succeed. A
        // blank text has a count of 0 and fails when `least` is 1.
        if (!*at) return count >= least;
        char* end = nullptr;
        float value = std::strtof(at, &end);
        // The count is tested before the write, so `out` needs room for `most` numbers only; "12
        // 34" with `most` 1 fails at 34. Infinity and NaN are refused, which lets callers use NaN
        // as a mark for "not given". On failure the numbers before the bad one are already in
        // `out`.
        if (end == at || !std::isfinite(value) || count == most) return false;
        out[count++] = value;
        at = end;
    }
}

// Needs room for four numbers, and leaves them alone when the text is no colour.
bool color(std::string_view text, float* out) {
    Color read;
    if (!parseColor(text, read)) return false;
    out[0] = read.r;
    out[1] = read.g;
    out[2] = read.b;
    out[3] = read.a;
    return true;
}

// Gives 1 or 0. Any other text writes 0 too, so the result counts only when this returns true.
bool yesOrNo(std::string_view text, float* out) {
    *out = text == "yes";
    return text == "yes" || text == "no";
}

// Names must match to the letter, capitals included. An unknown one leaves `out` as it was.
bool easeNamed(std::string_view name, Ease& out) {
    static const std::pair<const char*, Ease> eases[] = {
        {"linear", Ease::Linear},         {"sineIn", Ease::SineIn},   {"sineOut", Ease::SineOut},
        {"sineInOut", Ease::SineInOut},   {"cubicIn", Ease::CubicIn}, {"cubicOut", Ease::CubicOut},
        {"cubicInOut", Ease::CubicInOut}, {"quartIn", Ease::QuartIn}, {"quartOut", Ease::QuartOut},
        {"quartInOut", Ease::QuartInOut}, {"backIn", Ease::BackIn},   {"backOut", Ease::BackOut},
        {"backInOut", Ease::BackInOut}};
    for (const auto& [known, ease] : eases)
        if (name == known) {
            out = ease;
            return true;
        }
    return false;
}

// Fills the number slots, or the text, in the layout that the apply functions of the attribute
// table read. On false the slots may be half written, and the caller drops the setting.
bool parseValue(AttributeKind kind, const char* text, Setting& out) {
    float* n = out.number;
    switch (kind) {
        case AttributeKind::Text:
            out.text = text;
            return true;
        case AttributeKind::Whole:
            // The bound keeps the later cast to int in range; "12.5" fails on the floor test.
            return numbers(text, 1, 1, n) && n[0] == std::floor(n[0]) && std::fabs(n[0]) < 1e9f;
        case AttributeKind::Number:
            return numbers(text, 1, 1, n);
        case AttributeKind::Pair:
            return numbers(text, 2, 2, n);
        case AttributeKind::OneOrPair:
            // NaN marks the second number as not given, which no number read can be. So "2"
            // becomes 2 and 2, while "2 0" keeps its zero.
            n[1] = NAN;
            if (!numbers(text, 1, 2, n)) return false;
            if (std::isnan(n[1])) n[1] = n[0];
            return true;
        case AttributeKind::Color:
            return color(text, n);
        case AttributeKind::YesNo:
            return yesOrNo(text, n);
        case AttributeKind::Outline: {  // "#5a2a0a 3"
            auto parts = words(text);
            // The width goes over the alpha in the fourth slot, so it must be read after the
            // colour.
            return parts.size() == 2 && color(parts[0], n) && numbers(parts[1], 1, 1, n + 3);
        }
        case AttributeKind::Align:
            // The place in this list, 0 to 2, is later cast to Align, so its order must match that
            // enum. The slot is written before each comparison and holds the right index when one
            // fits.
            for (int i = 0; const char* known : {"left", "center", "right"})
                if (n[0] = static_cast<float>(i++); std::strcmp(text, known) == 0) return true;
            return false;
        case AttributeKind::Edge:
            // The value is the sign by which extra room moves the node. With an extra room of 80,
            // a top node at y 1200 goes to 1280 and a bottom node at 100 goes to 20. Any other
            // text gives -1 as well, and the next line refuses it.
            n[0] = std::strcmp(text, "top") == 0 ? 1 : -1;
            return n[0] > 0 || std::strcmp(text, "bottom") == 0;
        case AttributeKind::Frames: {  // "0 60 loop"
            auto parts = words(text);
            // "0 60 loop" gives 0, 60, 1 and "0 60" gives 0, 60, 0. A third word other than loop
            // leaves the 0 and fails below; that test also makes sure there are two words before
            // they are read.
            n[2] = parts.size() == 3 && parts[2] == "loop";
            if (parts.size() != 2 && n[2] == 0) return false;
            return numbers(parts[0], 1, 1, n) && numbers(parts[1], 1, 1, n + 1) && n[0] >= 0 && n[1] >= n[0] &&
                   n[1] <= kLongestTimeline;
        }
    }
    return false;
}

// Completes the sentence "expected …" in a complaint. A new AttributeKind needs a case here and in
// parseValue(), which refuses values of a kind it has no case for.
const char* expected(AttributeKind kind) {
    switch (kind) {
        case AttributeKind::Text:
            return "text";
        case AttributeKind::Whole:
            return "a whole number";
        case AttributeKind::Number:
            return "a number";
        case AttributeKind::Pair:
            return "two numbers, as in \"360 640\"";
        case AttributeKind::OneOrPair:
            return "one or two numbers";
        case AttributeKind::Color:
            return "a colour, as in \"#2a4341\"";
        case AttributeKind::YesNo:
            return "yes or no";
        case AttributeKind::Outline:
            return "a colour and a width, as in \"#5a2a0a 3\"";
        case AttributeKind::Align:
            return "left, center or right";
        case AttributeKind::Edge:
            return "top or bottom";
        case AttributeKind::Frames:
            return "first and last frame, and \"loop\" if it goes round, as in \"0 60 loop\"";
    }
    return "";
}

// One attribute of <move>: the property it drives and how many numbers a key of it takes.
// `expected` is a sample key for complaints.
struct MoveKind {
    const char* name;
    Property property;
    int least, most;  // numbers in a value; 0: not numbers
    const char* expected;
};
// "pos" and "by" drive the same property, so a node with both counts as moved twice. Entries with
// 0 numbers are properties that key() reads in its own way, before it would call numbers().
const MoveKind kMoves[] = {
    {"pos", Property::Position, 2, 2, "0:360,640"},       {"by", Property::Position, 2, 2, "0:0,-40"},
    {"scale", Property::Scale, 1, 2, "0:0.3 or 0:1,0.8"}, {"rot", Property::Rotation, 1, 1, "0:-15"},
    {"alpha", Property::Opacity, 1, 1, "0:255"},          {"color", Property::Color, 0, 0, "0:#ffffff"},
    {"visible", Property::Visible, 0, 0, "0:yes"},        {"picture", Property::Picture, 0, 0, "0:folder/picture.png"},
    {"anchor", Property::Anchor, 2, 2, "0:0.5,0.5"}};

// `at` ends on the last step that the file holds.
const NodeSpec* follow(const NodeSpec*& at, std::string_view path) {
    // An empty path gives the starting node itself. `at` moves only when a step is found, so after
    // a failure the caller can see how far the path led.
    while (!path.empty()) {
        std::string_view step = path.substr(0, path.find('/'));
        // Drops the step and its slash; the last step has no slash, hence the min. "panel/icon"
        // leaves "icon", then nothing.
        path.remove_prefix(std::min(path.size(), step.size() + 1));
        // Among siblings of the same name the first one is taken, which is why children()
        // complains when a later one holds moves.
        auto next =
            std::find_if(at->children.begin(), at->children.end(), [&](const NodeSpec& c) { return c.name == step; });
        if (next == at->children.end()) return nullptr;
        at = &*next;
    }
    return at;
}

// Made for a single file, because frames_ gathers what its root says.
class Parser {
public:
    explicit Parser(const LayoutComplaint& complain) : complain_(complain) {}

    LayoutFile parse(const XMLElement& root) {
        LayoutFile out;
        bool skeleton = std::strcmp(root.Name(), "skeleton") == 0;
        // A wrong root is complained about and then read as a layout.
        if (!skeleton && std::strcmp(root.Name(), "layout") != 0)
            complain_(root, "expected <layout> or <skeleton>, found <" + std::string(root.Name()) + ">");
        attributes(root, out.root, true);
        out.frames = frames_;
        // An idle that is not given ends at 0 and does not count. With the default close at 80,
        // open="0 90" alone is enough for the complaint.
        if (std::max(frames_.open.last, frames_.idle.last) > frames_.close.first)
            complain_(root, "close=\"" + std::to_string(frames_.close.first) + " …\" begins before open and idle end");
        // Unnamed nodes that move get their names first, so that moves may stand anywhere in the file.
        children(root, out.root, skeleton);
        // Paths are resolved against the finished tree, so this must come after children().
        moves(root, out.root, "", out.root, out.moves);
        if (!skeleton) return out;
        for (const XMLElement* e = root.FirstChildElement(); e; e = e->NextSiblingElement()) {
            if (std::strcmp(e->Name(), "clip") == 0) clip(*e, out);
            if (std::strcmp(e->Name(), "skin") == 0) skin(*e, out);
        }
        // Must wait for the last clip, since each clip is filled up with what any of the others
        // moves.
        completeClips(out);
        return out;
    }

private:
    // Each attribute is tried in turn as a timeline part of the root, as the name, as a source
    // file, and last in the attribute table. One that fits nowhere, or has a bad value, is
    // complained about and left out.
    void attributes(const XMLElement& e, NodeSpec& spec, bool isRoot) {
        for (const auto* a = e.FirstAttribute(); a; a = a->Next()) {
            std::string name = a->Name();
            if (isRoot && name == "file") continue;  // where the builder puts it
            if (isRoot && screenFrames(e, *a)) continue;
            if (name == "name") {
                spec.name = a->Value();
                // follow() splits paths at each slash, so a node with one in its name could never
                // be reached.
                if (spec.name.empty() || spec.name.find('/') != spec.name.npos)
                    complain_(e, "a name without \"/\" expected");
                continue;
            }
            if (std::string* source = sourceNamed(name, spec)) {
                *source = a->Value();
                continue;
            }
            const Attribute* known = attributeNamed(name, spec.kind);
            if (!known) {
                complain_(e, "<" + std::string(e.Name()) + "> has no attribute \"" + name + "\"; it knows: name " +
                                 sourcesOf(spec.kind) + attributesOf(spec.kind));
                continue;
            }
            Setting setting{known, {}, {}};
            if (!parseValue(known->kind, a->Value(), setting)) {
                complain_(e, name + "=\"" + a->Value() + "\": expected " + expected(known->kind));
                continue;
            }
            // Kept beside the setting as well, because the keys of "by" are counted from it.
            if (name == "pos") spec.position = {setting.number[0], setting.number[1]};
            spec.settings.push_back(std::move(setting));
        }
        // Puts the settings that build on others at the end, and keeps the order of the file
        // within both groups. With edge="top" pos="0 100" the pos comes first; the other way round
        // it would overwrite the shift.
        std::stable_partition(spec.settings.begin(), spec.settings.end(), [](auto& s) { return !s.what->last; });
        if (!isRoot && spec.source.empty() &&
            (spec.kind == Kind::Layout || spec.kind == Kind::Particles || spec.kind == Kind::Skeleton))
            complain_(e, "src=\"file\" expected");
    }

    // open="0 20" and the like: whether it was one of them.
    bool screenFrames(const XMLElement& e, const tinyxml2::XMLAttribute& a) {
        // Points straight at the members of frames_, so a value that cannot be read leaves the
        // default in place.
        const std::pair<const char*, Frames*> known[] = {
            {"open", &frames_.open}, {"idle", &frames_.idle}, {"close", &frames_.close}};
        for (auto [name, frames] : known) {
            if (std::strcmp(a.Name(), name) != 0) continue;
            Setting given;
            if (parseValue(AttributeKind::Frames, a.Value(), given))
                *frames = {static_cast<int>(given.number[0]), static_cast<int>(given.number[1])};
            else
                complain_(e,
                          std::string(name) + "=\"" + a.Value() + "\": expected first and last frame, as in \"0 20\"");
            // Also true after a bad value: the attribute was recognised, and attributes() must not
            // complain again that it is unknown.
            return true;
        }
        return false;
    }

    // The string in the spec that the attribute fills, or null when it names no source for this
    // kind. These names are not in the attribute table, so sourcesOf() has to list the same ones.
    static std::string* sourceNamed(const std::string& name, NodeSpec& spec) {
        bool picture = spec.kind == Kind::Image || spec.kind == Kind::Bar || spec.kind == Kind::Button;
        bool file = spec.kind == Kind::Layout || spec.kind == Kind::Particles || spec.kind == Kind::Skeleton;
        if ((picture && name == "picture") || (file && name == "src")) return &spec.source;
        if (spec.kind == Kind::Button && name == "pressed") return &spec.pressed;
        if (spec.kind == Kind::Button && name == "disabled") return &spec.disabled;
        return nullptr;
    }
    // Each list ends with a space, so that the names from attributesOf() can follow directly.
    static const char* sourcesOf(Kind kind) {
        switch (kind) {
            case Kind::Image:
            case Kind::Bar:
                return "picture ";
            case Kind::Button:
                return "picture pressed disabled ";
            case Kind::Layout:
            case Kind::Particles:
            case Kind::Skeleton:
                return "src ";
            default:
                return "";
        }
    }

    // Both children() and moves() ask this, and they must agree on which elements are nodes, or
    // moves() would pair elements with the wrong specs.
    static bool isNode(const XMLElement& e, Kind* kind = nullptr) {
        static const std::pair<const char*, Kind> kinds[] = {
            {"node", Kind::Node},           {"image", Kind::Image},      {"button", Kind::Button},
            {"text", Kind::Text},           {"bar", Kind::Bar},          {"scroll", Kind::Scroll},
            {"panel", Kind::Panel},         {"layout", Kind::Layout},    {"color", Kind::Color},
            {"particles", Kind::Particles}, {"skeleton", Kind::Skeleton}};
        for (const auto& [name, found] : kinds)
            if (std::strcmp(e.Name(), name) == 0) {
                if (kind) *kind = found;
                return true;
            }
        return false;
    }

    // Looks at all depths, because the path of a moved node runs through each node above it, and
    // all of these need names.
    static bool holdsMove(const XMLElement& e) {
        for (const XMLElement* c = e.FirstChildElement(); c; c = c->NextSiblingElement())
            if (std::strcmp(c->Name(), "move") == 0 || holdsMove(*c)) return true;
        return false;
    }

    // Makes a spec for each node element below `parent`, in the order of the file. Moves are
    // skipped for the second walk, and clips and skins only directly below the root of a skeleton;
    // anywhere else these are unknown elements.
    void children(const XMLElement& parent, NodeSpec& out, bool skeletonRoot = false) {
        for (const XMLElement* e = parent.FirstChildElement(); e; e = e->NextSiblingElement()) {
            NodeSpec child;
            if (std::strcmp(e->Name(), "move") == 0) continue;
            if (skeletonRoot && (std::strcmp(e->Name(), "clip") == 0 || std::strcmp(e->Name(), "skin") == 0)) continue;
            if (!isNode(*e, &child.kind)) {
                complain_(*e, "no element <" + std::string(e->Name()) +
                                  ">; there are: node image button text bar scroll panel layout particles "
                                  "skeleton color move");
                continue;
            }
            // Must come before the check for a name below, as it is what reads the name.
            attributes(*e, child, false);
            if (holdsMove(*e)) {
                // The number is the child's index among the specs, so two made-up names never
                // clash: an unnamed third node becomes "~2".
                if (child.name.empty()) child.name = "~" + std::to_string(out.children.size());
                for (const NodeSpec& sibling : out.children)
                    if (sibling.name == child.name)
                        complain_(*e, "moves, but an earlier sibling has the same name \"" + child.name + "\"");
            }
            children(*e, child);
            // The child is complete with its own children here. It is moved into the vector, so
            // nothing may use it after this.
            out.children.push_back(std::move(child));
        }
    }

    // Walks the elements beside the specs that were made of them.
    void moves(const XMLElement& parent, const NodeSpec& spec, const std::string& path, const NodeSpec& root,
               Moves& out) {
        // Counts node elements only, just as children() added them. An unknown element has no spec
        // and must not advance it.
        std::size_t child = 0;
        for (const XMLElement* e = parent.FirstChildElement(); e; e = e->NextSiblingElement()) {
            if (std::strcmp(e->Name(), "move") == 0) {
                move(*e, path, root, out);
            } else if (isNode(*e)) {
                const NodeSpec& made = spec.children[child++];
                // An unnamed node would add an empty step to the path, but children() has named
                // each one that has a move below it.
                moves(*e, made, path.empty() ? made.name : path + "/" + made.name, root, out);
            }
        }
    }

    // 1 for top, -1 for bottom, 0 for a node without an edge, or for no node at all.
    static int edgeOf(const NodeSpec* node) {
        if (node)
            for (const Setting& s : node->settings)
                if (s.what->kind == AttributeKind::Edge) return static_cast<int>(s.number[0]);
        return 0;
    }

    // The place of the path among those that are moved.
    static std::size_t targetOf(const std::string& path, Moves& out) {
        const auto known = std::find(out.paths.begin(), out.paths.end(), path);
        // Taken before the push, which may make the iterator invalid. A new path gets the old size
        // as its index: with two paths known, the third gets 2.
        const auto index = static_cast<std::size_t>(known - out.paths.begin());
        if (known == out.paths.end()) out.paths.push_back(path);
        return index;
    }

    // Makes one track for each attribute that names a property. `below` is the path of the element
    // that the <move> stands in, and is empty for the root and for clips.
    void move(const XMLElement& e, const std::string& below, const NodeSpec& root, Moves& out) {
        std::string path = below;
        // The node is named from where the <move> stands: node="icon" inside "panel" gives
        // "panel/icon". Without it, the move is for the surrounding node itself.
        if (const char* node = e.Attribute("node")) path += (path.empty() ? "" : "/") + std::string(node);
        const NodeSpec* end = &root;
        // For "card/icon" where card is an embedded <layout>, `target` is null but `end` is card,
        // and the path is accepted. When even the first step is unknown, `end` is still the root,
        // and the move is refused.
        const NodeSpec* target = follow(end, path);
        // The path may lead on into an embedded file.
        if (!target && (end == &root || (end->kind != Kind::Layout && end->kind != Kind::Skeleton))) {
            complain_(e, "there is no node \"" + path + "\" to move");
            return;
        }
        // Counts in `out.paths`, which belongs to these Moves alone: the same node can have
        // another index in another clip.
        const std::size_t index = targetOf(path, out);
        for (const auto* a = e.FirstAttribute(); a; a = a->Next()) {
            std::string name = a->Name();
            if (name == "node") continue;
            const MoveKind* kind = nullptr;
            for (const MoveKind& known : kMoves)
                if (name == known.name) kind = &known;
            if (!kind) {
                complain_(e, "<move> has no \"" + name +
                                 "\"; it knows: node pos by scale rot alpha color visible picture anchor");
                continue;
            }
            // Only the root has an empty path.
            if (kind->property == Property::Position && path.empty()) {
                complain_(e, "the layout itself stands where its user puts it: move a node inside");
                continue;
            }
            bool relative = name == "by";
            // The starting position is known only for nodes of this file, and "by" is added to it.
            if (relative && !target) {
                complain_(e, "\"by\" needs a node of this file; use \"pos\"");
                continue;
            }
            for (const Track& other : out.tracks)
                if (other.target == index && other.property == kind->property)
                    complain_(e, "\"" + path + "\" has its " + name + " moved twice");
            // An edge matters to positions only, so tracks of other properties get 0.
            Track track{index, kind->property, {}, kind->property == Property::Position ? edgeOf(target) : 0};
            // Each word is one key. A bad one is dropped with a complaint, and the others still
            // make the track.
            for (std::string_view word : words(a->Value()))
                if (!key(word, *kind, track, out))
                    complain_(e, name + ": \"" + std::string(word) +
                                     "\" is not frame:value/ease with rising frames, as in " + kind->expected);
            if (relative)
                for (Key& k : track.keys) {
                    // On a node with pos="100 200", by="0:0,-40 20:0,0" becomes the keys 100,160
                    // and 100,200; from here on it is a plain position track.
                    k.value[0] += target->position.x;
                    k.value[1] += target->position.y;
                }
            // This must stand before the next line, since back() may not be called on an empty
            // vector.
            if (track.keys.empty()) continue;
            // Frames rise within a track, so its last key is also its latest.
            out.lastFrame = std::max(out.lastFrame, track.keys.back().frame);
            out.tracks.push_back(std::move(track));
        }
    }

    // Reads one "frame:value/ease" and adds it to the track. On false the track is unchanged.
    static bool key(std::string_view word, const MoveKind& kind, Track& track, Moves& out) {
        std::size_t colon = word.find(':');
        float frame = 0;
        if (colon == word.npos || !numbers(word.substr(0, colon), 1, 1, &frame)) return false;
        // Tested while still a float, so the cast to int below is exact and in range.
        if (frame < 0 || frame > kLongestTimeline || frame != std::floor(frame)) return false;
        Key key;
        key.frame = static_cast<int>(frame);
        // Frames must rise strictly: a second key at frame 10 is refused, as is one at 5 after 10.
        if (!track.keys.empty() && track.keys.back().frame >= key.frame) return false;
        std::string_view value = word.substr(colon + 1);
        // Comes before the search for an ease, because the slash in "folder/picture.png" belongs
        // to the path. Pictures therefore take no ease.
        if (kind.property == Property::Picture) {
            if (value.empty()) return false;
            // A key holds only numbers, so it stores the index that the path is about to get in
            // `out.pictures`.
            key.value[0] = static_cast<float>(out.pictures.size());
            out.pictures.emplace_back(value);
            track.keys.push_back(key);
            return true;
        }
        // "20:360,640/backOut" leaves "360,640" as the value. Without a slash the key keeps its
        // default ease.
        if (std::size_t slash = value.find('/'); slash != value.npos) {
            if (!easeNamed(value.substr(slash + 1), key.ease)) return false;
            value = value.substr(0, slash);
        }
        float n[4] = {0, 0, 0, 0};
        bool good = false;
        if (kind.property == Property::Visible)
            good = yesOrNo(value, n);
        else if (kind.property == Property::Color)
            good = color(value, n);
        else if (n[1] = NAN; numbers(value, kind.least, kind.most, n))
            good = true;
        if (!good) return false;
        // Only a value with a single number leaves the NaN: a scale of 0.3 becomes 0.3 and 0.3, a
        // rotation of -15 becomes -15 and 0.
        if (std::isnan(n[1])) n[1] = kind.property == Property::Scale ? n[0] : 0;
        // Keys hold three numbers, so the alpha of a colour is not taken along.
        std::copy(n, n + 3, key.value);
        track.keys.push_back(key);
        return true;
    }

    // A clip has Moves of its own, with its own paths, pictures and last frame. Its moves name
    // their nodes from the root, wherever the clip stands in the file.
    void clip(const XMLElement& e, LayoutFile& out) {
        LayoutFile::Clip clip;
        if (const char* name = e.Attribute("name")) clip.name = name;
        if (clip.name.empty()) complain_(e, "name=\"animation\" expected");
        for (const auto& other : out.clips)
            if (other.name == clip.name) complain_(e, "there are two clips \"" + clip.name + "\"");
        for (const XMLElement* m = e.FirstChildElement(); m; m = m->NextSiblingElement()) {
            if (std::strcmp(m->Name(), "move") == 0)
                move(*m, "", out.root, clip.moves);
            else
                complain_(*m, "a clip holds only <move>");
        }
        // Without a length the clip ends on its last key. With keys up to 40 and length="60" it
        // lasts until 60; length="30" is refused and 40 stays.
        int length = e.IntAttribute("length", clip.moves.lastFrame);
        if (length < clip.moves.lastFrame || length > kLongestTimeline)
            complain_(e, "length is less than the last key's frame");
        else
            clip.moves.lastFrame = length;
        out.clips.push_back(std::move(clip));
    }

    // Collects pairs of node path and picture. Only images of this file can wear one, so a path
    // into an embedded file is refused.
    void skin(const XMLElement& e, LayoutFile& out) {
        LayoutFile::Skin skin;
        if (const char* name = e.Attribute("name")) skin.name = name;
        if (skin.name.empty()) complain_(e, "name=\"skin\" expected");
        for (const XMLElement* w = e.FirstChildElement(); w; w = w->NextSiblingElement()) {
            const char* node = w->Attribute("node");
            const char* picture = w->Attribute("picture");
            const NodeSpec* target = node ? findNode(out.root, node) : nullptr;
            // The order of the tests matters: `target` is looked into only after it is known not
            // to be null.
            if (std::strcmp(w->Name(), "wear") != 0 || !picture || !target || target->kind != Kind::Image)
                complain_(*w, "expected <wear node=\"an image of this file\" picture=\"...\"/>");
            else
                skin.pictures.emplace_back(node, picture);
        }
        out.skins.push_back(std::move(skin));
    }

    // What one clip moves, the next one puts back: every clip gets the tracks of all others, standing at the node's own
    // state.
    void completeClips(LayoutFile& out) {
        // One property of one node that some clip moves, with the value it has when nothing moves
        // it.
        struct Rest {
            std::string path;
            Property property;
            Key key;
            std::string picture;
        };
        // Filled from all clips before any of them is changed, so that the first clip also learns
        // what the last one moves. If "walk" turns an arm and "wave" moves the head, walk gets a
        // track for the head and wave one for the arm.
        std::vector<Rest> all;
        for (const auto& clip : out.clips)
            for (const Track& track : clip.moves.tracks) {
                const std::string& path = clip.moves.paths[track.target];
                bool known = false;
                // Compared by path, since a target index means something only within its own clip.
                for (const Rest& r : all) known = known || (r.path == path && r.property == track.property);
                // Null for a path that leads into an embedded file: its state at rest is not known
                // here, so other clips get no track for it.
                const NodeSpec* node = findNode(out.root, path);
                if (!known && node) all.push_back({path, track.property, restOf(*node, track.property), node->source});
            }
        for (auto& clip : out.clips)
            for (const Rest& rest : all) {
                Moves& m = clip.moves;
                // Adds the path when this clip has not moved the node yet.
                const std::size_t target = targetOf(rest.path, m);
                bool moved = false;
                for (const Track& t : m.tracks) moved = moved || (t.target == target && t.property == rest.property);
                if (moved) continue;
                // A copy, because the picture index set below differs from clip to clip.
                Key key = rest.key;
                if (rest.property == Property::Picture) {
                    key.value[0] = static_cast<float>(m.pictures.size());
                    m.pictures.push_back(rest.picture);
                }
                m.tracks.push_back({target, rest.property, {key}});
            }
    }

    // The value that the file gives a property, or its default when it gives none. For a picture
    // there is no number to find; completeClips() adds the path itself.
    static Key restOf(const NodeSpec& node, Property property) {
        static const std::pair<Property, const char*> names[] = {
            {Property::Position, "pos"},  {Property::Scale, "scale"}, {Property::Rotation, "rot"},
            {Property::Opacity, "alpha"}, {Property::Color, "color"}, {Property::Visible, "hidden"},
            {Property::Anchor, "anchor"}};
        Key key;
        // What holds without an attribute: full size, opaque and white, and anchored in the
        // middle.
        const float one[3] = {1, 1, 0}, full[3] = {255, 255, 255}, middle[3] = {0.5f, 0.5f, 0};
        if (property == Property::Scale) std::copy(one, one + 3, key.value);
        if (property == Property::Opacity || property == Property::Color) std::copy(full, full + 3, key.value);
        if (property == Property::Anchor) std::copy(middle, middle + 3, key.value);
        // When several settings have the name, the last one wins, as each copy overwrites the one
        // before.
        for (const auto& [which, name] : names)
            for (const Setting& s : node.settings)
                if (which == property && std::strcmp(s.what->name, name) == 0)
                    std::copy(s.number, s.number + 3, key.value);
        // hidden="yes" is read as 1 and has to become 0 for Visible.
        if (property == Property::Visible) key.value[0] = 1 - key.value[0];  // the file tells what is hidden
        return key;
    }

    // Only a reference, so the callback must live as long as the Parser does.
    const LayoutComplaint& complain_;
    ScreenFrames frames_;
};

}  // namespace

LayoutFile parseLayout(const XMLElement& root, const LayoutComplaint& complain) { return Parser(complain).parse(root); }

// Null when a step is missing; an empty path gives the root. The path is followed in this file
// only and not into embedded ones.
const NodeSpec* findNode(const NodeSpec& root, std::string_view path) {
    const NodeSpec* at = &root;
    return follow(at, path);
}

// The first call for a name reads and parses the file, and later ones get the same object, which
// is why it is const. Failures are not kept: each further call tries again, and complains again.
std::shared_ptr<const LayoutFile> layoutFile(std::string_view file) {
    static std::unordered_map<std::string, std::shared_ptr<const LayoutFile>> files;
    std::string name(file);
    if (auto known = files.find(name); known != files.end()) return known->second;
    // A node without a source ends up here too; it gets null without a complaint.
    if (name.empty()) return nullptr;  // there is none

    std::optional<std::string> text = files::read(name);
    if (!text) {
        log::complain("layout " + name + ": there is no such file");
        return nullptr;
    }
    tinyxml2::XMLDocument document;
    // A document can parse without error and still have no root, hence the second test and the two
    // messages below.
    if (document.Parse(text->data(), text->size()) != tinyxml2::XML_SUCCESS || !document.RootElement()) {
        log::complain("layout " + name + ": " + (document.Error() ? document.ErrorStr() : "it is empty"));
        return nullptr;
    }
    // The document is gone when this function returns, so nothing in a LayoutFile may point into
    // it.
    auto parsed = std::make_shared<LayoutFile>(
        parseLayout(*document.RootElement(), [&](const XMLElement& e, const std::string& what) {
            log::complain("layout " + name + ":" + std::to_string(e.GetLineNum()) + ": " + what);
        }));
    parsed->file = name;
    // Stored only after the whole parse. The map keeps its share, so the file stays loaded after
    // the callers let go of theirs.
    files.emplace(name, parsed);
    return parsed;
}

}  // namespace engine
