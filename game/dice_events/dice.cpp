/*
 * Keeps the dice as one stored count that is shared by all callers, since both methods are static.
 */
#include "game/dice_events/dice.h"

#include "engine/settings.h"
#include "game/shell/stored_count.h"

static const engine::settings::Keys stored{{"dice_count", 3}};

static const StoredCount dreamDash{"dice_count", "add_dice_num"};

int GameDreamPath::getHometownCount() { return dreamDash.get(); }
void GameDreamPath::reef_nationalPlus(int n) { dreamDash.change(n); }
