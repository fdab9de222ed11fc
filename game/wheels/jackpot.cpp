/*
 * Keeps the number of free drops under the same key as lucky_drop.cpp, so both work on one stock.
 */
#include "game/wheels/jackpot.h"

#include "engine/settings.h"
#include "game/shell/values.h"

namespace {
constexpr char kDrops[] = "dropFreeCount";
const engine::settings::Keys stored{{kDrops, 0}};
}  // namespace

int GameForwardingScene::freeDrops() { return DeliciousDefaultInt(kDrops); }
void GameForwardingScene::MovingDrop(int n) { setDefaultCent(kDrops, saturatedSum(freeDrops(), n)); }
