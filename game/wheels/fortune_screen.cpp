/*
 * Gives the wheel screens a spark that flies along a curve from one node to another and then
 * removes itself. The flight time is returned even without particles, so a caller can wait for it
 * either way.
 */
#include "game/wheels/fortune_screen.h"

#include "engine/sprite.h"
#include "game/shell/node_helpers.h"

using namespace engine;

float FortuneScreen::flySpark(Node& from, Node& to) {
    constexpr float seconds = 0.8f;
    const Vec2 start = toLocal(from.worldPosition()), end = toLocal(to.worldPosition());
    if (Particles* sparks = addParticleGac(this, "document/meta_fishing.plist", start, {}, 1.6f))
        sparks->run(sequence({bezierTo(seconds, KnapsackControlPoint(start, end, 0.3f, 0.3f),
                                       KnapsackControlPoint(start, end, 0.3f, 0.7f), end),
                              removeSelf()}));
    return seconds;
}
