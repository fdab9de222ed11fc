// What the farm asks before something is paid, and what it says when there is too little for it.
#pragma once

#include "game/shell/screen_needs.h"

#include <functional>
#include <vector>

void tellOfTooFewStars(engine::Node& over);                                          // and leads to the next level
void tellOfTooLittleCash(engine::Node& over);                                        // the same
void askForLargerBarn(engine::Node& over, std::function<void()> enlarged);           // paid when it is called
void askForAnotherOrder(engine::Node& over, int i, std::function<void()> replaced);  // the same
std::vector<ScreenNeeds> farmQuestions();
