#include "tools/level_generator.h"

#include "game/levels/current_level.h"
#include "game/levels/level_files.h"
#include "tools/level_patterns.h"
#include "tools/level_player.h"
#include "tools/level_wheel.h"

#include <algorithm>
#include <cstdlib>

namespace levels {
namespace {

// Half bubbles from the middle, negative to the left.
int across(Spot at) { return 2 * at.column + (at.row & 1) - 10; }
Spot mirrored(Spot at) { return {Board::width(at.row) - 1 - at.column, at.row}; }

// On odd levels the game shuffles colours after a row of wins: a picture would be noise to those who play well.
bool showsFigure(int number) { return number % 2 == 0; }

// One shot may take a picture's body and all that hangs from it: what is new there would be gone unseen.
bool hangsNew(int number, const Timetable& timetable) {
    return std::any_of(timetable.begin(), timetable.end(),
                       [&](auto& who) { return who.from == number && who.place == Place::Rims; });
}

// Here it hung on a stem, and fell with the first good shot as well. These have no picture, and the edge and the
// hollows of a level so much later: what is new then acts in nearly every game of the casual bot.
constexpr int fellUnseen[] = {82, 155, 185}, shapedAsLater = 105;

bool hungOnAStem(int number) { return std::count(std::begin(fellUnseen), std::end(fellUnseen), number) > 0; }

// Their dice fell badly, so they throw others: the bots needed far more shots than for any other level, or hardly one.
// One that is the twin of an earlier level would belong here, too; the tests name it. Named twice, it throws twice.
constexpr int thrownAgain[] = {157,  439,  483,  538,  581,  631,  701,  702,  702,  719,  751,  812,  863,  863,
                               931,  946,  946,  946,  1001, 1130, 1130, 1141, 1391, 1391, 1391, 1435, 1443, 1443,
                               1651, 1651, 1651, 1686, 1686, 1686, 1821, 1892, 1940, 2000, 2039, 2086, 2210, 2223,
                               2223, 2223, 2233, 2301, 2303, 2317, 2345, 2500, 2507, 2546, 2580, 2720, 2836, 2895,
                               3022, 3030, 3109, 3109, 3276, 3399, 3400, 3400, 3501, 3512, 3512, 3517, 3519};

// Their cast is slower to beat than the built-in player thinks, at the latest when the colours are shuffled: the bots
// needed more shots than anybody likes. Their boards are a quarter smaller; named twice, once more, and nobody hinders.
constexpr int tiring[] = {325,  895,  1089, 1135, 1135, 1185, 1205, 1277, 1277, 1305, 1305, 1329, 1330, 1330, 1455,
                          1465, 1635, 1905, 1989, 1989, 2015, 2059, 2059, 2097, 2115, 2185, 2195, 2195, 2199, 2223,
                          2323, 2325, 2329, 2335, 2385, 2409, 2433, 2445, 2545, 2605, 2659, 2669, 2689, 2730, 2789,
                          2879, 2895, 2895, 2917, 2937, 2979, 2999, 3029, 3049, 3049, 3089, 3089, 3109, 3125, 3167,
                          3189, 3219, 3235, 3240, 3247, 3259, 3295, 3295, 3330, 3355, 3355, 3359, 3399, 3419, 3480};

int timesTiring(int number) { return static_cast<int>(std::count(std::begin(tiring), std::end(tiring), number)); }

int lessTiring(int number, int shots) {
    for (int i = 0; i < timesTiring(number); ++i) shots = shots * 3 / 4;
    return shots;
}

int throwsAgain(int number) {
    return static_cast<int>(std::count(std::begin(thrownAgain), std::end(thrownAgain), number));
}

// What surrounds a figure.
enum class Scene { Open, Curtains, Filled };

// All that is decided before the first bubble stands.
struct Plan {
    int number, demand;
    Goal goal;
    std::vector<int> palette;
    const Figure* figure = nullptr;  // none: patterns only
    bool flipped = false;
    Scene scene = Scene::Open;
    int pattern, secondPattern, edge, cave;
    bool twoSides;  // the same pattern in other colours on the right
    int size;       // of the colour areas
    int rows;       // of patterns
};

// Only the colours of the format that this level is read from; those of `natural` first, or what comes close to them.
std::vector<int> choosePalette(int number, std::size_t wanted, const std::vector<int>& natural, Dice& dice) {
    const bool xml = levelSource(number, -1) == LevelSource::Xml;
    std::vector<int> others, palette;
    for (int colour = Red; colour <= Cyan; ++colour) {
        if (xml && (colour == Purple || colour > Pink)) continue;
        others.push_back(colour);
    }
    const auto take = [&](int colour) {
        const auto found = std::find(others.begin(), others.end(), colour);
        if (found == others.end()) return false;
        others.erase(found);
        palette.push_back(colour);
        return true;
    };
    const auto likeness = [](int colour) {
        return colour == Purple ? Pink : colour == Orange ? Yellow : colour == Cyan ? Blue : None;
    };
    const auto takeOther = [&] { take(others[static_cast<std::size_t>(dice.below(static_cast<int>(others.size())))]); };
    for (int colour : natural)
        if (!take(colour) && !take(likeness(colour))) takeOther();
    while (palette.size() < wanted && !others.empty()) takeOther();
    palette.resize(std::min(palette.size(), wanted));
    return palette;
}

Goal goalOf(int number, const Timetable& timetable) {
    if (const Performer* board = boardOf(number, timetable)) return board->goal;
    const bool eggs = std::any_of(timetable.begin(), timetable.end(), [](auto& who) { return who.part == Part::Goal; });
    if (eggs && number % 21 == 5 && usualFormat(number) == Format::KeywordLine) return Goal::CollectEggs;
    const bool debut = std::any_of(timetable.begin(), timetable.end(), [&](auto& who) { return who.from == number; });
    if (number % 14 == 7 && !debut) return Goal::CloudPath;
    return number % 7 == 2 || number % 7 == 5 ? Goal::CollectGems : Goal::ClearBubbles;
}

// One shot had opened most of the way: these riders get smaller areas, more colours, and no help.
bool isWinding(int number, Goal goal) { return goal == Goal::CloudPath && throwsAgain(number) > 0; }

// After three throws it was not the dice: a helper cleared it all.
bool goesWithoutHelp(int number, Goal goal) { return isWinding(number, goal) || throwsAgain(number) > 2; }

bool isFight(Goal goal) { return goal == Goal::FreeCentre || goal == Goal::OctopusBoss; }

// Whose turn it is on a level; numbers are places in the tables.
struct Shapes {
    const Figure* figure;  // often none
    int pattern, secondPattern, edge, otherEdge, cave;
};

Plan makePlan(int number, Goal goal, const Shapes& shapes, Dice& dice) {
    Plan plan{};
    plan.number = number;
    plan.demand = demand(number);
    plan.goal = goal;
    plan.figure = shapes.figure;
    plan.flipped = plan.figure && dice.chance(50);
    const bool winding = isWinding(number, goal);
    const bool natural = plan.figure && dice.chance(80);
    plan.palette = choosePalette(number,
                                 3u + (plan.demand >= 25 || isFight(goal) || winding) + (plan.demand >= 60) +
                                     (plan.demand >= 85 && number > 500),
                                 natural ? plan.figure->natural : std::vector<int>{}, dice);
    if (plan.figure) {
        plan.scene = static_cast<Scene>(std::max(0, dice.below(5) - 2));
        if (plan.scene == Scene::Filled && plan.palette.size() < 5) plan.scene = Scene::Open;
    }
    plan.pattern = shapes.pattern;
    plan.secondPattern = shapes.secondPattern;
    // With neither an edge nor hollows it would be a slab of noise once the game has shuffled its colours.
    const bool slab = !plan.figure && goal != Goal::CloudPath && !isFight(goal) &&
                      !edges[static_cast<std::size_t>(shapes.edge)].rows &&
                      !*caves[static_cast<std::size_t>(shapes.cave)].name;
    plan.edge = slab ? shapes.otherEdge : shapes.edge;
    plan.cave = goal == Goal::CloudPath || isFight(goal) || (plan.figure && dice.chance(60)) ? 0 : shapes.cave;
    plan.twoSides = plan.palette.size() > 3 && dice.chance(25);
    plan.size = plan.demand < 30 && goal != Goal::CloudPath ? 3 : plan.demand < 70 ? 2 : 1;
    if (winding) plan.size = 1;
    plan.rows = plan.figure ? 4 : 12;
    return plan;
}

class Builder {
public:
    explicit Builder(const Plan& what) : plan(what) {}

    Board build(Dice dice) {
        const int figureRows = plan.figure ? static_cast<int>(plan.figure->rows.size()) : 0;
        board.rows.resize(static_cast<std::size_t>(plan.rows + figureRows));
        drawn.resize(board.rows.size());
        phase = 2 * dice.below(12);
        paint(0, plan.rows, dice.below(6));
        carve();
        if (plan.goal == Goal::CloudPath) openWay();
        if (plan.figure)
            drawFigure();
        else
            cutEdge();
        dropLoose();
        joinLoners();
        if (plan.goal == Goal::CollectGems) hideGems(dice);
        board.cutEmptyRows();
        return std::move(board);
    }

private:
    template <class Visit>
    void each(int from, int to, Visit visit) {
        for (int row = from; row < to; ++row)
            for (int column = 0; column < Board::width(row); ++column) visit(Spot{column, row});
    }
    std::uint8_t colour(int index) const {
        return static_cast<std::uint8_t>(plan.palette[static_cast<std::size_t>(index) % plan.palette.size()]);
    }
    bool isDrawn(Spot at) const { return drawn[static_cast<std::size_t>(at.row)][static_cast<std::size_t>(at.column)]; }

    void paint(int from, int to, int shift) {
        // Tall areas change their pattern on the way up, so that each screen has its own.
        const int half = to - from > 14 ? (to - from) / 4 * 2 : 0;
        each(from, to, [&](Spot at) {
            const int x = across(at);
            const Pattern& pattern =
                patterns[static_cast<std::size_t>(at.row < half ? plan.secondPattern : plan.pattern)];
            const int area = pattern.colour(std::abs(x), at.row + phase, plan.size) + shift + (plan.twoSides && x > 0);
            board.at(at) = {Plain, colour(area)};
        });
    }

    // The last rows stay whole: a figure hangs on them, or they have an edge of their own.
    void carve() {
        const Cave& cave = caves[static_cast<std::size_t>(plan.cave)];
        each(2, plan.rows - (plan.figure ? 2 : 0), [&](Spot at) {
            if (!cave.filled(std::abs(across(at)), at.row - 2)) board.at(at) = {};
        });
    }

    // It winds up between the walls, closed by a gate now and then, and by the first two rows.
    void openWay() {
        constexpr int bends[] = {0, 1, 2, 3, 4, 3, 2, 1, 0, -1, -2, -3, -4, -3, -2, -1};
        constexpr int storey = 5, gate = 2;
        each(gate, plan.rows, [&](Spot at) {
            const int fromWay = std::abs(across(at) - bends[static_cast<std::size_t>((at.row + phase) % 16)]);
            if (fromWay > 3) return;
            if (at.row % storey >= gate) board.at(at) = {};
        });
    }

    void drawFigure() {
        const int top = plan.rows, bottom = board.height();
        // A filled scene keeps the last colours for itself, so that the figure stands out.
        const int spare = plan.scene == Scene::Filled ? 2 : 0;
        const int own = static_cast<int>(plan.palette.size()) - spare;
        each(top, bottom, [&](Spot at) {
            const Spot source = plan.flipped ? mirrored(at) : at;
            const int part =
                plan.figure->rows[static_cast<std::size_t>(at.row - top)][static_cast<std::size_t>(source.column)];
            if (part) {
                board.at(at) = {Plain, colour((part - 1) % own)};
                drawn[static_cast<std::size_t>(at.row)][static_cast<std::size_t>(at.column)] = true;
            } else if (plan.scene == Scene::Filled) {
                board.at(at) = {Plain, colour(own + (at.row - top > (bottom - top) / 2))};  // sky and ground
            } else if (plan.scene == Scene::Curtains && std::abs(across(at)) >= 9 - (at.row - top) / 4) {
                board.at(at) = {Plain, colour(own - 1 - (at.row - top) / 3 % 2)};
            }
        });
    }

    // Where hollows above leave it nothing to hang on, the board stays as it was.
    void cutEdge() {
        constexpr int mayFall = 6;
        dropLoose();
        const Board whole = board;
        const Edge& edge = edges[static_cast<std::size_t>(plan.edge)];
        const int height = board.height();
        each(std::max(2, height - edge.rows), height, [&](Spot at) {
            if (!edge.filled(std::abs(across(at)), height - 1 - at.row)) board.at(at) = {};
        });
        const int cut = board.bubbles();
        dropLoose();
        if (cut - board.bubbles() > mayFall) board = whole;
    }

    void dropLoose() {
        const auto held = linked(board);
        each(0, board.height(), [&](Spot at) {
            if (!held[static_cast<std::size_t>(at.row)][static_cast<std::size_t>(at.column)]) board.at(at) = {};
        });
    }

    // A bubble alone among others is no fun to shoot for; it takes the colour that most of its neighbours have.
    void joinLoners() {
        const Board before = board;
        each(0, board.height(), [&](Spot at) {
            if (before.at(at).kind != Plain || isDrawn(at)) return;
            std::array<int, 9> votes{};
            for (Spot near : around(before, at)) ++votes[before.at(near).colour];
            if (votes[before.at(at).colour]) return;
            votes[None] = 0;
            const auto most = std::max_element(votes.begin(), votes.end());
            if (*most > 0) board.at(at).colour = static_cast<std::uint8_t>(most - votes.begin());
        });
    }

    void hideGems(Dice& dice) {
        int pairs = 3 + plan.demand / 30 + dice.below(2);
        for (int tries = 0; pairs > 0 && tries < 200; ++tries) {
            // Most hang high, so that one lucky cut does not free them all.
            const int row =
                dice.below(std::max(1, tries % 3 ? std::min(board.height(), plan.rows) * 2 / 3 : board.height()));
            const Spot at{dice.below(Board::width(row)), row}, other = mirrored(at);
            const Around near = around(board, at);
            const bool alone =
                std::none_of(near.begin(), near.end(), [&](Spot spot) { return board.at(spot).items & Gem; });
            if (!alone || !board.at(at).isPlain() || !board.at(other).isPlain()) continue;
            board.at(at).items = board.at(other).items = Gem;
            --pairs;
        }
    }

    const Plan& plan;
    Board board;
    int phase = 0;                                        // where the patterns start
    std::vector<std::array<bool, Board::columns>> drawn;  // cells of the figure
};

// The shots that the built-in player should need: more from level to level, in waves.
int length(int number) {
    const int base = 195 + (number - LastDrawn) / 70;  // tenths
    return base * (60 + demand(number) * 9 / 10) / 1000;
}

// Makes a board harder by about so many shots: more rows, or smaller areas of one colour. Rows come in pairs.
void resize(Plan& plan, int shots) {
    const int fewest = plan.figure ? 4 : 10, most = 26;
    const int rows = plan.rows + std::clamp(shots / 2 * 2 + (shots > 0 ? 2 : 0), -8, 8);
    if (plan.size > 1 && (shots > 6 || rows > most))
        --plan.size;
    else if (rows < fewest)
        ++plan.size;
    else
        plan.rows = std::min(rows, most);
}

int largestArea(const Board& board) {
    int largest = 0;
    for (int row = 0; row < board.height(); ++row)
        for (int column = 0; column < Board::width(row); ++column)
            if (board.at({column, row}).kind == Plain) largest = std::max(largest, areaAt(board, {column, row}));
    return largest;
}

// Bosses and wheels: the built-in player does not know them. Their size follows from what the level demands.
void makeFight(Level& level, Plan plan, Dice dice) {
    level.shots = 30;  // until a bot has played it
    if (level.goal == Goal::FreeCentre) {
        level.name = wheelName(dice);
        level.board = wheelBoard(plan.palette, plan.demand, dice);
        return;
    }
    level.lives = level.number < 150 ? 3 : 3 + plan.demand / 34;  // the first one is gentle
    plan.rows = 14 + 2 * level.lives;                             // it climbs with each life
    plan.size = 1;
    const int count = static_cast<int>(patterns.size());
    for (int other = 0; other < count; ++other) {
        level.board = Builder(plan).build(dice);
        level.name = patterns[static_cast<std::size_t>(plan.pattern)].name;
        if (largestArea(level.board) <= 18) return;  // else one shot may take all that the boss could sit on
        plan.pattern = (plan.pattern + 1) % count;
        plan.secondPattern = (plan.secondPattern + 1) % count;
    }
}

// What the game makes of an odd board after a row of wins: bubbles leave the colour that most around them have.
Board shuffled(Board board, Dice dice) {
    const std::vector<int> colours = board.coloursUsed();
    const auto another = [&] {
        return static_cast<std::uint8_t>(
            colours[static_cast<std::size_t>(dice.below(static_cast<int>(colours.size())))]);
    };
    for (int row = 0; row < board.height(); ++row)
        for (int column = 0; column < Board::width(row); ++column) {
            Cell& cell = board.at({column, row});
            if (cell.kind != Plain) continue;
            std::array<int, 9> near{};
            for (Spot spot : around(board, {column, row})) ++near[board.at(spot).colour];
            near[None] = 0;
            const auto most = std::max_element(near.begin(), near.end()) - near.begin();
            while (cell.colour == most) cell.colour = another();
        }
    return board;
}

// By how many shots an odd level would then outlast a player's patience. Large areas of one colour hide how many
// bubbles there are.
int tooManyAfterWins(const Level& level) {
    constexpr int shuffles = 5;
    if (level.number % 2 == 0) return 0;
    const int patience = lessTiring(level.number, 42);
    std::array<int, shuffles> needed;
    for (int i = 0; i < shuffles; ++i) {
        Level other = level;
        other.board = shuffled(level.board, Dice(static_cast<std::uint64_t>(level.number * shuffles + i)));
        needed[static_cast<std::size_t>(i)] = tryOut(other, 1, helpAt(level.number)).middle();
    }
    std::sort(needed.begin(), needed.end());
    return std::max(0, needed[shuffles / 2] - patience);
}

std::vector<int> numbers(bool (*which)(int) = nullptr) {
    std::vector<int> all;
    for (int number = LastDrawn + 1; number <= LevelXmlSyntax::LastLevel; ++number)
        if (!which || which(number)) all.push_back(number);
    return all;
}

// Rows without a name are told apart by their place among themselves.
template <class Rows>
std::vector<std::string> names(const Rows& rows) {
    std::vector<std::string> all;
    for (const auto& row : rows) {
        const std::string name = row.name;
        const auto same =
            std::count_if(all.begin(), all.end(), [&](const auto& other) { return other.starts_with(name + "#"); });
        all.push_back(name + "#" + std::to_string(same));
    }
    return all;
}

}  // namespace

int demand(int number) {
    static constexpr int steps[] = {90, 0, 20, 35, 45, 70, 10, 30, 45, 60};
    // A slower wave under the short one; every fiftieth level is a summit.
    const int slow = std::abs(number % 60 - 30) / 3;
    return number % 50 == 0 ? 100 : steps[number % 10] + (steps[number % 10] > 10 ? slow : 0);
}

Generator::Generator(std::vector<Figure> figures, std::map<int, int> shots, Timetable timetable)
    : figures_(std::move(figures)),
      shots_(std::move(shots)),
      timetable_(std::move(timetable)),
      figureTurns_(numbers(showsFigure), names(figures_), static_cast<int>(figures_.size()) / 3),
      patternTurns_(numbers(), names(patterns), 5),
      edgeTurns_(numbers(), names(edges), 4),
      caveTurns_(numbers(), names(caves), 2) {}

Level Generator::level(int number) const {
    Dice dice(static_cast<std::uint64_t>(number * (1 - 2 * throwsAgain(number))));
    const Goal goal = goalOf(number, timetable_);
    const bool fight = isFight(goal);
    const bool plain = goal == Goal::CloudPath || fight || hangsNew(number, timetable_) || hungOnAStem(number);
    const Figure* figure = showsFigure(number) && !plain && !figures_.empty()
                               ? &figures_[static_cast<std::size_t>(figureTurns_.at(number))]
                               : nullptr;
    const auto otherPattern = [&](int skip) {
        const int count = LevelXmlSyntax::LastLevel - LastDrawn;
        return patternTurns_.at(LastDrawn + 1 + (number + skip) % count);
    };
    const int shape = hungOnAStem(number) ? number + shapedAsLater : number;
    // The next level has another edge, and mostly shows a picture in its place.
    const int next = number < LevelXmlSyntax::LastLevel ? number + 1 : LastDrawn + 1;
    Plan plan = makePlan(number, goal,
                         {.figure = figure,
                          .pattern = patternTurns_.at(number),
                          .secondPattern = otherPattern(100),
                          .edge = edgeTurns_.at(shape),
                          .otherEdge = edgeTurns_.at(next),
                          .cave = caveTurns_.at(shape)},
                         dice);
    // The built-in player does not see how much of a way one shot can open.
    const int wanted = lessTiring(number, length(number) * (isWinding(number, goal) ? 2 : 1));

    Level level;
    level.number = number;
    level.goal = plan.goal == Goal::CollectEggs ? Goal::ClearBubbles : plan.goal;  // the eggs come with the cast
    level.difficulty = plan.demand / 40;
    if (fight) makeFight(level, plan, dice);

    // Grows or shrinks the board until it takes about as many shots as it should.
    int closest = 1000;
    for (int attempt = 0; attempt < 11 && closest * 6 > wanted && !fight; ++attempt) {
        Level candidate = level;
        candidate.board = Builder(plan).build(dice);
        if (candidate.board.coloursUsed().size() >= 3) {
            const int needed = tryOut(candidate, 5, helpAt(number)).middle(), tooMany = tooManyAfterWins(candidate);
            const int distance = std::abs(needed - wanted) + 2 * tooMany;
            if (distance < closest) {
                closest = distance;
                level.board = candidate.board;
                level.name = plan.figure ? plan.figure->name : patterns[static_cast<std::size_t>(plan.pattern)].name;
            }
            resize(plan, tooMany ? -tooMany : wanted - needed);
        }
        // Some patterns stay too easy however large they grow.
        if (attempt % 4 == 3) plan.pattern = otherPattern(200 + attempt);
        dice.next();
    }

    if (!fight)
        level.shots = std::max(14, tryOut(level, 7, helpAt(number)).middle() * (170 - plan.demand / 2) / 100 + 4);
    level.stars = (level.board.bubbles() * 10 + level.shots * 20) / 10 * 30;
    if (const auto corrected = shots_.find(number); corrected != shots_.end()) level.shots = corrected->second;

    // The board is the same whoever plays on it.
    level.goal = plan.goal;
    for (const Performer* who : castOf(number, level.goal, plan.demand, timetable_)) {
        if (who->part == Part::Helps && goesWithoutHelp(number, goal)) continue;
        if (who->part == Part::Hinders && timesTiring(number) > 1) continue;
        enter(*who, number, level.board);
    }
    bringCompany(number, level.board);
    return level;
}

}  // namespace levels
