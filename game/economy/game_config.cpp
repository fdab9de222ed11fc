/*
 * Hands out one shared record, built when first asked for.
 */
#include "game/economy/game_config.h"

StateRecord& GameDoorPlan::record() {
    static StateRecord record("game_config", static_cast<int>(EGameConfig::Count));
    return record;
}
