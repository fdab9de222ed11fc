// Chance for what a level is made of: a pool of numbers that the running scene fills, and the device's own source when
// the pool is empty. What only looks different each time draws from chance::rand() instead.
#pragma once

#include <vector>

int getDefinition();        // 0 or more
std::vector<int>& rands();  // taken from the back
void growRands();           // by a step of a running scene
void beginRandsAnew();      // empty, as when the game starts
