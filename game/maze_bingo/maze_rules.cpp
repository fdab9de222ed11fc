/*
 * Runs a panda's way through a clouded maze, with the run kept as numbers in the slots of one
 * event, so that a garden can be built again after the screen was closed. deal() makes the board,
 * and step() takes one jump on it: pay, move, find, lift clouds. A run pauses at a gate, where
 * collect() or goOn() answers, or asleep, where revive() or giveUp() does. Finds stay in a list of
 * their own during the run, and only collect() passes them to oweGoods().
 */
#include "game/maze_bingo/maze_rules.h"

#include "engine/chance.h"
#include "engine/settings.h"
#include "game/economy/purchases.h"

#include <algorithm>

using namespace engine;

namespace {

const settings::Keys stored{{"panda_maze_config", ""}};

using enum GameItem;
using Maze = LayerHotelMaze;

// The lessons' step is stored at 21; 20 is free, and 27 belongs to the fair.
enum Slot {
    Started = 1,
    Number,  // of the maze, from 1
    Panda,   // column, row
    Facing = 5,
    Gate,  // column, row
    // Kinds and Counts take kFinds slots each, so 8 to 13 and 14 to 19. Stored runs rely on these
    // numbers.
    Kinds = 8,
    Counts = 14,
    Guide = 21,
    Moves,
    Pumpkins,
    Level,
    Stash,
    Planks,
    FirstCell = 28
};

// Stored by number, so the order has to stay. An Armed cell has lost its clouds but still has its
// find or the gate.
enum CellState { Hidden, Cleared, Armed, Spent };

// Added to a walking direction of 0 to 3: right is 1, so 9 stands and 5 sleeps.
constexpr int kStands = static_cast<int>(NPCMoveType::LeftIdle), kSleeps = static_cast<int>(NPCMoveType::LeftDie);
constexpr int kDown = static_cast<int>(NPCMoveType::DownIdle);

int drawn(int below) { return chance::rand() % below; }

MazeCell cellAt(int slot) { return {Maze::event.get(slot), Maze::event.get(slot + 1)}; }
void storeCell(int slot, MazeCell cell) { Maze::event.set(slot, std::vector{cell.column, cell.row}); }
int stateOf(MazeCell cell) { return Maze::event.get(FirstCell + MazeBoard::index(cell)); }

// Takes the middle and its four straight neighbours, no diagonals. Whatever is not Hidden is
// skipped, or a Spent cell would be armed again and give its find twice.
std::vector<MazeCell> clearAround(const MazeBoard& board, MazeCell middle) {
    std::vector<MazeCell> cleared;
    const auto [column, row] = middle;
    for (MazeCell cell : {middle, {column + 1, row}, {column - 1, row}, {column, row + 1}, {column, row - 1}}) {
        if (!MazeBoard::holds(cell) || stateOf(cell) != Hidden) continue;
        const MazeKind kind = board.at(cell);
        Maze::event.set(FirstCell + MazeBoard::index(cell), isFind(kind) || kind == MazeKind::Gate ? Armed : Cleared);
        cleared.push_back(cell);
    }
    return cleared;
}

int directionOf(MazeCell from, MazeCell to) {
    using enum NPCMoveType;
    // step() allows a cleared cell at any distance, so column and row may both differ; the column
    // then decides.
    if (to.column != from.column) return static_cast<int>(to.column > from.column ? RightWalk : LeftWalk);
    return static_cast<int>(to.row > from.row ? DownWalk : UpWalk);
}

Item inGift() {
    const int coins = drawn(5) * 100 + 100;
    return drawn(100) > 95 ? Item{BlueBall, 1} : Item{Coins, coins};
}

// Each line draws anew and shares out only what the lines above left. Of 100 cards 40 bring coins,
// 60 x 0.8 = 48 moves and 12 x 0.85 = 10.2 a BlueBall; fewer than 2 get any further.
Item onCard() {
    if (drawn(100) < 40) return {Coins, drawn(10) * 100 + 100};
    if (drawn(100) < 80) return {PandaMazeMoves, drawn(5) + 1};
    if (drawn(100) < 85) return {BlueBall, 1};
    if (drawn(100) < 90) return {Glowworm, 1};
    return {drawn(100) < 95 ? Lightning : ExtraBubble, 1};
}

Item findOf(MazeKind kind) {
    switch (kind) {
        case MazeKind::Gift:
            return inGift();
        case MazeKind::Moves:
            return {PandaMazeMoves, drawn(5) + 1};
        case MazeKind::Card:
            return onCard();
        case MazeKind::Pumpkin:
            return {PandaMazeCounter23, 1};
        default:
            return {};
    }
}

// Another maze, all of it under clouds again, with all moves.
void nextMaze() {
    // Mazes count from 1, and after kMazes comes 1 again.
    Maze::event.set(Number, Maze::event.get(Number) % kMazes + 1);
    Maze::event.set(Facing, kDown);
    Maze::event.set(Moves, Maze::kMovesInLevel);
    Maze::event.fill(FirstCell, MazeBoard::kCells, Hidden);
}

void forgetFinds() {
    Maze::event.fill(Kinds, Maze::kFinds, -1);
    Maze::event.fill(Counts, Maze::kFinds, 0);
}

// Pumpkins, stash, planks and lessons outlast the run. The finds do not, so they must be read
// before this.
void endRun() {
    nextMaze();
    forgetFinds();
    Maze::event.set(Started, 0);
    Maze::event.set(Level, 0);
    storeCell(Panda, {0, 0});
    storeCell(Gate, {0, 0});
}

}  // namespace

TicketEvent LayerHotelMaze::event("panda_maze_config", 98, {.period = &kEvent, .atStart = 30, .lessons = Guide});

void LayerHotelMaze::reset() {
    event.begin();
    event.set(Number, 1);
    event.set(Facing, kDown);
    event.set(Moves, kMovesInLevel);
    forgetFinds();
}

// At a gate nobody can take his finds from him, nor can the time. Pumpkins are of use only here.
void LayerHotelMaze::bringHome() {
    std::optional<MazeHome> home = collect();
    if (!home) return;
    std::erase_if(home->finds.goods, [](const Item& found) { return found.item == PandaMazeCounter23; });
    comeHome(home->finds);
}

void LayerHotelMaze::changeGrantBackupLifeCount(int n) { event.add(Moves, n); }
void LayerHotelMaze::changePandaDifferenceBeeperCount(int n) { event.add(Pumpkins, n); }
void LayerHotelMaze::changeDefaultPrimitiveCandyCount(int n) { event.add(Planks, n); }
// With 10 in the stash, 5 more make 12 and the rest is dropped.
void LayerHotelMaze::changeNationalStashCount(int n) { event.set(Stash, n < 0 ? 0 : std::min(stash() + n, kStash)); }
int LayerHotelMaze::pumpkins() { return event.get(Pumpkins); }
int LayerHotelMaze::stash() { return event.get(Stash); }
int LayerHotelMaze::planks() { return event.get(Planks); }

// --- a run ---

bool LayerHotelMaze::started() { return event.get(Started) != 0; }
// Clamped because it indexes the costs in reviveCost() and is the shift in coinsFor().
int LayerHotelMaze::level() { return std::clamp(event.get(Level), 0, kLevels - 1); }
int LayerHotelMaze::moves() { return event.get(Moves); }
bool LayerHotelMaze::atGate() { return started() && cellAt(Panda) == cellAt(Gate); }
// A last move that ends on the gate leaves the panda awake, so the player is still asked there.
bool LayerHotelMaze::asleep() { return started() && !atGate() && moves() == 0; }

NPCMoveType LayerHotelMaze::facing() {
    const int last = event.get(Facing);
    return static_cast<NPCMoveType>(std::clamp(last < kStands ? last + kStands - kSleeps : last, kStands, kDown));
}

std::vector<Item> LayerHotelMaze::finds() {
    std::vector<Item> all;
    for (int i = 0; i < kFinds && event.get(Kinds + i) >= 0; ++i)
        all.push_back({static_cast<GameItem>(event.get(Kinds + i)), event.get(Counts + i)});
    return all;
}

int LayerHotelMaze::coinsFor(int level) { return 2000 << level; }

// Adds to the slot of the same kind, or takes the first free one, so the list has no gaps and
// finds() can stop at the first -1. Six slots are just enough for the kinds that step() puts here:
// coins, pumpkins, BlueBall, Glowworm, Lightning and ExtraBubble. A further kind needs a larger
// kFinds.
void LayerHotelMaze::find(Item item) {
    for (int i = 0; i < kFinds; ++i) {
        const int kind = event.get(Kinds + i);
        if (kind >= 0 && kind != static_cast<int>(item.item)) continue;
        event.set(Kinds + i, static_cast<int>(item.item));
        event.add(Counts + i, item.count);
        return;
    }
}

MazeBoard LayerHotelMaze::deal() {
    constexpr MazeCell lessonStart{6, 1}, anywhere;
    const int maze = std::clamp(event.get(Number), 1, kMazes) - 1;
    if (!started()) {
        // The deal before this one has lifted clouds around another start, so they all come back
        // first. Neither panda nor gate is stored until the first jump.
        event.fill(FirstCell, MazeBoard::kCells, Hidden);
        const bool learns = maze == 0 && guideFollow() <= 3;
        MazeBoard board = dealMaze(maze, learns ? lessonStart : anywhere, anywhere);
        clearAround(board, board.panda);
        return board;
    }
    // On a new level the stored cells are the default ones, and the board chooses. Storing its
    // choice makes later deals give the same places.
    MazeBoard board = dealMaze(maze, cellAt(Panda), cellAt(Gate));
    storeCell(Panda, board.panda);
    storeCell(Gate, board.gate);
    clearAround(board, board.panda);
    return board;
}

MazeCell LayerHotelMaze::panda(const MazeBoard& board) { return started() ? cellAt(Panda) : board.panda; }
bool LayerHotelMaze::cleared(MazeCell cell) { return stateOf(cell) != Hidden; }
bool LayerHotelMaze::lies(const MazeBoard& board, MazeCell cell) {
    return isFind(board.at(cell)) && stateOf(cell) != Spent;
}

std::optional<MazeStep> LayerHotelMaze::step(const MazeBoard& board, MazeCell to) {
    MazeStep step{.from = panda(board), .to = to};
    if (!board.walkable(to) || to == step.from || !cleared(to) || moves() == 0 || atGate()) return {};
    if (!started()) {
        // The price is taken without asking whether there are enough tickets; the caller checks
        // hasEnoughEnum() first.
        step.tickets = BusinessLevelNeededTicket();
        event.changeMany_to_one(-step.tickets);
        event.set(Started, 1);
    }
    // The move is spent before found moves are added, and asleep() is asked after both: the last
    // move that finds 3 leaves 3, and the panda stays awake.
    event.add(Moves, -1);
    storeCell(Panda, to);
    storeCell(Gate, board.gate);
    step.gate = to == board.gate;
    if (step.gate && level() == kLevels - 1) step.found = {Coins, coinsFor(level())};
    if (lies(board, to)) {
        step.on = board.at(to);
        step.found = findOf(step.on);
        event.set(FirstCell + MazeBoard::index(to), Spent);
    }
    if (step.found.item == PandaMazeMoves)
        event.add(Moves, step.found.count);
    else if (step.found.count > 0)
        find(step.found);
    step.cleared = clearAround(board, to);
    step.asleep = asleep();
    event.set(Facing, directionOf(step.from, to) + (step.asleep ? kSleeps : kStands));
    return step;
}

std::optional<MazeHome> LayerHotelMaze::collect() {
    if (!atGate()) return {};
    MazeHome home{oweGoods(finds())};
    // With 10 in the stash and 5 found, 2 are stashed. All 5 remain among the goods as well.
    for (const Item& found : home.finds.goods)
        if (found.item == PandaMazeCounter23) home.stashed = std::min(found.count, kStash - stash());
    changeNationalStashCount(home.stashed);
    endRun();
    return home;
}

std::optional<MazeBoard> LayerHotelMaze::goOn() {
    if (!atGate() || level() == kLevels - 1) return {};
    find({Coins, coinsFor(level())});
    event.set(Level, level() + 1);
    // The run stays started, so the next level costs no tickets. Default cells and fresh clouds
    // must be in place before deal(), which in a started run only reads them.
    storeCell(Panda, {});
    storeCell(Gate, {});
    nextMaze();
    return deal();
}

int LayerHotelMaze::reviveCost() {
    constexpr int costs[kLevels] = {5, 15, 30};
    return costs[level()];
}

bool LayerHotelMaze::revive() {
    constexpr int brings = 5;
    if (!asleep() || !event.pay(reviveCost())) return false;
    event.set(Facing, static_cast<int>(facing()));
    event.add(Moves, brings);
    return true;
}

void LayerHotelMaze::giveUp() {
    if (asleep()) endRun();
}

OwedGoods LayerHotelMaze::openPumpkin() {
    if (pumpkins() == 0) return {};
    event.add(Pumpkins, -1);
    // Each chance is 14 in 100 (86 to 99). The first prize stays planks, 20 to 60 in tens; coins
    // can replace the second and a booster the third.
    const bool coins = drawn(100) > 85, booster = drawn(100) > 85;
    const auto planks = [] { return Item{PandaMazeCounter26, drawn(5) * 10 + 20}; };
    std::vector<Item> prizes{planks(), planks(), planks()};
    if (coins) prizes[1] = {Coins, 500};
    if (booster) prizes[2] = {static_cast<GameItem>(1 + drawn(6)), 1};
    return oweGoods(std::move(prizes));
}

int LayerHotelMaze::guideFollow() { return event.get(Guide); }
void LayerHotelMaze::ServerGuideIndex(int step) { event.set(Guide, step); }

void LayerHotelMaze::stand(int maze, int level, MazeCell panda, MazeCell gate) {
    // Comes first, since it overwrites the maze number, level and cells that are set below.
    endRun();
    event.set(Started, 1);
    event.set(Number, maze + 1);
    event.set(Level, level);
    storeCell(Panda, panda);
    storeCell(Gate, gate);
    deal();
}
