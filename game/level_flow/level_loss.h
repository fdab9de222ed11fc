// What a lost level costs. All of it is stored at once; the screen that follows only shows it.
#pragma once

#include "game/level_flow/win_streak.h"

win_streak::Loss payLevelLoss(int level);
