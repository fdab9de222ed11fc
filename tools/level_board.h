// The board of one level as the level builder thinks of it: eleven columns, odd rows moved half a bubble to the right
// and one cell shorter, row 0 at the ceiling.
#pragma once

#include <array>
#include <cstdint>
#include <span>
#include <string>
#include <vector>

namespace levels {

// The numbers that the game uses.
enum Colour : std::uint8_t { None, Red, Yellow, Green, Blue, Purple, Pink, Orange, Cyan };

// What a cell holds, by its row in `kinds` (level_kinds.h). Only these have a part in how levels are made.
enum Kind : std::uint8_t { Empty, Plain, Surprise, Egg };

// What may lie on a bubble, several at once; in the order of `items`.
enum Item : std::uint32_t {
    Gem = 1,
    Glowworms = 2,
    Wrapped = 4,
    Ice = 8,
    Net = 16,
    Chain = 32,
    TwoBands = 64,
    PandaAwake = 128,
    PandaAsleep = 256,
    Water = 512,
    Slime = 1024,
    SnowMonster = 2048,
    Octopus = 4096,
    Wings = 8192,
    Helmet = 16384,
    Beetles = 32768,
    Comb = 65536,
    Alien = 131072,
    DarkComb = 262144,
};

struct Cell {
    std::uint8_t kind = Empty;
    std::uint8_t colour = None, second = None;
    std::uint32_t items = 0;
    std::uint8_t tied = 0;  // a row of `ties`: what only tag-line levels know
    bool operator==(const Cell&) const = default;
    bool isPlain() const { return kind == Plain && !second && !items && !tied; }
};

struct Spot {
    int column, row;
    bool operator==(const Spot&) const = default;
};

struct Board {
    static constexpr int columns = 11;
    std::vector<std::array<Cell, columns>> rows;

    int height() const { return static_cast<int>(rows.size()); }
    static int width(int row) { return columns - (row & 1); }
    bool inside(Spot at) const {
        return at.row >= 0 && at.row < height() && at.column >= 0 && at.column < width(at.row);
    }
    Cell& at(Spot p) { return rows[static_cast<std::size_t>(p.row)][static_cast<std::size_t>(p.column)]; }
    const Cell& at(Spot p) const { return rows[static_cast<std::size_t>(p.row)][static_cast<std::size_t>(p.column)]; }

    void cutEmptyRows();  // at the bottom
    int bubbles() const;
    int gems() const;
    std::vector<int> coloursUsed() const;  // ascending
};

// The six cells around one; those outside of the board are left out.
struct Around {
    std::array<Spot, 6> cells;
    int count = 0;
    const Spot* begin() const { return cells.data(); }
    const Spot* end() const { return cells.data() + count; }
};
Around around(const Board& board, Spot at);
std::vector<Spot> twoStepsFrom(const Board& board, Spot at);  // row by row

// How many bubbles of its colour hang together there.
int areaAt(const Board& board, Spot start);

// The cells that hang on the ceiling, directly or through others; an empty cell never does.
std::vector<std::array<bool, Board::columns>> linked(const Board& board);

enum class Goal {
    ClearBubbles = 0,
    CloudPath = 1,
    CollectGems = 2,
    ClearMirrors = 3,
    BossFight = 4,
    CollectEggs = 5,
    FreeCentre = 6,
    OctopusBoss = 7
};

// One level, whoever made it.
struct Level {
    int number = 0;
    std::string name, idea;
    Goal goal = Goal::ClearBubbles;
    int shots = 0;
    int stars = 0;       // the score of the third star
    int difficulty = 0;  // how much the game helps who has no row of wins, in steps
    std::vector<int> firstShots;
    int lives = 0;                          // of its boss
    std::vector<std::vector<Spot>> routes;  // of a boss with skulls; each begins at its skull
    Board board;
};

// Our own chance: the same numbers on every machine.
class Dice {
public:
    explicit Dice(std::uint64_t seed) : state(seed * 0x9E3779B97F4A7C15ull + 0x632BE59BD9B4E019ull) {}
    std::uint32_t next() {
        state += 0x9E3779B97F4A7C15ull;
        std::uint64_t z = state;
        z = (z ^ (z >> 30)) * 0xBF58476D1CE4E5B9ull;
        z = (z ^ (z >> 27)) * 0x94D049BB133111EBull;
        return static_cast<std::uint32_t>((z ^ (z >> 31)) >> 32);
    }
    int below(int n) { return static_cast<int>(next() % static_cast<std::uint32_t>(n)); }
    int between(int low, int high) { return low + below(high - low + 1); }
    bool chance(int percent) { return below(100) < percent; }

private:
    std::uint64_t state;
};

}  // namespace levels
