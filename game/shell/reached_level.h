// The level that the player has reached.
#pragma once

constexpr int kHighestLevel = 3519;

int reachedLevel();  // 1 to kHighestLevel, from the stored settings
