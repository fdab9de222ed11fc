#include "game/maze_bingo/maze_bingo.h"

#include "engine/settings.h"

static const engine::settings::Keys stored{{"panda_maze_config", ""}, {"panda_bingo_config", ""}};

TicketEvent LayerHotelMaze::event("panda_maze_config", 98);
TicketEvent LayerPrimaryBingo::event("panda_bingo_config", 182);
