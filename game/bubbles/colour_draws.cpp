/*
 * Draws colours through getDefinition, from the level's own list when it has one and otherwise
 * from 1 to the given range.
 */
#include "game/bubbles/colour_draws.h"

#include "game/levels/current_level.h"
#include "game/shell/random_pool.h"

// The list must not be empty, for its size is the divisor.
int pickColour(const std::vector<int>& list) { return list[static_cast<std::size_t>(getDefinition()) % list.size()]; }

int drawColour(int range) {
    const auto& colours = LevelXmlSyntax::randomColors;
    return colours.empty() ? getDefinition() % range + 1 : pickColour(colours);
}

int drawOtherColour(int than, int range) {
    for (int tries = 0; tries < 100; ++tries)
        if (int drawn = drawColour(range); drawn != than) return drawn;
    for (int colour : LevelXmlSyntax::randomColors)
        if (colour != than) return colour;
    return than;
}
