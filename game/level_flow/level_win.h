// What a won level brings. All of it is the player's in the frame in which the goal is met; the screens that follow are
// told what it was, and only show it.
#pragma once

#include "game/events/event_panels.h"

#include <vector>

constexpr int kCoinsForShotLeft = 20;

// What the player had of something, and has now. Each has a row in level_win.cpp.
struct Gain {
    enum What { Star, Coins, LevelChest, StarChest, FarmCash, PiggyBank, QuestWins, Tasks } what;
    int before, after;
};

struct WonLevel {
    int level = 0;
    int coins = 0;   // won in the level, those for the shots left too
    int reward = 0;  // for the level itself
    int bonus = 0;   // percent by which the reward was raised
    int times = 1;   // 2 while coins count twice
    int shotsLeft = 0;
    std::vector<Gain> gains;
    std::vector<EventGain> events;

    int total() const { return coins + reward; }
};

WonLevel payLevelWin(int level, int coins, int shotsLeft);
// The player goes on to the next level: from the screen of the won one, or at the next start when the game was closed
// before.
void leaveWonLevel();

// The last win but for the one of today's run: who comes back after days is helped for two levels.
int secondsSinceLastWin();
void rememberLastWin();  // at the start
