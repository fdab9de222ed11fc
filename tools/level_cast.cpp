/*
 * Chooses the performers of a level from the timetable and sets them on its board. castOf picks
 * them, enter builds a Stage for one performer and lets it fill the board screen by screen from
 * the bottom, and bringCompany follows once all have entered. Performers share nothing but the
 * board: the special cells that one leaves there keep later ones at a distance, so the order of
 * entering matters. Whether a cell can stand in the level's file format is asked of written, where
 * an empty text means no.
 */
#include "tools/level_cast.h"

#include "tools/level_turns.h"

#include <algorithm>
#include <cstdlib>
#include <map>

namespace levels {
namespace {

constexpr int kScreen = 8;  // rows that are seen together, and have their own share of everybody

// How much a performer would find to act on from this cell. Kinds without a finds function answer
// 1, so they never count as lonely and have no reason to turn around or to get company.
int findsAt(const Board& board, Spot at, const Cell& who) {
    const auto finds = kinds[who.kind].finds;
    return finds ? finds(board, at) : 1;
}

// The timetable may leave colours open because the board supplies them later. Red and Blue stand
// in for them here, so that the format is asked about a complete cell.
bool canPlay(const Performer& who, Format format) {
    Cell cell = who.left;
    if (who.place == Place::Seams) cell.second = Blue;
    if (!cell.colour && kinds[cell.kind].hues) cell.colour = Red;
    return !written(format, cell).empty();
}

// The entrance of one performer on one board. fill sets top, bottom, lane and tier for a screen,
// and row, comb and area read them, so they must not be called before it. Performer and board are
// held by reference and have to outlive the stage. The dice start from the ticket of level and
// name, not from a seed passed in.
class Stage {
public:
    Stage(const Performer& performer, int level, Board& where)
        : who(performer),
          board(where),
          format(usualFormat(level)),
          isNew(level == performer.from),
          dice(ticket(level, performer.name)) {}

    void fill() {
        const bool once = isNew || kinds[who.left.kind].few;
        // A screen that is two rows short still counts: 13 rows make one screen, 14 make two. The
        // highest one takes all rows that are left, so 20 rows are split into 12 to 19 and 0 to
        // 11.
        const int screens = once ? 1 : std::max(1, (board.height() + 2) / kScreen);
        for (int screen = 0; screen < screens; ++screen) {
            bottom = board.height() - screen * kScreen;
            const bool highest = screen + 1 == screens && !once;
            top = std::max(highest ? 0 : bottom - kScreen, who.place == Place::Ledges ? 2 : 0);
            lane = 1 + dice.below(9);
            // The middle row of the screen or one beside it: rows 12 to 19 give 15, 16 or 17.
            tier = top + (bottom - top) / 2 + dice.below(3) - 1;
            const int amount = isNew ? 1 : who.amount;
            switch (who.place) {
                case Place::Spots:
                case Place::Hearts:
                    // The lane jumps by half its range, for example 3, 8, 3, so that one pair
                    // stands near the middle and the next near the walls.
                    for (int i = 0; i < amount; ++i, lane = (lane + 5) % 10) row(1, false);
                    break;
                case Place::Ledges:
                    // Here the amount is a length, so a new performer gets it in full, unlike the
                    // spots and groups, which are cut to one.
                    row(who.amount, false);
                    break;
                case Place::Rims:
                    row(who.amount, true);
                    break;
                case Place::Combs:
                    comb(false);
                    comb(true);
                    break;
                case Place::Groups:
                case Place::Seams:
                    for (int i = 0; i < amount; ++i) area();
            }
        }
    }

private:
    // Half bubbles from the middle, negative on the left. In an even row column 5 gives 0 and
    // column 0 gives -10; an odd row runs from -9 to 9 and has no middle cell.
    static int across(Spot at) { return 2 * at.column + (at.row & 1) - 10; }
    static Spot mirrored(Spot at) { return {Board::width(at.row) - 1 - at.column, at.row}; }

    template <class Visit>
    void each(Visit visit) const {
        for (int r = top; r < bottom; ++r)
            for (int column = 0; column < Board::width(r); ++column) visit(Spot{column, r});
    }

    // Who looks to a side where he finds nothing turns around; when he is new, to the side where he finds more.
    const Cell& whoFits(Spot at) const {
        // The middle counts as right. The other side must find strictly more to be chosen: if the
        // usual one finds 1 and the other 4, a new performer turns around, an old one stays.
        const bool left = across(at) < 0;
        const Cell &usual = left ? who.left : who.right, &other = left ? who.right : who.left;
        const int here = findsAt(board, at, usual);
        return (isNew || !here) && findsAt(board, at, other) > here ? other : usual;
    }
    // What stands here after the entrance. Empty: there is no place for it.
    Cell dressed(Spot at, int second = None) const {
        const Cell& now = board.at(at);
        Cell next = whoFits(at);
        const bool onlyLies = next.kind == Plain && next.items;
        // Replaces nothing but a plain bubble of one colour. A gem may lie on it if the performer
        // is itself just something lying on a bubble; both then share the cell, such as Gem 1 and
        // Net 16 as 17.
        if (now.kind != Plain || now.second || (now.items && !(onlyLies && now.items == Gem))) return {};
        if (kinds[next.kind].hues) next.colour = kinds[next.kind].avoids ? missingNear(at) : now.colour;
        // missingNear answers None when every colour of the board is close by, and then there is
        // no place here.
        if (kinds[next.kind].hues && !next.colour) return {};
        if (kinds[next.kind].hues) next.second = static_cast<std::uint8_t>(second);
        next.items |= now.items;
        return written(format, next).empty() ? Cell{} : next;
    }
    // A colour of the board that is nowhere within two steps.
    std::uint8_t missingNear(Spot at) const {
        // Tried in ascending order, so the lowest number wins when several colours are missing.
        for (int colour : board.coloursUsed()) {
            bool found = false;
            for (Spot near : around(board, at))
                for (Spot next : around(board, near)) found = found || board.at(next).colour == colour;
            if (!found) return static_cast<std::uint8_t>(colour);
        }
        return None;
    }
    // A plain bubble with a gem is special too, and so keeps performers off the cells around it.
    bool isSpecial(Spot at) const { return board.at(at).kind != Empty && !board.at(at).isPlain(); }
    bool isOpen(Spot at) const {  // a shot may land beside it
        const Around near = around(board, at);
        // around leaves out what lies below the last row, so that row has to be named as open by
        // itself.
        return at.row + 1 == board.height() ||
               std::any_of(near.begin(), near.end(), [&](Spot spot) { return board.at(spot).kind == Empty; });
    }

    // So many cells side by side, and their mirror image; as near to the lane as there is room.
    void row(int length, bool hanging) {
        // A rim may hang below the last bubbles, where no row exists yet. If it finds its place
        // higher up, cutEmptyRows takes the added row away again.
        if (hanging && bottom == board.height()) board.rows.emplace_back(), ++bottom;
        // Added for each side that finds nothing. It outweighs the other terms, yet twice 200
        // stays below the 1000 that means no place, so a lonely spot is still taken when there is
        // no better one.
        constexpr int far = 200;
        int best = 1000;
        Spot start{};
        each([&](Spot at) {
            // Searching the right half with the middle is enough, because hasRoom tests the mirror
            // image along with each cell.
            if (across(at) < 0) return;
            // A row counts as two half bubbles. With lane 3 and tier 16, the cell {7, 15} lies 5
            // across and gets 2 + 2 = 4.
            int distance = std::abs(across(at) - lane) + 2 * std::abs(at.row - tier);
            if (hanging) distance = std::abs(across(at) - lane) + bottom - at.row;
            // New ones go low, about two bubbles from the middle. The 50 is more than both other
            // terms reach within the eight rows of a screen, so an open cell beats a covered one.
            if (isNew && !hanging) distance = 2 * (bottom - at.row) + std::abs(across(at) - 4) + (isOpen(at) ? 0 : 50);
            for (Spot spot : {at, mirrored(at)}) distance += findsAt(board, spot, whoFits(spot)) ? 0 : far;
            if (distance >= best) return;
            for (int i = 0; i < length; ++i)
                if (!hasRoom({at.column + i, at.row}, hanging)) return;
            best = distance;
            start = at;
        });
        if (best == 1000) return;
        for (int i = 0; i < length; ++i) {
            const Spot at{start.column + i, start.row}, other = mirrored(at);
            // Both cells are worked out before either is written, since each looks at the board
            // around it and should not see its partner. A rim cannot use dressed, which refuses
            // empty cells.
            const Cell here = hanging ? whoFits(at) : dressed(at), there = hanging ? whoFits(other) : dressed(other);
            board.at(other) = there;
            board.at(at) = here;
        }
        board.cutEmptyRows();
    }
    bool hasRoom(Spot at, bool hanging) const {
        for (Spot spot : {at, mirrored(at)}) {
            if (!board.inside(spot)) return false;
            const Around near = around(board, spot);
            // Keeps a gap to whatever special stands already. The cells of one ledge do not hinder
            // each other, because all are tested before the first is set.
            if (std::any_of(near.begin(), near.end(), [&](Spot next) { return isSpecial(next); })) return false;
            if (!hanging && !dressed(spot).kind) return false;
            // Fewer than six neighbours means a wall, the ceiling or the last row, where a heart
            // would not be enclosed.
            if (who.place == Place::Hearts && (near.count < 6 || std::any_of(near.begin(), near.end(), [&](Spot next) {
                                                   return board.at(next).kind == Empty;
                                               })))
                return false;
            // A rim needs an empty cell with a bubble in the row above to hold it, which rules out
            // row 0.
            if (hanging && (board.at(spot).kind || std::none_of(near.begin(), near.end(), [&](Spot next) {
                                return next.row < spot.row && board.at(next).kind;
                            })))
                return false;
        }
        return true;
    }

    // A dark cell with light ones around it, and the bee that opens them where a shot can reach it. Never under the
    // ceiling: what is in a comb must be able to fall.
    void comb(bool right) {
        const auto plain = [&](Spot at) {
            return board.inside(at) && at.row >= std::max(top, 1) && board.at(at).isPlain();
        };
        int best = 1000;
        Spot heart{}, bee{};
        each([&](Spot at) {
            if (!plain(at) || (across(at) > 0) != right) return;
            const Around cells = around(board, at);
            // Up to two of the six cells around the heart may be missing or special; the comb then
            // simply has gaps there.
            if (std::count_if(cells.begin(), cells.end(), plain) < 4) return;
            for (Spot beside : cells)
                for (Spot next : around(board, beside)) {
                    const bool inComb = next == at || std::count(cells.begin(), cells.end(), next);
                    // The bee sits outside the comb, touching one of its cells, and lower than the
                    // heart, on a plain bubble that a shot can reach.
                    if (inComb || next.row <= at.row || !plain(next) || !isOpen(next)) continue;
                    // Prefers a low heart halfway between middle and wall. The bee's own position
                    // is not weighed, so the first one that fits a heart is kept.
                    const int distance = bottom - at.row + std::abs(std::abs(across(at)) - 5);
                    if (distance >= best) continue;
                    best = distance;
                    heart = at;
                    bee = next;
                }
        });
        if (best == 1000) return;
        for (Spot at : around(board, heart))
            if (plain(at)) board.at(at).items |= Comb;
        // From here on the cells of this comb are no longer plain, so the comb of the other half
        // cannot take them again.
        board.at(heart).items |= DarkComb;
        board.at(bee) = who.left;
    }

    // A whole group of one colour, or its seam with another one.
    void area() {
        const int wanted = isNew ? 3 : 5;
        std::vector<Spot> best;
        int bestScore = 1000;
        std::uint8_t bestSecond = None;
        std::map<std::pair<int, int>, bool> seen;
        each([&](Spot first) {
            // Groups are looked for from the left half and the middle; what they have on the right
            // is added by mirroring below. Cells seen in an earlier group do not start another.
            if (across(first) > 0 || seen[{first.column, first.row}]) return;
            std::vector<Spot> group{first};
            seen[{first.column, first.row}] = true;
            for (std::size_t i = 0; i < group.size(); ++i)
                for (Spot next : around(board, group[i]))
                    if (board.at(next).kind == Plain && board.at(next).colour == board.at(first).colour &&
                        !seen[{next.column, next.row}]) {
                        seen[{next.column, next.row}] = true;
                        group.push_back(next);
                    }
            // Groups pass once, with None. Seams try every other colour as the second one and keep
            // the bubbles of the group that touch it.
            for (int second = None; second <= (who.place == Place::Seams ? Cyan : None); ++second) {
                if (who.place == Place::Seams && (!second || second == board.at(first).colour)) continue;
                std::vector<Spot> part;
                for (Spot at : group) {
                    const Around near = around(board, at);
                    const bool meets = !second || std::any_of(near.begin(), near.end(), [&](Spot next) {
                        return board.at(next).isPlain() && board.at(next).colour == second;
                    });
                    if (meets && dressed(at, second).kind) part.push_back(at);
                }
                const int size = static_cast<int>(part.size());
                // A group counts only if all of it can be dressed, while a seam may be a part of
                // its group; neither is less than two bubbles.
                if (size < 2 || (!second && size < static_cast<int>(group.size()))) continue;
                // The die can overturn a difference of one bubble: with 5 wanted, a group of 5
                // scores 0 to 5 and one of 4 scores 3 to 8. The lowest score wins.
                int score = 3 * std::abs(size - wanted) + dice.below(6);
                if (isNew) score += 2 * (bottom - first.row);
                if (score >= bestScore || size > 9) continue;
                bestScore = score;
                best = part;
                bestSecond = static_cast<std::uint8_t>(second);
            }
        });
        // A new performer should be seen even if no group suits, so two side by side are tried
        // instead.
        if (best.empty() && isNew && who.place == Place::Groups) return row(2, false);
        for (Spot at : best) {
            // The mirror cell joins if it has the same colour. It was not part of the test above,
            // so it is dressed anew and left alone if it does not fit.
            const bool pair = board.at(mirrored(at)).colour == board.at(at).colour;
            for (Spot spot : {at, pair ? mirrored(at) : at})
                if (const Cell next = dressed(spot, bestSecond); next.kind) board.at(spot) = next;
        }
    }

    const Performer& who;
    Board& board;
    const Format format;
    const bool isNew;
    Dice dice;
    int top = 0, bottom = 0;  // of the screen
    int lane = 0, tier = 0;   // half bubbles from the middle, and the row: where it would like to stand
};

// Of the rows that are two steps away, the one with the most plain bubbles.
std::vector<Spot> companyOf(const Board& board, Spot at) {
    std::vector<Spot> most, row;
    for (Spot near : twoStepsFrom(board, at)) {
        // Relies on twoStepsFrom going row by row: a new row number starts a new count. A row has
        // at most three such cells, and on a tie the upper row stays.
        if (!row.empty() && row.back().row != near.row) row.clear();
        if (board.at(near).isPlain()) row.push_back(near);
        if (row.size() > most.size()) most = row;
    }
    return most;
}

}  // namespace

Format formatOf(LevelSource source) {
    switch (source) {
        case LevelSource::Json:
            return Format::Json;
        case LevelSource::Xml:
            return Format::Xml;
        case LevelSource::TagLineFirst:
        case LevelSource::TagLineSecond:
            return Format::TagLine;
        default:
            return Format::KeywordLine;
    }
}

Format usualFormat(int level) { return formatOf(levelSource(level, -1)); }

bool plays(const Performer& performer, const Board& board) {
    const auto isOne = [&](const Cell& cell) {
        const Cell& like = performer.left;
        // More items than asked for are no hindrance: a net with a gem, 17, still contains the 16.
        // The right-hand look is not compared.
        return cell.kind == like.kind && (cell.items & like.items) == like.items &&
               (performer.place != Place::Seams || cell.second);
    };
    return std::any_of(board.rows.begin(), board.rows.end(),
                       [&](const auto& row) { return std::any_of(row.begin(), row.end(), isOne); });
}

const Performer* boardOf(int level, const Timetable& timetable) {
    constexpr int rest = 42;  // levels between two of a kind
    for (const Performer& who : timetable)
        if (who.part == Part::Board && level >= who.from && (level - who.from) % rest == 0 &&
            usualFormat(level) == usualFormat(who.from))
            return &who;
    return nullptr;
}

std::vector<const Performer*> castOf(int level, Goal goal, int demand, const Timetable& timetable) {
    std::vector<const Performer*> cast, waiting;
    for (const Performer& who : timetable) {
        if (who.part == Part::Board && who.from == level) return {};
        if (who.part == Part::Board || who.from > level || !canPlay(who, usualFormat(level))) continue;
        // A wheel keeps its shape.
        const bool reshapes = who.place == Place::Ledges || who.place == Place::Rims || who.place == Place::Combs;
        if (goal == Goal::FreeCentre && reshapes) continue;
        if (goal == Goal::OctopusBoss && kinds[who.left.kind].few) continue;  // the boss spits enough
        if (who.part == Part::Goal && goal != Goal::CollectEggs) continue;
        // Comes after the tests above, so a newcomer that the format or the goal rules out does
        // not claim the level for itself.
        if (who.from == level) return {&who};
        waiting.push_back(&who);
    }
    // Whoever was new one or two levels ago is there again. The others come as their tickets say.
    const auto rank = [&](const Performer* who) {
        // The pair compares its bool first, so recent performers and those of the goal precede all
        // others, whatever their tickets. Sorting with > puts them in front.
        return std::pair(who->part == Part::Goal || level - who->from <= 2, ticket(level, who->name));
    };
    std::sort(waiting.begin(), waiting.end(), [&](auto* a, auto* b) { return rank(a) > rank(b); });
    // A demand of 29 allows one performer, 30 allows two and 70 three. The cast stays smaller when
    // too few different parts are waiting.
    const std::size_t size = demand < 30 ? 1 : demand < 70 ? 2 : 3;
    for (const Performer* who : waiting) {
        const bool taken = std::any_of(cast.begin(), cast.end(), [&](auto* other) { return other->part == who->part; });
        if (!taken && cast.size() < size) cast.push_back(who);
    }
    return cast;
}

void enter(const Performer& performer, int level, Board& board) { Stage(performer, level, board).fill(); }

void bringCompany(int level, Board& board) {
    const Board before = board;  // both sides get the same
    for (int row = 0; row < board.height(); ++row)
        for (int column = 0; column < Board::width(row); ++column) {
            const Cell& who = before.at({column, row});
            // Whoever brings nothing, or already finds something to act on, is passed over.
            if (!kinds[who.kind].brings || findsAt(before, {column, row}, who)) continue;
            for (Spot near : companyOf(before, {column, row})) {
                Cell next = before.at(near);
                // companyOf hands back plain bubbles, which carry no items, so nothing is
                // overwritten here.
                next.items = kinds[who.kind].brings;
                if (!written(usualFormat(level), next).empty()) board.at(near) = next;
            }
        }
}

}  // namespace levels
