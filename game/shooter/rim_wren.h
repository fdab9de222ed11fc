// The wren on the rim of the shooter: it looks where the player aims, and is glad with him.
#pragma once

#include "engine/skeleton.h"

class RimWren : public engine::Node {
public:
    RimWren();
    void lookTo(float degrees);  // from straight up, to the right
    void rejoice(int bubbles);   // that a shot brought down

private:
    engine::Skeleton* bird_ = nullptr;
    bool right_ = true;
};
