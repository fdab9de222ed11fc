// What a bubble, or something on it, is drawn with: a picture, a layout or an animated creature.
#pragma once

#include "engine/node.h"

#include <memory>

struct Look {
    const char* file = nullptr;       // by its ending
    const char* animation = nullptr;  // what a skeleton plays, round and round
    int first = 0, last = 0;          // the frames of a layout that go round; 0, 0: it stands still
};

// Null, and a complaint, when the file cannot be loaded.
std::unique_ptr<engine::Node> makeLook(const Look& look);

// Each creature at its own pace, so that no two move alike.
void ownPace(engine::Node& skeleton);
