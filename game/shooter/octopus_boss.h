// The boss of an OctopusBoss level.
#pragma once

#include "engine/skeleton.h"
#include "game/shooter/hex_grid.h"

class LayerWordShooter;

class OctopusBoss {
public:
    explicit OctopusBoss(LayerWordShooter& board);  // not seen yet
    void plays(const char* clip, bool round, const char* then = nullptr, float seconds = 0);
    void lands();
    PlateIdx nextSeat() const;
    void surround();
    void feels(PlateIdx gone, float wait);
    void seatFalls();
    void slide(float seconds);  // with the board
    bool acts(float scroll);    // at the end of a turn; true: that goes on with it
    void leaves();              // beaten

    engine::Node* bossNode;
    PlateIdx bossCell;  // the bubble it sits on; {-1, -2}: that has fallen
    bool bossHitThisShot = false;
    bool bossMoves = false;    // at the end of this turn
    bool bossDown = false;     // it has lost its seat, and waits below the board
    bool bossAnswered = true;  // to this shot

private:
    LayerWordShooter& board_;
    engine::Skeleton* bossSkeleton_;
    int bossShotCounter_ = 0;  // shots that left it alone
};
