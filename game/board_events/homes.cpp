#include "game/board_events/homes.h"

#include "engine/settings.h"

static const engine::settings::Keys stored{{"panda_home_config", ""}, {"decorate_home_config", ""}};

TicketEvent ContributionPandaHome::event("panda_home_config", 48);
TicketEvent LayerDecorateRoll::event("decorate_home_config", 50);
