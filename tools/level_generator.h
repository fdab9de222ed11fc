// Makes any level from its number alone; the same one on every machine.
#pragma once

#include "tools/level_board.h"
#include "tools/level_cast.h"
#include "tools/level_turns.h"

#include <map>
#include <string>
#include <vector>

namespace levels {

// A picture that comes back in many levels. Its cells hold 0 for none, else the place of a colour in the palette.
struct Figure {
    std::string name;
    std::vector<std::array<std::uint8_t, Board::columns>> rows;
    int colours = 0;
    std::vector<int> natural;  // the colours it has by nature, in the same order
};

constexpr int LastDrawn = 50;  // the levels up to here are drawn by hand

// How demanding a level is meant to be, in percent: up over some levels, a peak, then a rest.
int demand(int number);

class Generator {
public:
    // `shots` corrects those levels that it names; a bot has played them.
    Generator(std::vector<Figure> figures, std::map<int, int> shots, Timetable timetable);
    Level level(int number) const;

private:
    std::vector<Figure> figures_;
    std::map<int, int> shots_;
    Timetable timetable_;
    Turns figureTurns_, patternTurns_, edgeTurns_, caveTurns_;
};

}  // namespace levels
