// What a player can touch now: for those who play without a window.
#pragma once

#include "engine/node.h"

#include <functional>
#include <vector>

namespace host {

engine::Vec2 middleOf(const engine::Node& node);
bool isUnder(const engine::Node& node, engine::Vec2 at);  // where lists around it do not cut it off

// All that can be seen, in the order of drawing.
void forEachSeen(engine::Node& node, const std::function<void(engine::Node&)>& what);
// The buttons whose middle can be seen and is covered by nothing that keeps the finger, in the order of drawing.
std::vector<engine::Node*> buttonsInReach();

}  // namespace host
