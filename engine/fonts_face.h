// The libraries' handles behind a font file. Only the fonts' own sources need them.
#pragma once

#include "engine/fonts.h"

#include <ft2build.h>
#include FT_FREETYPE_H

#include <hb.h>

#include <string>

namespace engine {

FT_Library freetype();

struct Face::Handles {
    Handles() = default;
    ~Handles();
    Handles(const Handles&) = delete;
    Handles& operator=(const Handles&) = delete;

    std::string content;  // both read from it as long as they live
    hb_font_t* shaper = nullptr;
    FT_Face drawer = nullptr;
    float unitsPerEm = 1000;
};

}  // namespace engine
