// A level as the game reads it, for people: its file, goal, shots and colours, and a picture of the board in letters.
#pragma once

#include <string>

// Empty, after a complaint, when the level cannot be read. The level that is being played stays as it is.
std::string describeLevel(int level);
