/*
 * Stores picture sequences by name and hands them out as actions, and makes sprites at a given
 * point. Both add functions go through keep(), which turns a rule for picture numbers into a
 * sequence of set-picture and delay steps. An animation has to be added before playAnimation() is
 * asked for it, or the answer is an empty sequence.
 */
#include "game/shell/frame_animation.h"

#include <map>
#include <string>
#include <vector>

using namespace engine;

namespace {

// std::less<> lets find() take a string_view without building a string first.
std::map<std::string, Action, std::less<>>& animations() {
    static std::map<std::string, Action, std::less<>> all;
    return all;
}

template <class Number>
void keep(std::string_view prefix, int count, float secondsEach, std::string_view name, Number number) {
    std::vector<Action> steps;
    for (int i = 0; i < count; ++i) {
        std::string picture = std::string(prefix) + std::to_string(number(i)) + ".png";
        // The full name is built now and held by the step, so the prefix need not outlive this
        // call. On a node that is no Sprite the step does nothing.
        steps.push_back(callWithNode([picture](Node& node) {
            if (auto* sprite = dynamic_cast<Sprite*>(&node)) sprite->setPicture(picture);
        }));
        steps.push_back(delay(secondsEach));
    }
    // A name that is taken already gets the new animation in place of the old one.
    animations().insert_or_assign(std::string(name), sequence(std::move(steps)));
}

}  // namespace

Sprite* addFrameChildByPoint(Node* parent, std::string_view picture, Vec2 position, Vec2 anchor) {
    if (!parent) return nullptr;
    auto* sprite = parent->make<Sprite>(picture);
    sprite->setAnchor(anchor);
    sprite->setPosition(position);
    return sprite;
}

Sprite* addChildByCenterPoint(Node* parent, std::string_view picture, Vec2 position) {
    return addFrameChildByPoint(parent, picture, position, {0.5f, 0.5f});
}

void addAnimation(std::string_view prefix, int count, float secondsEach, std::string_view name, int start) {
    // With count 4 and start 2 the numbers run 3, 4, 1, 2.
    keep(prefix, count, secondsEach, name, [=](int i) { return (start + i) % count + 1; });
}

void addReverseDirty(std::string_view prefix, int count, float secondsEach, std::string_view name) {
    // With count 3 the numbers run 3, 2, 1.
    keep(prefix, count, secondsEach, name, [=](int i) { return count - i; });
}

Action playAnimation(std::string_view name) {
    auto found = animations().find(name);
    return found == animations().end() ? sequence({}) : found->second;
}
