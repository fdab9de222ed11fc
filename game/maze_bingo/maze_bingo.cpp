/*
 * Defines the static ticket event that LayerPrimaryBingo declares, and its stored settings key.
 */
#include "game/maze_bingo/maze_bingo.h"

#include "engine/settings.h"

static const engine::settings::Keys stored{{"panda_bingo_config", ""}};

TicketEvent LayerPrimaryBingo::event("panda_bingo_config", 182);
