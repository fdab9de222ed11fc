#include "game/arcade/arcade_tickets.h"

#include "engine/settings.h"

static const engine::settings::Keys stored{{"egg_smash_config", ""}, {"jolly_santa_config", ""}};

TicketEvent LayerFilmSmash::event("egg_smash_config", 40);
TicketEvent LayerJollyBracket::event("jolly_santa_config", 8);
