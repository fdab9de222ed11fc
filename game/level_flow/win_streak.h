// A row of levels won one soon after the other. From level 20 on each of them brings the player more for the next.
#pragma once

#include "game/level_flow/chosen_boosters.h"

#include <span>

namespace win_streak {

constexpr int kFromLevel = 20, kMostShown = 5;

// One thing more with each step, for every level to come. Of two with the same slot, the later one counts.
struct Gift {
    ChosenBoosters::Place what;
    int slot;  // of the four in which they are shown
};
std::span<const Gift> giftsAt(int steps);
bool brings(ChosenBoosters::Place what);  // into a level that begins now

int steps();         // may be more than are shown
int secondsLeft();   // for the next win; 0: the row has gone out
bool offerBought();  // the bundle that is sold in its place, today
void offerIsBought();

void won(int level);
// One step is lost. Returns the steps that the player sees go: -1, 0, or nothing to be seen at all.
enum class Loss { Unseen, None, Step };
Loss lost(int level);
// A row that has gone out loses a step for each half hour since, and then runs on.
void catchUp();

}  // namespace win_streak
