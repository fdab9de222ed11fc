// Moments of the Garden Maze, for pictures, tests and played scripts.
#pragma once

#include <functional>

std::function<void()> mazeRuns(int pumpkins, int tickets = 64);              // before a run
std::function<void()> mazeUnderWay(int level, int finds, int tickets = 64);  // the panda has come some way
std::function<void()> mazeAtGate(int level, int finds);
std::function<void()> mazeAsleep(int level, int finds, int tickets);
