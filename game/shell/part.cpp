/*
 * Logs the layout, the node searched from if it has a name, and the path that found nothing
 * fitting.
 */
#include "game/shell/part.h"

#include "engine/layout.h"
#include "engine/log.h"

void complainOfPart(const engine::Node& of, std::string_view path) {
    engine::log::complain("layout " + std::string(engine::layoutAround(of)) + ": " +
                          (of.name().empty() ? "" : of.name() + " has ") + "no fitting \"" + std::string(path) + '"');
}
