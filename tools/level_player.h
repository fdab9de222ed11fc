// A quick player that tries a level while it is built, to tell how many shots it takes. He sees what a person sees,
// the loaded bubble, the next one and where a shot can land, and follows the game's rules for plain bubbles; all in
// whole numbers, so that every machine gets the same answer.
#pragma once

#include "tools/level_board.h"

#include <vector>

namespace levels {

struct Trials {
    std::vector<int> shots;  // ascending, one for each try; `unfinished` when the level was not cleared
    int firstChoices = 0;    // how many different colours find three of a kind with the very first shot
    int middle() const { return shots[shots.size() / 2]; }
};
constexpr int unfinished = 150;

enum class Player { Careful, Wild };  // the wild one shoots anywhere

// `help` is the chance in percent that a new bubble has the best colour.
Trials tryOut(const Level& level, int tries, int help, Player player = Player::Careful);

// What the game gives at the first attempt.
int helpAt(int level);

}  // namespace levels
