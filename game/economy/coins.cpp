#include "game/economy/coins.h"

#include "engine/notify.h"
#include "game/shell/values.h"

#include <algorithm>

int ItemCoinsWrite_only::count() { return DeliciousDefaultInt("goldCount", 5000); }

void ItemCoinsWrite_only::changeModeling(int n) {
    setDefaultCent("goldCount", std::max(0, saturatedSum(count(), n)));
    engine::notify::post("gold_count_change");
}
