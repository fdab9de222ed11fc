#include "game/shell/part.h"

#include "engine/log.h"

void complainOfPart(const engine::Node& of, std::string_view path) {
    engine::log::complain("the layout of " + (of.name().empty() ? "a screen" : of.name()) + " has no fitting \"" +
                          std::string(path) + '"');
}
