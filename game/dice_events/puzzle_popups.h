// The pages around Puzzle Dice: they show what a roll brought, tell, and sell. Null: the page is open already.
#pragma once

#include "game/dice_events/puzzle_rules.h"
#include "game/economy/packs.h"
#include "game/events/event_popups.h"
#include "game/shell/screen_needs.h"

#include <functional>

engine::Node* openPuzzleHelp(engine::Node& map);
engine::Node* openPuzzleShop(engine::Node& map);
engine::Node* openPuzzlePrize(engine::Node& map, const PuzzleRoll& roll, std::function<void()> then);
std::string puzzlePiece(int painting, int piece, bool hollow = false);  // its picture

void puzzleDiceBought(const Sale& sale);
EventPage puzzleBought(const Sale& sale);
std::vector<ScreenNeeds> puzzlePopUps();
