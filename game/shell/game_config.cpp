/*
 * Holds the one record behind GameDoorPlan, built at the first call with a slot for each value
 * before Count.
 */
#include "game/shell/game_config.h"

#include "engine/settings.h"

static const engine::settings::Keys stored{{"game_config", ""}};

StateRecord& GameDoorPlan::record() {
    static StateRecord record("game_config", static_cast<int>(EGameConfig::Count));
    return record;
}
