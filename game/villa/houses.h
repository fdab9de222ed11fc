// The five friends' houses: what a star buys, and what comes with the last piece. All of it is decided and stored here,
// in the frame of the tap; screens only show it.
#pragma once

#include "game/economy/owed_rewards.h"

#include <optional>
#include <string>
#include <vector>

namespace houses {

constexpr int kHouses = 5;

std::string nameOf(int house);  // "House 1"; those that are built from the ground up are 5 and 6
int pieces(int house);          // all that it can have
int bought(int house);          // they come in their order
inline bool complete(int house) { return bought(house) >= pieces(house); }
bool areOpen();  // to this player
int newest();    // the last one that is open
bool isOpen(int house);
int affordable(int house);  // how many of those that are missing the stars can buy

struct Bought {
    int house, piece, stars;  // the price
    OwedGoods gift;           // for a complete house, once
};
// The next piece of the house that is shown; nothing when it is complete, or too dear.
std::optional<Bought> buy();

void pick(int house);  // the next map shows it, the one after that the newest again
bool visited();        // the map shows a house, though all are complete and the player's own land lies behind them
void goHome();         // the next map shows that land

}  // namespace houses
