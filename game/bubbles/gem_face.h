// The face that a gem bubble wears in every other ten levels. It acts on its own: winks, squeezes, cries, kicks.
#pragma once

#include "engine/node.h"

#include <memory>

namespace engine {
class Skeleton;
}

class NodePandaNewspaperMenu : public engine::Node {
public:
    static std::unique_ptr<NodePandaNewspaperMenu> create(int colour);
    void changeMap(int colour);  // the body takes the colour
    void EverybodyRandAction();  // acts, and goes on acting

private:
    NodePandaNewspaperMenu();
    engine::Skeleton* body_ = nullptr;
    engine::Skeleton* face_ = nullptr;
};
