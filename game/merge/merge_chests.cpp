/*
 * Keeps a stored count for each kind of chest under its own numbered key, and posts a notice when
 * one is changed.
 */
#include "game/merge/merge_chests.h"

#include "engine/notify.h"
#include "engine/settings.h"
#include "game/shell/stored_count.h"

namespace {

const engine::settings::Keys stored{{"merge_chest_count0", 2}, {"merge_chest_count#", 0}};

StoredCount chests(int kind) {
    return {"merge_chest_count" + std::to_string(kind), "daily_merge_reward_chest_times_change"};
}

}  // namespace

int ItemBlueIntegrity::count(int kind) { return chests(kind).get(); }

void ItemBlueIntegrity::changeModeling(int n, int kind) {
    chests(kind).change(n);
    // Posted after the change, so that listeners read the new count.
    engine::notify::post("merge_chest_changed");
}
