// A level as the game reads it, for people: its file, goal, shots and colours, and a picture of the board in letters.
#pragma once

#include <string>

// The level that is being played stays as it is. A level that cannot be read gives a line that says so.
std::string describeLevel(int level);
