// What a won level brings, decided as soon as its goal is met.
#pragma once

#include "game/economy/owed_rewards.h"

constexpr int kCoinsForShotLeft = 20;

Owed winLevel(int level, int coins);  // the coins are owed until they have been shown
