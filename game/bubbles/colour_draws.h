// Colours by chance, for what a level is made of.
#pragma once

#include <vector>

int pickColour(const std::vector<int>& list);

// A colour of the level, or one of the first `range` when it names none.
int drawColour(int range);
// The same, but another than this one; the same only when the level has no other.
int drawOtherColour(int than, int range);
