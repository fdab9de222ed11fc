// What follows when a piece of furniture was found: its coins, its way into the room, and when it was the last one of a
// chapter or a room, what that brings.
#pragma once

#include "game/board_events/homes.h"
#include "game/shell/screen_needs.h"

#include <functional>

// Ends with done(), when the player is back at the board.
void showFind(engine::Node& map, HomeEvent& home, Uncovered found, std::function<void()> done);

std::vector<ScreenNeeds> homeFindPages();
