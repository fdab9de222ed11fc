/*
 * Declares the setting and builds the ticket event that shares its key.
 */
#include "game/arcade/arcade_tickets.h"

#include "engine/settings.h"

static const engine::settings::Keys stored{{"egg_smash_config", ""}};

TicketEvent LayerFilmSmash::event("egg_smash_config", 40);
