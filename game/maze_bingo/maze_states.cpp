/*
 * Prepares moments of the maze on demand: each function returns a closure that captures its
 * numbers and touches nothing until it is called. mazeRuns resets the event and is the base of the
 * other three, which go through run to place the panda and hand out finds.
 */
#include "game/maze_bingo/maze_states.h"

#include "game/maze_bingo/maze_rules.h"

namespace {

using enum GameItem;
using Maze = LayerHotelMaze;

constexpr int kThirdMaze = 2, kLessonsDone = 10;

void run(int level, int finds, int tickets, MazeCell panda) {
    constexpr MazeCell gate{4, 9};
    // Six finds are listed, so finds must lie between 0 and 6.
    constexpr Item found[] = {{Coins, 12700}, {PandaMazeCounter23, 3}, {BlueBall, 1},
                              {Lightning, 1}, {ExtraBubble, 1},        {Glowworm, 1}};
    // Holds a reset, so it has to run before the panda is placed.
    mazeRuns(0, tickets)();
    Maze::stand(kThirdMaze, level, panda, gate);
    for (int i = 0; i < finds; ++i) Maze::find(found[i]);
}

}  // namespace

std::function<void()> mazeRuns(int pumpkins, int tickets) {
    return [=] {
        Maze::kEvent.beganAnHourAgo();
        Maze::reset();
        Maze::ServerGuideIndex(kLessonsDone);
        Maze::event.letHave(tickets);
        Maze::changePandaDifferenceBeeperCount(pumpkins);
    };
}

std::function<void()> mazeUnderWay(int level, int finds, int tickets) {
    return [=] {
        run(level, finds, tickets, {0, 0});
        const MazeBoard board = Maze::deal();
        for (MazeCell to : {MazeCell{0, 1}, {0, 2}, {1, 2}, {2, 2}, {2, 3}, {3, 2}}) Maze::step(board, to);
    };
}

std::function<void()> mazeAtGate(int level, int finds) {
    return [=] { run(level, finds, 64, {4, 9}); };
}

std::function<void()> mazeAsleep(int level, int finds, int tickets) {
    return [=] {
        run(level, finds, tickets, {0, 2});
        Maze::changeGrantBackupLifeCount(-Maze::moves());
    };
}
