// In languages with long words, high letters or many marks, too, no text runs into a button or off the screen.
#include "engine/files.h"
#include "engine/label.h"
#include "engine/settings.h"
#include "engine/stage.h"
#include "host/desktop/screen_door.h"
#include "tests/player_hands.h"

#include <algorithm>

using namespace engine;

namespace {

constexpr float kWidth = 720, kHeight = 1280;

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

bool meet(const Rect& a, const Rect& b) {
    constexpr float touch = 3;
    return a.x + touch < b.x + b.width && b.x + touch < a.x + a.width && a.y + touch < b.y + b.height &&
           b.y + touch < a.y + a.height;
}

bool holds(const Node& above, const Node* node) {
    while (node && node != &above) node = node->parent();
    return node;
}

void collect(const Node& node, std::vector<const Label*>& texts) {
    if (!node.visible() || node.opacity() == 0 || node.scaleX() == 0) return;
    const auto* label = dynamic_cast<const Label*>(&node);
    if (label && !label->text().empty()) texts.push_back(label);
    for (const auto& child : node.children()) collect(*child, texts);
}

}  // namespace

TEST(TextsOnScreens, ReachNoButtonAndNoEdge) {
    files::setRoot(CONTENT_FOLDER);
    for (const int language : {29, 8, 9, 6, 12})
        for (const host::ScreenView& view : host::screenViews()) {
            host::newPlayer(kHeight);
            settings::setInt("chopstick_index", language);
            if (view.name() == "farm_lands/locked") continue;  // it says something in passing, over the lands
            const Node* screen = host::openScreen(view);
            if (!screen) continue;
            for (int i = 0; i < 90; ++i) stage::step();
            if (!stage::scene()) continue;
            std::vector<const Label*> texts;
            collect(*stage::scene(), texts);
            std::vector<Node*> buttons = buttonsInReach();
            std::erase_if(buttons, [](const Node* button) { return boxOf(*button).height > kHeight / 4; });
            for (std::size_t i = 0; i < texts.size(); ++i)
                for (std::size_t j = i + 1; j < texts.size(); ++j)
                    if (meet(lettersOf(*texts[i]), lettersOf(*texts[j])))
                        ADD_FAILURE() << view.name() << " in " << language << ", texts meet: " << texts[i]->text()
                                      << " | " << texts[j]->text();
            for (const Label* text : texts) {
                const Rect letters = lettersOf(*text);
                if (letters.x < 0 || letters.x + letters.width > kWidth)
                    ADD_FAILURE() << view.name() << " in " << language << ", over the edge: " << text->text();
                for (const Node* button : buttons)
                    if (!holds(*button, text) && meet(letters, boxOf(*button)))
                        ADD_FAILURE() << view.name() << " in " << language << ", on " << button->name() << ": "
                                      << text->text();
            }
        }
    stage::clear();
}
