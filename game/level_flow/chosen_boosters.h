// The boosters that the player has chosen for the coming level.
#pragma once

struct ChosenBoosters {
    static inline int isSelect[4] = {};  // 1: chosen. Lightning, ExtraBubble, Glowworm, ThreeBoosters
};
