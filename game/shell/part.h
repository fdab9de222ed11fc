// How a class reaches the nodes of its layout: by names that say what they are.
#pragma once

#include "engine/node.h"

#include <concepts>
#include <string>
#include <string_view>

void complainOfPart(const engine::Node& of, std::string_view path);

// "sound/off": the first name stands anywhere below `of`. Never null: what the layout lacks, or has as something else,
// is complained about, and a node that nobody sees takes its place.
template <std::derived_from<engine::Node> T = engine::Node>
T* part(engine::Node& of, std::string_view path) {
    if (T* found = dynamic_cast<T*>(of.find(path))) return found;
    if (T* unseen = dynamic_cast<T*>(of.child(path))) return unseen;
    complainOfPart(of, path);
    T* unseen = of.make<T>();
    unseen->setName(std::string(path));
    unseen->setVisible(false);
    return unseen;
}

// Names of those that stand in a row: numbered("slot", 0) is "slot1".
template <std::integral Index>
std::string numbered(std::string_view name, Index index) {
    return std::string(name) + std::to_string(index + 1);
}
