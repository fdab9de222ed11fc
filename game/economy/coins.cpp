#include "game/economy/coins.h"

#include "engine/notify.h"
#include "engine/settings.h"
#include "game/shell/values.h"

#include <algorithm>

static const engine::settings::Keys stored{{"goldCount", 5000}};

int ItemCoinsWrite_only::count() { return DeliciousDefaultInt("goldCount"); }

void ItemCoinsWrite_only::changeModeling(int n) {
    setDefaultCent("goldCount", std::max(0, saturatedSum(count(), n)));
    engine::notify::post("gold_count_change");
}
