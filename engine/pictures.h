// All pictures by name, on shared atlas pages.
#pragma once

#include "engine/painter.h"

#include <cstdint>
#include <memory>
#include <string_view>
#include <vector>

namespace engine {

struct Picture {
    std::shared_ptr<Texture> page;
    Rect area;                       // on the page, in its pixels, from the top left
    Size size;                       // in design points, with the empty margin that was cut off
    Vec2 offset;                     // of the cut-out, from the lower left of the whole
    float pixels = 1;                // page pixels per design point
    float border[4] = {0, 0, 0, 0};  // left, bottom, right, top, in points: what must not stretch

    struct Edges {
        float left, top, right, bottom;
    };
    Edges onPage() const {  // of the area, 0 to 1
        const Size whole = page->size();
        return {area.x / whole.width, area.y / whole.height, (area.x + area.width) / whole.width,
                (area.y + area.height) / whole.height};
    }
};

}  // namespace engine

namespace engine::pictures {

// Null when there is none; says nothing, so that callers can ask.
const Picture* find(std::string_view name);
// The marked placeholder, after a complaint.
const Picture& missing(std::string_view name);
// For those who draw without the graphics card: premultiplied, from the top left, as large as they lie on the page.
struct Pixels {
    int width = 0, height = 0;
    std::vector<std::uint32_t> all;
};
Pixels pixels(std::string_view name);
void reload();  // reads the index anew
// Frees the pages on which nothing was drawn for ten seconds; they are loaded again when needed. Called once a frame.
void letGoUnused();
void keepOnlySeen();  // frees all but those of the last frame: memory is short, or nobody looks
void letGoAll();      // frees them all: the game has ended, and a phone may keep its process
// From now on a page is unpacked in the background as soon as somebody asks for a picture on it, and what stands on it
// is not drawn before; no frame waits. For games that are seen.
void loadAhead();

}  // namespace engine::pictures
