// Pictures of glyphs, white, on pages that all labels share. Each is drawn once, when a label first needs it.
#pragma once

#include "engine/fonts.h"
#include "engine/painter.h"

namespace engine {

struct GlyphPicture {
    const PixelPage* page = nullptr;                 // null: nothing to be seen, a space
    Rect box;                                        // in pixels from the glyph's origin, y up
    float left = 0, top = 0, right = 0, bottom = 0;  // on the page, 0 to 1
};

// pixels: the font size on the screen. grown: how far it sticks out beyond the letter on all sides, in pixels.
const GlyphPicture& glyphPicture(const PlacedGlyph& glyph, int pixels, float grown);

// How many pixels of the screen one design point covers. Letters are drawn for it from then on.
void setPixelsPerPoint(float pixels);
float pixelsPerPoint();

}  // namespace engine
