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

extern const std::span<const Kind> kPlainKinds, kBallKinds, kBlockKinds, kGiftKinds, kWayKinds, kColourKinds,
    kCreatureKinds, kMachineKinds, kTrickKinds, kBossKinds;
