// A row of levels won one soon after the other. From level 20 on each of them brings the player more for the next.
#pragma once

namespace win_streak {

constexpr int kFromLevel = 20, kMostShown = 5;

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
