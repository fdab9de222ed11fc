// In languages with long words, high letters or many marks, too, no text runs into another, into a button or off the
// screen, none lies half behind a picture, and all are large enough to be read.
#include "engine/files.h"
#include "engine/fonts.h"
#include "engine/label.h"
#include "engine/settings.h"
#include "engine/sprite.h"
#include "engine/stage.h"
#include "game/shell/land_window.h"
#include "host/desktop/screen_door.h"
#include "tests/player_hands.h"
#include "tests/shell/hidden_words.h"

#include <algorithm>
#include <cstdlib>
#include <map>
#include <sstream>

using namespace engine;

namespace {

constexpr float kSmallestLetters = 17;  // in points: on a phone a millimetre and a half, from line to line two

Rect wholeScreen() { return {0, 0, stage::designSize().width, stage::designSize().height}; }

// Where something stands on the screen, and how many things are drawn before it.
struct Seen {
    const Node* node;
    Rect box;
    int order;
};
struct Screen {
    std::vector<Seen> texts, buttons, pictures;
};

Rect boxOf(const Node& node, float cut = 0) {
    const Size size = node.size();
    const Vec2 a = node.toWorld({0, cut}), b = node.toWorld({size.width, size.height - cut});
    return {std::min(a.x, b.x), std::min(a.y, b.y), std::abs(b.x - a.x), std::abs(b.y - a.y)};
}

// Letters fill the middle of their line.
Rect lettersOf(const Label& label) {
    const auto lines = 1 + std::ranges::count(label.text(), '\n');
    return boxOf(label, label.size().height / static_cast<float>(lines) * 0.25f);
}

float sizeOfLetters(const Label& label) {
    const auto lines = 1 + std::ranges::count(label.text(), '\n');
    const Font& font = Font::find(label.font());
    const Transform at = label.world();
    return std::hypot(at.m[1], at.m[5]) * label.size().height / static_cast<float>(lines) /
           (font.ascent() + font.descent());
}

bool meet(const Rect& a, const Rect& b) {
    return a.x < b.x + b.width && b.x < a.x + a.width && a.y < b.y + b.height && b.y < a.y + a.height;
}

bool isInside(const Rect& a, const Rect& b) {
    return a.x >= b.x && a.y >= b.y && a.x + a.width <= b.x + b.width && a.y + a.height <= b.y + b.height;
}

int opacityInTree(const Node& node) {
    int least = 255;
    for (const Node* each = &node; each; each = each->parent()) least = std::min(least, each->opacity());
    return least;
}

// What the text's reader can move out of the way: a list, or the land behind the map.
const Node* listOf(const Node* node) {
    const auto moves = [](const Node& at) {
        return dynamic_cast<const ScrollView*>(&at) || dynamic_cast<const LandWindow*>(&at);
    };
    while (node && !moves(*node)) node = node->parent();
    return node;
}

bool isVeil(const Node& node) {
    return node.touchEnabled() && node.opacity() > 0 && !node.children().empty() &&
           isInside(wholeScreen(), boxOf(node));
}

// What flies by is gone in a moment, and what grows will soon be larger.
Vec2 cornerOf(const Node& node) { return node.toWorld({node.size().width, node.size().height}); }

using Places = std::map<const Node*, Vec2>;
Places whereAllStand() {
    Places places;
    forEachSeen(*stage::scene(), [&](const Node& node) { places[&node] = cornerOf(node); });
    return places;
}
bool flies(const Node& node, const Places& before) {
    const auto was = before.find(&node);
    return was != before.end() && (cornerOf(node) - was->second).length() > 1;
}

Screen look(const Places& before) {
    Screen screen;
    int order = 0;
    const std::vector<Node*> buttons = buttonsInReach();
    forEachSeen(*stage::scene(), [&](Node& node) {
        ++order;
        if (isVeil(node)) screen.texts.clear();                    // what lies below it is out of play
        const auto* picture = dynamic_cast<const Sprite*>(&node);  // a node without one only feels the finger
        const bool isDrawn = picture ? !picture->picture().empty() : !node.children().empty();
        if (isDrawn && std::ranges::count(buttons, &node) && boxOf(node).height <= wholeScreen().height / 4)
            screen.buttons.push_back({&node, boxOf(node), order});
        if (picture && isDrawn && opacityInTree(node) > 128 && !flies(node, before))
            screen.pictures.push_back({&node, boxOf(node), order});
        const auto* label = dynamic_cast<const Label*>(&node);
        if (!label || label->text().empty() || opacityInTree(node) == 0 || flies(node, before)) return;
        const Node* list = listOf(label);
        if (!list || list->size().width == 0 || isInside(lettersOf(*label), boxOf(*list)))  // a land has no edge
            screen.texts.push_back({label, lettersOf(*label), order});
    });
    return screen;
}

// What scrolls passes below what stands still.
bool passesBelow(const Seen& text, const Seen& other) {
    return text.order < other.order && listOf(text.node) != listOf(other.node);
}

// A badge: it is written on a picture of its own, which hangs over the button.
bool hasPlate(const Seen& text, const Node& button) {
    const auto isPlate = [&](const Node& node) {
        return dynamic_cast<const Sprite*>(&node) && isInside(text.box, boxOf(node));
    };
    for (const Node* each = text.node->parent(); each && !each->carries(&button); each = each->parent())
        if (isPlate(*each) || std::ranges::any_of(each->children(), [&](const auto& child) { return isPlate(*child); }))
            return true;
    return false;
}

bool runsInto(const Seen& text, const Seen& button) {
    if (button.node->carries(text.node) || !meet(text.box, button.box) || passesBelow(text, button)) return false;
    return text.order < button.order || !(isInside(text.box, button.box) || hasPlate(text, *button.node));
}

// Who walks over a board stands before it, and balls lie in heaps.
bool mayHide(const Node& picture, const Node& text) {
    for (const Node* each = &picture; each; each = each->parent())
        if (each->name() == "token") return true;
    const Node* own = picture.name().empty() ? nullptr : text.parent()->child(picture.name());
    return own && !own->carries(&picture);
}

// The picture that hides the text, or a part of it.
constexpr float kTouched = 0.02f, kWhole = 0.95f;
struct Cover {
    const Node* picture = nullptr;
    float part = 0;  // of the text
};
Cover coverOf(const Seen& text, const Screen& screen) {
    Cover cover;
    for (const auto& [picture, box, order] : screen.pictures) {
        if (order < text.order || !meet(text.box, box) || listOf(text.node) != listOf(picture)) continue;
        const float part =
            hidden_words::part(dynamic_cast<const Label&>(*text.node), dynamic_cast<const Sprite&>(*picture));
        if (part > cover.part && (part > kWhole || !mayHide(*picture, *text.node))) cover = {picture, part};
    }
    return cover;
}

std::string saidBy(const Seen& text) { return '"' + dynamic_cast<const Label&>(*text.node).text() + '"'; }

void check(Screen screen) {
    // What lies wholly behind something is not meant to be read now.
    std::erase_if(screen.texts, [&](const Seen& text) { return coverOf(text, screen).part > kWhole; });
    for (const Seen& text : screen.texts) {
        if (!meet(text.box, wholeScreen())) continue;
        if (!isInside(text.box, wholeScreen())) ADD_FAILURE() << "over the edge: " << saidBy(text);
        if (const float size = sizeOfLetters(dynamic_cast<const Label&>(*text.node)); size < kSmallestLetters)
            ADD_FAILURE() << "as small as " << size << ": " << saidBy(text);
        if (const auto [picture, part] = coverOf(text, screen); part > kTouched)
            ADD_FAILURE() << saidBy(text) << " behind " << dynamic_cast<const Sprite&>(*picture).picture();
        for (const Seen& button : screen.buttons)
            if (runsInto(text, button)) ADD_FAILURE() << saidBy(text) << " on " << button.node->name();
        for (const Seen& other : screen.texts)
            if (text.order < other.order && meet(text.box, other.box) && saidBy(text) != saidBy(other) &&
                !passesBelow(text, other))
                ADD_FAILURE() << saidBy(text) << " meets " << saidBy(other);
    }
}

}  // namespace

struct Reader {
    int language;
    float height;  // of the phone's screen
    friend void PrintTo(const Reader& reader, std::ostream* out) {
        *out << "language " << reader.language << ", height " << reader.height;
    }
};
class TextsOnScreens : public testing::TestWithParam<Reader> {};

TEST_P(TextsOnScreens, ReachNoOtherNoButtonAndNoEdge) {
    files::setRoot(CONTENT_FOLDER);
    for (const host::ScreenView& view : host::screenViews()) {
        SCOPED_TRACE(view.name());
        host::newPlayer(GetParam().height);
        settings::setInt("chopstick_index", GetParam().language);
        const Node* screen = host::openScreen(view);
        if (!screen) continue;
        steps(1.5f);
        if (!stage::scene()) continue;
        const Places before = whereAllStand();
        stage::step();
        check(look(before));
    }
    stage::clear();
}

// Others are read on demand, at both heights: TEXTS_IN="3 17" names their languages.
std::vector<Reader> readers() {
    const char* asked = std::getenv("TEXTS_IN");
    if (!asked) return {{29, 1280}, {8, 1280}, {9, 1280}, {6, 1280}, {12, 1280}, {6, 1440}};
    std::vector<Reader> readers;
    std::istringstream languages(asked);
    for (int language; languages >> language;)
        for (const float height : {1280.0f, 1440.0f}) readers.push_back({language, height});
    return readers;
}
INSTANTIATE_TEST_SUITE_P(Language, TextsOnScreens, testing::ValuesIn(readers()), [](const auto& reader) {
    return std::to_string(reader.param.language) + (reader.param.height > 1280 ? "_tall" : "");
});
