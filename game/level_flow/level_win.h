// What a won level brings. It is stored as soon as the goal is met and paid when the coins have been shown: exactly
// once, also when the game is closed in between.
#pragma once

constexpr int kCoinsForShotLeft = 20;

void oweLevelWin(int level, int coins);
void payLevelWin();  // nothing when nothing is owed
