#include "game/shell/reached_level.h"

#include "engine/settings.h"

#include <algorithm>

static const engine::settings::Keys stored{{"levelId", 1}};

int reachedLevel() { return std::clamp(engine::settings::getInt("levelId"), 1, kHighestLevel); }
