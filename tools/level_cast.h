// The cast of a level: one to three special things that play in it together. The timetable says from which level on
// each of them may; a new one comes alone, few, and near the first shots.
#pragma once

#include "game/levels/level_files.h"
#include "tools/level_board.h"
#include "tools/level_kinds.h"

#include <string>
#include <vector>

namespace levels {

// A cast has one of each at most. A Board is the whole level: a goal with boards of its own.
enum class Part { Helps, Hinders, Colours, Goal, Board };

// Where it stands on a generated board; always the same on both sides.
enum class Place {
    Spots,   // here and there, one above the other
    Hearts,  // the same, with bubbles all around
    Groups,  // all bubbles of one colour that hang together
    Seams,   // where two colours meet
    Ledges,  // a short row
    Rims,    // hangs below others, where nothing was
    Combs,   // beside a comb of its own
};

struct Performer {
    int from;  // the level on which it is new
    Part part;
    Place place;
    int amount;  // on each side of one screen: spots, groups, seams; the length of a ledge or a rim
    std::string name;
    Cell left, right;                // often the same
    Goal goal = Goal::ClearBubbles;  // of a Board
};

using Timetable = std::vector<Performer>;  // by level

Format formatOf(LevelSource source);
Format usualFormat(int level);

bool plays(const Performer& performer, const Board& board);

// The goal whose own board comes on this level, often none.
const Performer* boardOf(int level, const Timetable& timetable);

// Who plays in a generated level.
std::vector<const Performer*> castOf(int level, Goal goal, int demand, const Timetable& timetable);

// Brings one of them onto the board.
void enter(const Performer& performer, int level, Board& board);

// When all have entered: who acts on others and finds none gets some.
void bringCompany(int level, Board& board);

}  // namespace levels
