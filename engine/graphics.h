// What the parts that talk to OpenGL share. The rest of the engine and the game need only painter.h and screen.h.
#pragma once

#include "engine/geometry.h"
#include "engine/painter.h"

#include <GLES2/gl2.h>

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

namespace engine::graphics {

// Counts the graphics contexts of this run; 0 while there is none. Whoever made something for another context makes it
// again, so losing one needs no list of what lived there.
int context();
void contextOpened();
void contextClosed();

// OpenGL errors are faults of ours: fatal in debug builds, a complaint in others.
void check(const char* where);

// The copies of a picture that the card draws from when it is shown smaller: each half as large as the one before, down
// to a single pixel. Needs no context, so a thread in the background can make them.
std::vector<std::vector<std::uint32_t>> smallerCopies(int width, int height, const std::uint32_t* pixels);
unsigned makeTexture(int width, int height, const void* pixels,
                     const std::vector<std::vector<std::uint32_t>>& smaller = {});

// Runs `paint` on a picture of its own and returns its pixels, premultiplied, from the top left. Empty without a
// context.
std::vector<std::uint32_t> drawApart(int width, int height, Color background,
                                     const std::function<void(Painter&)>& paint);

// A part of what is drawn on, from its lower left.
struct Pixels {
    int x = 0, y = 0, width = 0, height = 0;
};
Pixels windowPixels();       // 0 without one
Pixels screenPixels();       // where the game's picture lies in it
void keepShape(bool keeps);  // whether it is in the middle of a window of another shape, or fills it

// Runs `paint` on `place` of what is bound now; all around it has the background's colour. Returns the number of draw
// calls.
int draw(const Pixels& place, Color background, const std::function<void(Painter&)>& paint);

}  // namespace engine::graphics
