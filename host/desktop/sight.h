// What a player sees and reaches: played scripts find only what is there for everybody. Each function tells what is in
// the way, in words; no words mean nothing is.
#pragma once

#include "engine/node.h"

#include <string>

namespace host {

std::string pathOf(const engine::Node& node);  // as scripts write it

// Hidden, transparent, off the screen. What lies over it does not count.
std::string whyNotThere(const engine::Node& node);
// The same, or covered: without the node the screen would look as it does.
std::string whyUnseen(engine::Node& node);
// The same, or a finger on its middle would go to something that lies over it.
std::string whyOutOfReach(engine::Node& node);

}  // namespace host
