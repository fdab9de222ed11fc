// The files of this folder, each with the rows of one theme.
#pragma once

#include "game/bubbles/kinds.h"
#include "game/shooter/hex_grid.h"

#include <string>

// A method of the shooter as the area of a kind.
template <auto Method>
void by(LayerWordShooter& shooter, PlateIdx cell, float wait) {
    (shooter.*Method)(cell, wait);
}

// "level/catcher_blue.png" of "catcher_" and blue; red where there is no such colour.
std::string colourPicture(const char* of, int colour);

// The same for kinds whose six pictures, from red to pink, have names of their own. In any other colour it looks as
// before.
void showColour(engine::Node& look, int colour, const char* of, const char* const (&names)[6]);

extern const std::span<const Kind> kPlainKinds, kBallKinds, kBlockKinds, kGiftKinds, kWayKinds, kColourKinds,
    kCreatureKinds, kMachineKinds, kTrickKinds, kBossKinds;
