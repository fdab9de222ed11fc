/*
 * Opens the maze screen beside a chosen cell, taps that cell and checks panda, clouds, moves and
 * popups against the state in LayerHotelMaze. prepareMaze has to run first: it sets up the run and
 * stores the jump in now, from which tapping and checking take their cells.
 */
#include "game/maze_bingo/maze_popups.h"
#include "game/maze_bingo/maze_screen.h"
#include "tests/event_plays.h"

using namespace engine;

namespace {

using Maze = LayerHotelMaze;

std::string cellNode(MazeCell cell) { return "cells/cell" + std::to_string(MazeBoard::index(cell) + 1); }

// In the third maze: bare ground, a gift, moves, a card, a pumpkin, the gate.
struct Jump {
    MazeCell from, to;
};
constexpr MazeCell kGate{4, 9};
// Each jump starts next to its target, since standing somewhere clears the neighbouring cells and
// clouds cover the rest.
constexpr Jump kJumps[] = {{{0, 0}, {0, 1}}, {{0, 2}, {1, 2}}, {{2, 2}, {2, 3}},
                           {{3, 0}, {3, 1}}, {{4, 0}, {3, 0}}, {{5, 9}, kGate}};
Jump now;

void prepareMaze(int seed) {
    Maze::kEvent.letRun(86400);
    Maze::reset();
    Maze::ServerGuideIndex(10);
    // Six jumps take turns: seed 7 takes the second, onto the gift.
    now = kJumps[static_cast<std::size_t>(seed) % std::size(kJumps)];
    Maze::stand(2, seed % Maze::kLevels, now.from, kGate);
    Maze::find({GameItem::Coins, 100 * seed});
    // A run starts with 10 moves, so a seed ending in 9 leaves a single one for the jump; that is
    // how sleep comes about.
    Maze::changeGrantBackupLifeCount(-(seed % 10));  // some have one move left
}

void mazeTellsTheTruth() {
    EXPECT_EQ(shown("top/moves/Text"), std::to_string(Maze::moves()));
    EXPECT_EQ(shown("top/title/Text"), "Level " + std::to_string(Maze::level() + 1));
    EXPECT_EQ(shown("finds/find1/count"), FieldRoof::countText(Maze::finds()[0]));
    const Node* panda = stage::scene()->find("cells/panda");
    const Node* cell = stage::scene()->find(cellNode(now.to));
    EXPECT_EQ(panda->position().x, cell->position().x);
    EXPECT_EQ(panda->position().y, cell->position().y);
    for (int i = 0; i < MazeBoard::kCells; ++i)
        EXPECT_EQ(stage::scene()->find("cells/cloud" + std::to_string(i + 1))->visible(),
                  !Maze::cleared(MazeBoard::cell(i)));
}

void mazeGoesOn() {
    EXPECT_EQ(isOpen(LayerMixupMazeLevelAdl::kName), Maze::atGate());
    EXPECT_EQ(isOpen(LayerPandaRubHard::kName), Maze::asleep());
    // The popup of the gate or of sleep is open then, and there is no jumping on.
    if (Maze::atGate() || Maze::asleep()) return;
    const int moves = Maze::moves();
    // Going back works because cleared cells stay open for jumps, and it costs one move like the
    // way there.
    tap(cellNode(now.from));
    EXPECT_EQ(Maze::moves(), moves - 1);
}

}  // namespace

TEST_F(EventPlays, GardenMaze) {
    keepTheirWorth({.state = [] { return settings::getString("panda_maze_config"); },
                    .prepare = prepareMaze,
                    .open = [](Node& scene) { show<MazeScreen>(scene, MazeScreen::kName); },
                    .play = [] { tap(cellNode(now.to), 2); },
                    .tellsTheTruth = mazeTellsTheTruth,
                    .goesOn = mazeGoesOn});
}
