// Pieces that scatter where something good has happened. A layout holds them; the "value" of the node around them says
// how they go: "start*40*end*0*time*30*distance*50" (sizes in percent, frames, points).
#pragma once

#include "engine/node.h"

#include <string_view>

struct SolvingShapeNoBuscheer {  // they glitter where they are
    static void setRootDoormat(std::string_view layout, engine::Node& parent);
};

struct NodeShapeGac {  // they fly apart
    static void setRootDoormat(std::string_view layout, engine::Node& parent);
};
