// What others ask of the level in play without a look at its board: this try, and where its shots stand.
#pragma once

#include "engine/geometry.h"

#include <array>

struct LevelTry {
    static inline int levelPlayTimes = 1;    // tries at this level, this one included
    static inline int startTime = 0;         // game clock
    static inline int bottomLeftBubble = 0;  // shots that were left when the level was cleared
    static inline std::array<engine::Vec2, 3> bottomBubblePoses{
        {{360, 200}, {420, 100}, {300, 100}}};  // where the loaded shot and the waiting ones stand
};
