// What a particle file says. docs/drawing.md tells how one is written.
#pragma once

#include "engine/geometry.h"

#include <memory>
#include <string_view>
#include <vector>

namespace engine {

struct Picture;

struct Range {  // "200~40": anything from 160 to 240
    float middle = 0, spread = 0;
};

struct ParticleFile {
    std::vector<const Picture*> pictures;  // each particle takes one
    bool glow = false;                     // its light is added to what lies below
    bool stays = true;                     // what flies stays behind when the node moves on

    Range seconds{-1, 0}, rate, burst, most{400, 0};  // emission; below 0 seconds it never ends
    Range x, y;                                       // where a particle starts
    Range life{1, 0}, angle{0, 180}, speed, wind, gravity, radial, sideways, drag, spin;
    Range startSize{24, 0}, endSize{24, 0}, startOpacity{255, 0}, endOpacity{0, 0}, turned;
    std::vector<Color> startColors{Color{}};  // each particle takes one
    std::vector<Color> endColors;             // none: it keeps its own
};

// Read once and kept. Null (and a complaint) when it cannot be read.
std::shared_ptr<const ParticleFile> loadParticleFile(std::string_view name);

}  // namespace engine
