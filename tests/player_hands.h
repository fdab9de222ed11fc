// What a test does as a player would: it lets time go by, and taps what can be seen.
#pragma once

#include "engine/stage.h"
#include "engine/widgets.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <string_view>
#include <vector>

inline void steps(float seconds) {
    for (int i = 0; i < static_cast<int>(seconds * 60); ++i) engine::stage::step();
}

inline engine::Vec2 middleOf(const engine::Node& node) {
    return node.toWorld({node.size().width / 2, node.size().height / 2});
}

inline void tap(std::string_view path, int times = 1) {
    const engine::Node* node = engine::stage::scene()->find(path);
    ASSERT_TRUE(node) << path;
    const engine::Vec2 at = middleOf(*node);
    while (times-- > 0) engine::touch::tap(at);
}

// All that can be seen, in the order of drawing.
template <class F>
void forEachSeen(engine::Node& node, const F& what) {
    if (!node.visible() || node.scaleX() == 0 || node.scaleY() == 0) return;
    std::vector<engine::Node*> children;
    for (const auto& child : node.children()) children.push_back(child.get());
    std::ranges::stable_sort(children, {}, &engine::Node::z);
    const auto above = std::ranges::find_if(children, [](const engine::Node* child) { return child->z() >= 0; });
    for (auto child = children.begin(); child != above; ++child) forEachSeen(**child, what);
    what(node);
    for (auto child = above; child != children.end(); ++child) forEachSeen(**child, what);
}

inline bool isUnder(const engine::Node& node, engine::Vec2 at) {
    if (!node.hit(at)) return false;
    for (const engine::Node* each = node.parent(); each; each = each->parent())
        if (dynamic_cast<const engine::ScrollView*>(each) && !each->hit(at)) return false;
    return true;
}

// The buttons whose middle can be seen and is covered by nothing that keeps the finger.
inline std::vector<engine::Node*> buttonsInReach() {
    std::vector<engine::Node*> feeling, buttons;
    forEachSeen(*engine::stage::scene(), [&](engine::Node& node) {
        if (node.touchEnabled()) feeling.push_back(&node);
    });
    for (auto node = feeling.begin(); node != feeling.end(); ++node) {
        const engine::Vec2 at = middleOf(**node);
        const auto covers = [at](const engine::Node* other) { return isUnder(*other, at); };
        if ((*node)->touchHandler() && isUnder(*engine::stage::scene(), at) && covers(*node) &&
            std::none_of(node + 1, feeling.end(), covers))
            buttons.push_back(*node);
    }
    return buttons;
}
