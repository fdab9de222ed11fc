/*
 * Plays a level on bit masks to count the shots until its goal is met. tryOut sets up one Game for
 * each try, with its own dice, and calls shoot until won is true or the shots run out. In each
 * shot land changes the masks, then survey finds, for each colour still on the board, the best
 * cell that a shot can reach, and draw picks a new ball with the help of that. So survey has to
 * run after the masks change and before won, draw or the next shoot, because these read its
 * results.
 */
#include "tools/level_player.h"

#include <algorithm>
#include <bit>

namespace levels {
namespace {

// One bit for each cell, one number for each row.
constexpr int kMaxRows = 96;
using Mask = std::array<std::uint16_t, kMaxRows>;

// The cells that one row touches in the row above or below it.
std::uint16_t beside(std::uint16_t cells, int row) {
    // Odd rows lie half a bubble further right, so cell 3 there touches 3 and 4 (8 becomes 24),
    // while in an even row it touches 3 and 2 (8 becomes 12). A bit past the end of the other row
    // can appear; callers mask it with real cells.
    return static_cast<std::uint16_t>(row & 1 ? cells | cells << 1 : cells | cells >> 1);
}

// Grows `seed`, which lies in the rows `from` to `to`, through `ground` as far as it goes; the range grows with it.
void flood(Mask& seed, const Mask& ground, int rows, int& from, int& to) {
    // Adds to `row` what touches the seed in `neighbour`, then spreads it sideways; true when the
    // row gained cells. A neighbour outside the range holds no seed and may be row -1, so it is
    // not read.
    auto fill = [&](int row, int neighbour) {
        const std::uint16_t before = seed[static_cast<std::size_t>(row)];
        const std::uint16_t allowed = ground[static_cast<std::size_t>(row)];
        std::uint16_t now = before;
        if (neighbour >= from && neighbour <= to)
            now = static_cast<std::uint16_t>(now |
                                             (beside(seed[static_cast<std::size_t>(neighbour)], neighbour) & allowed));
        for (std::uint16_t last = 0; last != now;) {
            last = now;
            now = static_cast<std::uint16_t>(now | ((now << 1 | now >> 1) & allowed));
        }
        if (now == before) return false;
        seed[static_cast<std::size_t>(row)] = now;
        from = std::min(from, row);
        to = std::max(to, row);
        return true;
    };
    // A pass down and a pass up take turns until neither adds a cell, as a path may wind both
    // ways. `to` and `from` move during a pass, so one pass can run through many rows.
    for (bool grew = true; grew;) {
        grew = false;
        for (int row = from; row < rows && row <= to + 1; ++row) grew |= fill(row, row - 1);
        for (int row = std::min(to, rows - 1); row >= 0 && row >= from - 1; --row) grew |= fill(row, row + 1);
    }
}

// Directions of a shot, each one step long. Positions count 1/256 of a unit; a bubble is 64 units wide.
constexpr int kUnit = 256, kPitch = 55 * kUnit, kWidth = 704 * kUnit, kWall = 15 * kUnit, kStep = 12 * kUnit;

int root(int square) {
    int result = 0;
    while ((result + 1) * (result + 1) <= square) ++result;
    return result;
}

const std::vector<Spot>& directions() {
    static const std::vector<Spot> all = [] {
        std::vector<Spot> found;
        for (int slope = -48; slope <= 48; ++slope) {
            // Slope 0 gives 320 and so a step of exactly (0, 3072); slope 48 gives 832 and (2835,
            // 1181). `row` is above 0 in all 97 directions, and landing needs that, since it
            // divides by it.
            const int length = root((slope * slope + 400) * 256);  // 16 times as long, to be precise enough
            found.push_back({slope * 16 * kStep / length, 20 * 16 * kStep / length});
        }
        return found;
    }();
    return all;
}

class Game {
public:
    Game(const Level& level, Dice chance, int helpPercent) : dice(chance), help(helpPercent), goal(level.goal) {
        const std::vector<int> palette = level.board.coloursUsed();
        rows = level.board.height();
        for (int row = 0; row < rows; ++row)
            for (int column = 0; column < Board::width(row); ++column) {
                const Cell& cell = level.board.at({column, row});
                if (cell.kind == Empty) continue;
                const auto line = static_cast<std::size_t>(row);
                const auto bit = static_cast<std::uint16_t>(1 << column);
                int colour = cell.colour;
                if (cell.kind == Surprise)
                    colour = palette[static_cast<std::size_t>(dice.below(static_cast<int>(palette.size())))];
                solid[line] |= bit;
                of[static_cast<std::size_t>(colour)][line] |= bit;
                // A bubble with two colours is in both masks and so joins groups of either.
                if (cell.second) of[cell.second][line] |= bit;
                if (cell.items & Gem || cell.kind == Egg) gems[line] |= bit;
            }
        first = level.firstShots;
        // Needs the filled masks, and has to come before draw, which chooses among the colours it
        // finds.
        survey();
        for (int& ball : queue) ball = draw();
    }

    bool won() const {
        return goal == Goal::ClearBubbles ? boardColours.empty() : goal == Goal::CloudPath ? wayUp() : !any(gems);
    }
    int startingColours() const {
        return static_cast<int>(std::count_if(best.begin(), best.end(), [](const Shot& s) { return s.gain > 0; }));
    }

    void shoot(Player player) {
        if (player == Player::Wild) {
            const Spot target =
                landing(directions()[static_cast<std::size_t>(dice.below(static_cast<int>(directions().size())))]);
            land(target, queue[0]);
        } else {
            // On a tie the loaded ball goes first. When neither colour is left on the board, the
            // target is (-1, -1): land then changes nothing, yet the shot counts.
            const Shot &now = best[static_cast<std::size_t>(queue[0])],
                       &next = best[static_cast<std::size_t>(queue[1])];
            if (next.gain > now.gain) std::swap(queue[0], queue[1]);
            land(best[static_cast<std::size_t>(queue[0])].target, queue[0]);
        }
        survey();
        queue[0] = queue[1];
        queue[1] = draw();
    }

private:
    struct Shot {
        // Lower than anything worth returns, so the first cell that is looked at replaces it.
        int gain = -1000;
        Spot target{-1, -1};
    };

    static bool any(const Mask& mask) {
        return std::any_of(mask.begin(), mask.end(), [](std::uint16_t row) { return row != 0; });
    }
    static int size(const Mask& mask, int from, int to) {
        int count = 0;
        for (int row = from; row <= to; ++row) count += std::popcount(mask[static_cast<std::size_t>(row)]);
        return count;
    }
    // Whether free cells lead from below to the first row.
    bool wayUp() const {
        // Starts in the row below the lowest bubble, which is free all over, hence `rows + 1`
        // rows. An empty board counts as open.
        Mask free{}, way{};
        for (int row = 0; row <= rows; ++row)
            free[static_cast<std::size_t>(row)] =
                static_cast<std::uint16_t>(~solid[static_cast<std::size_t>(row)] & ((1 << Board::width(row)) - 1));
        int from = rows, to = rows;
        way[static_cast<std::size_t>(rows)] = free[static_cast<std::size_t>(rows)];
        flood(way, free, rows + 1, from, to);
        return from == 0;
    }
    bool has(const Mask& mask, Spot at) const {
        return at.row >= 0 && at.column >= 0 && at.row < kMaxRows &&
               (mask[static_cast<std::size_t>(at.row)] >> at.column & 1) != 0;
    }

    Spot landing(Spot direction) const {
        // Below the lowest bubble nothing is in the way but the walls.
        const int start = std::max(rows, 10) * kPitch + 380 * kUnit, reach = rows * kPitch;
        // Jumps through the free space at once, but stops a step early. Straight up with 12 rows:
        // 97280 / 3072 = 31, so 30 steps, which end 20 units below the last row.
        const int steps = std::max(0, (start - reach) / direction.row - 1);
        int y = start - steps * direction.row, dx = direction.column;
        int x = kWidth / 2 + steps * dx;
        // Folds the jump back between the walls, once for each bounce. With 12 rows the flattest
        // shot to the right goes 81 * 2835 = 229635 from the middle at 90112 to 319747; 2 * 176384
        // - 319747 = 33021 is its place after one bounce.
        while (x < kWall || x > kWidth - kWall) {
            x = x < kWall ? 2 * kWall - x : 2 * (kWidth - kWall) - x;
            dx = -dx;
        }
        Spot last{-1, -1};
        for (; y > 0; y -= direction.row) {
            const int row = y / kPitch, column = (x - (row & 1 ? 32 * kUnit : 0)) / (64 * kUnit);
            // In an odd row x can lie left of the first cell. The division rounds towards 0 and
            // would still say column 0, so x is checked too.
            if (row < kMaxRows && column < Board::width(row) && x >= (row & 1 ? 32 * kUnit : 0)) {
                // The ball stays in the last free cell before a taken one, or in row 0 when it
                // meets none.
                if (has(solid, {column, row})) return last;
                last = {column, row};
            }
            x += dx;
            if (x < kWall || x > kWidth - kWall) {
                x = x < kWall ? kWall : kWidth - kWall;
                dx = -dx;
            }
        }
        return last;
    }

    // A group of one colour, and the rows it lies in.
    struct Group {
        Mask cells{};
        int from = 0, to = 0, size = 0;
    };

    // What a bubble of this colour would join.
    Group groupAt(Spot target, int colour) const {
        Group group;
        // A copy, because the new bubble is not in the masks yet. It may lie just below the lowest
        // row, so the row count below allows for that.
        Mask ground = of[static_cast<std::size_t>(colour)];
        const auto bit = static_cast<std::uint16_t>(1 << target.column);
        ground[static_cast<std::size_t>(target.row)] |= bit;
        group.cells[static_cast<std::size_t>(target.row)] = bit;
        group.from = group.to = target.row;
        flood(group.cells, ground, std::max(rows, target.row + 1), group.from, group.to);
        group.size = size(group.cells, group.from, group.to);
        return group;
    }

    // Adds what falls when the group is gone.
    void addFalling(Group& group) const {
        // Whatever still hangs on the first row, directly or through others, is held; the rest of
        // `left` joins the group. With nothing left in the first row, all of it falls.
        Mask left = solid, held{};
        for (int row = group.from; row <= group.to; ++row)
            left[static_cast<std::size_t>(row)] &=
                static_cast<std::uint16_t>(~group.cells[static_cast<std::size_t>(row)]);
        held[0] = left[0];
        int from = 0, to = 0;
        flood(held, left, rows, from, to);
        for (int row = 0; row < rows; ++row)
            group.cells[static_cast<std::size_t>(row)] |=
                static_cast<std::uint16_t>(left[static_cast<std::size_t>(row)] & ~held[static_cast<std::size_t>(row)]);
        group.from = 0;
        group.to = std::max(group.to, rows - 1);
    }

    void land(Spot target, int colour) {
        // One more row has to fit below the target, as wayUp reads the row after the lowest.
        if (target.row < 0 || target.row + 1 >= kMaxRows) return;
        Group group = groupAt(target, colour);
        const auto line = static_cast<std::size_t>(target.row);
        const auto bit = static_cast<std::uint16_t>(1 << target.column);
        solid[line] |= bit;
        of[static_cast<std::size_t>(colour)][line] |= bit;
        rows = std::max(rows, target.row + 1);
        if (group.size < 3) return;
        addFalling(group);
        for (std::size_t row = 0; row < static_cast<std::size_t>(rows); ++row) {
            const auto stays = static_cast<std::uint16_t>(~group.cells[row]);
            solid[row] &= stays;
            gems[row] &= stays;
            for (Mask& mask : of) mask[row] &= stays;
        }
        while (rows > 0 && !solid[static_cast<std::size_t>(rows - 1)]) --rows;
    }

    // Where each colour does most.
    void survey() {
        boardColours.clear();
        for (int colour = Red; colour <= Cyan; ++colour)
            if (any(of[static_cast<std::size_t>(colour)])) boardColours.push_back(colour);
        best.fill({});
        effects.clear();
        Mask seen{};
        for (Spot direction : directions()) {
            const Spot target = landing(direction);
            // Many directions end in the same cell, which is judged once. On equal gains the first
            // stays, counted from the left.
            if (target.row < 0 || target.row + 1 >= kMaxRows || has(seen, target)) continue;
            seen[static_cast<std::size_t>(target.row)] |= static_cast<std::uint16_t>(1 << target.column);
            for (int colour : boardColours) {
                const int gain = worth(target, colour);
                if (gain > best[static_cast<std::size_t>(colour)].gain)
                    best[static_cast<std::size_t>(colour)] = {gain, target};
            }
        }
    }

    // A shot that bursts nothing is below 0, and higher rows are better: alone in row 8 it gives
    // -16 - 2 = -18, as a pair 8 - 20 - 2 = -14. A burst gives 1 for each bubble that goes, the
    // shot one included, and 12 more for each gem or egg: 9 bubbles with one gem make 21.
    int worth(Spot target, int colour) {
        const Mask& same = of[static_cast<std::size_t>(colour)];
        const auto cell = static_cast<std::uint16_t>(1 << target.column);
        const std::uint16_t near = beside(cell, target.row);
        const auto row = static_cast<std::size_t>(target.row);
        const bool joins =
            (same[row] & (cell << 1 | cell >> 1)) || (same[row + 1] & near) || (row && (same[row - 1] & near));
        if (!joins) return -16 - target.row / 4;
        Group group = groupAt(target, colour);
        if (group.size < 3) return group.size * 4 - 20 - target.row / 4;
        // Most places around a group have the same effect: ask once.
        const int corner = group.cells[static_cast<std::size_t>(group.from)] & (group.from == target.row ? ~cell : ~0);
        // Cells that touch the same group from below give the same key, since its top row is
        // compared without the shot bubble. The costly addFalling is then skipped.
        const std::array<int, 4> key{colour, group.from, corner, group.size};
        for (const auto& [known, gain] : effects)
            if (known == key) return gain;
        addFalling(group);
        int gain = size(group.cells, group.from, group.to);
        if (any(gems))
            for (std::size_t line = 0; line < static_cast<std::size_t>(rows); ++line)
                gain += 12 * std::popcount(static_cast<std::uint16_t>(group.cells[line] & gems[line]));
        effects.push_back({key, gain});
        return gain;
    }

    // The level's first shots come in their order. After them, in `help` percent of cases, comes
    // the colour with the greatest gain, provided it bursts something; otherwise the dice choose
    // among the colours on the board.
    int draw() {
        if (!first.empty()) {
            const int colour = first.front();
            first.erase(first.begin());
            return colour;
        }
        if (boardColours.empty()) return Red;
        if (dice.chance(help)) {
            int choice = boardColours.front();
            for (int colour : boardColours)
                if (best[static_cast<std::size_t>(colour)].gain > best[static_cast<std::size_t>(choice)].gain)
                    choice = colour;
            if (best[static_cast<std::size_t>(choice)].gain > 0) return choice;
        }
        return boardColours[static_cast<std::size_t>(dice.below(static_cast<int>(boardColours.size())))];
    }

    Dice dice;
    // No bubble lies in row `rows` or below it.
    int help, rows = 0;
    Goal goal;
    Mask solid{}, gems{};
    std::array<Mask, 9> of{};  // the bubbles of each colour
    std::vector<int> boardColours, first;
    std::array<Shot, 9> best;
    std::vector<std::pair<std::array<int, 4>, int>> effects;  // of the groups that were looked at, this turn
    std::array<int, 2> queue{Red, Red};
};

}  // namespace

// The seed comes from the level and the try, so results repeat: level 21 plays with 21000, 21001
// and so on. Trials::middle indexes the sorted list, so it needs at least one try.
Trials tryOut(const Level& level, int tries, int help, Player player) {
    Trials trials;
    for (int i = 0; i < tries; ++i) {
        Game game(level, Dice(static_cast<std::uint64_t>(level.number) * 1000 + static_cast<std::uint64_t>(i)), help);
        if (i == 0) trials.firstChoices = game.startingColours();
        int shots = 0;
        while (!game.won() && shots < unfinished) {
            game.shoot(player);
            ++shots;
        }
        trials.shots.push_back(shots);
    }
    std::sort(trials.shots.begin(), trials.shots.end());
    return trials;
}

// Whole divisions round down: level 50 gets 100 - 20 = 80, 99 gets 61, 100 gets 60, 199 gets 41,
// 200 gets 40, 299 gets 31, 300 gets 30 and 1000 gets 20.
int helpAt(int level) {
    if (level <= 99) return 100 - 2 * level / 5;
    if (level <= 199) return 60 - (level - 100) / 5;
    if (level <= 299) return 40 - (level - 200) / 10;
    return 30 - 10 * (level / 1000);
}

}  // namespace levels
