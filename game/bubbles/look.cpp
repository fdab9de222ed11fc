/*
 * Builds the node for a Look, choosing the loader by the ending of the file name and treating any
 * unknown ending as a layout.
 */
#include "game/bubbles/look.h"

#include "engine/chance.h"
#include "engine/layout.h"
#include "engine/skeleton.h"
#include "engine/sprite.h"

using namespace engine;

std::unique_ptr<Node> makeLook(const Look& look) {
    const std::string_view file = look.file;
    if (file.ends_with(".png")) {
        auto picture = std::make_unique<Sprite>(file);
        picture->setAnchor({0.5f, 0.5f});
        return picture;
    }
    if (file.ends_with(".skel")) {
        auto creature = Skeleton::create(file);
        if (creature && look.animation) creature->setAnimation(look.animation, true);
        return creature;
    }
    auto layout = loadLayout(file);
    // A last frame of 0 leaves the layout still, whatever first says.
    if (layout && look.last) timelineOn(*layout, file)->play(look.first, look.last, true);
    return layout;
}

// The time scale becomes 0.95, 1 or 1.05; a node that is no skeleton is left alone.
void ownPace(Node& skeleton) {
    if (auto* creature = dynamic_cast<Skeleton*>(&skeleton))
        creature->setTimeScale(0.95f + 0.05f * static_cast<float>(chance::rand() % 3));
}
