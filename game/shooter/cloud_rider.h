// The wren on its cloud, in a CloudPath level: it wants to the first row.
#pragma once

#include "engine/skeleton.h"
#include "game/shooter/hex_grid.h"

#include <functional>

class LayerWordShooter;

class CloudRider {
public:
    CloudRider(LayerWordShooter& board, engine::Vec2 at);
    void plays(const char* animation, bool thenRests);
    void flyTo(PlateIdx next, std::function<void()> then);  // to a cell beside its own
    void slide(float seconds);                              // with the board
    void letSee(bool through);                              // where the shot will land
    void arrives();                                         // wins, or ends the turn

    engine::Node* riderNode;
    PlateIdx riderTarget;  // where it is

private:
    void wins();

    LayerWordShooter& board_;
    engine::Skeleton* riderSkeleton_;
};
