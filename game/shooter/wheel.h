// The board of a FreeCentre level turns about the bubble in its middle. How far it has turned stands in HexGrid.
#pragma once

#include "engine/geometry.h"

#include <memory>

class LayerWordShooter;
class RelaxBubbleWhen;

class Wheel {
public:
    // Null, and a complaint, when nothing is in the middle.
    static std::unique_ptr<Wheel> create(LayerWordShooter& board);

    float spinOf(engine::Vec2 from, engine::Vec2 at) const;  // that a shot gives it which flies there
    void turn();                                             // as the shot has pushed it
    void update(float dt);
    bool centreFree() const;  // nothing is left around the middle

    RelaxBubbleWhen* const centreBubble;
    float pendingSpin = 0;  // of the shot that flies

private:
    Wheel(LayerWordShooter& board, RelaxBubbleWhen& centre);
    LayerWordShooter& board_;
};
