/*
 * Looks after the state that belongs to the current OpenGL context, makes textures and their
 * smaller copies, and runs paint functions on the window or on a picture apart. contextOpened must
 * come before draw, which uses the shared batcher without asking whether there is one. drawApart
 * brings its own batcher and framebuffer and puts the previous framebuffer back. screenPixels
 * works out the area that the game's picture takes up in the window.
 */
#include "engine/graphics.h"

#include "engine/batcher.h"
#include "engine/log.h"
#include "engine/stage.h"

#include <SDL.h>

#include <algorithm>
#include <cmath>
#include <cstdlib>

namespace engine::graphics {
namespace {

// Only ever goes up, so things made for an earlier context can be told by their number.
int opened = 0;
bool open = false;
bool keepsShape = false;
Batcher* batcher = nullptr;

}  // namespace

int context() { return open ? opened : 0; }

void contextOpened() {
    // Drops the batcher of a context that was lost without being closed; it does nothing if there
    // is none.
    contextClosed();
    ++opened;
    open = true;
    batcher = new Batcher;
}

void contextClosed() {
    open = false;
    delete batcher;
    batcher = nullptr;
}

void check(const char* where) {
    GLenum error = glGetError();
    if (error == GL_NO_ERROR) return;
    log::complain("OpenGL error " + std::to_string(error) + " in " + where);
#ifndef NDEBUG
    std::abort();
#endif
}

// OpenGL ES 2 allows mipmaps for other sizes only with this extension. n & (n - 1) clears the
// lowest set bit, so nothing is left of a power of two.
static bool canHaveMipmaps(int width, int height) {
    auto powerOfTwo = [](int n) { return (n & (n - 1)) == 0; };
    return (powerOfTwo(width) && powerOfTwo(height)) || SDL_GL_ExtensionSupported("GL_OES_texture_npot");
}

// Half as large in both directions: each pixel is the middle of four.
static std::vector<std::uint32_t> halved(const std::uint32_t* from, int width, int toWidth, int toHeight) {
    // Two channels are added at once, each with 8 free bits above it: four times 255 plus 2 is
    // 1022 and cannot spill into the next. The 2 rounds to nearest, so 0, 0, 0, 2 gives 1 and not
    // 0.
    constexpr std::uint32_t pairs = 0x00ff00ff, half = 0x00020002;
    std::vector<std::uint32_t> out(static_cast<std::size_t>(toWidth) * toHeight);
    std::uint32_t* to = out.data();
    for (int y = 0; y < toHeight; ++y) {
        // Steps by the full source width, so with an odd width or height the last column or row is
        // left out: 5 pixels become 2.
        const std::uint32_t* a = from + static_cast<std::ptrdiff_t>(2 * y) * width;
        const std::uint32_t* b = a + width;
        for (int x = 0; x < toWidth; ++x, a += 2, b += 2) {
            std::uint32_t even = (a[0] & pairs) + (a[1] & pairs) + (b[0] & pairs) + (b[1] & pairs) + half;
            std::uint32_t odd =
                (a[0] >> 8 & pairs) + (a[1] >> 8 & pairs) + (b[0] >> 8 & pairs) + (b[1] >> 8 & pairs) + half;
            *to++ = (even >> 2 & pairs) | (odd >> 2 & pairs) << 8;
        }
    }
    return out;
}

// Made here, not by the card: a software one needs a tenth of a second to get ready for it.
std::vector<std::vector<std::uint32_t>> smallerCopies(int width, int height, const std::uint32_t* pixels) {
    std::vector<std::vector<std::uint32_t>> copies;
    // Goes on until both sides are 1, since a texture with an incomplete set of levels cannot be
    // sampled with a mipmap filter. 8 by 2 gives 4 by 1, 2 by 1 and 1 by 1.
    while (width > 1 || height > 1) {
        const int toWidth = std::max(1, width / 2), toHeight = std::max(1, height / 2);
        if (width > 1 && height > 1)
            copies.push_back(halved(pixels, width, toWidth, toHeight));
        else  // a line of pixels: its start is near enough
            copies.emplace_back(pixels, pixels + static_cast<std::ptrdiff_t>(toWidth) * toHeight);
        pixels = copies.back().data();
        width = toWidth;
        height = toHeight;
    }
    return copies;
}

unsigned makeTexture(int width, int height, const void* pixels,
                     const std::vector<std::vector<std::uint32_t>>& smaller) {
    const bool useSmaller = !smaller.empty() && canHaveMipmaps(width, height);
    unsigned texture = 0;
    glGenTextures(1, &texture);
    glBindTexture(GL_TEXTURE_2D, texture);
    // The mipmap filter is chosen only when the levels are uploaded below; without them the
    // texture would be drawn black.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, useSmaller ? GL_LINEAR_MIPMAP_NEAREST : GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    // OpenGL ES 2 also demands clamping for sizes that are not powers of two.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    auto upload = [](int level, int w, int h, const void* from) {
        glTexImage2D(GL_TEXTURE_2D, level, GL_RGBA, w, h, 0, GL_RGBA, GL_UNSIGNED_BYTE, from);
    };
    upload(0, width, height, pixels);
    // Shifting gives the same sizes as the repeated halving in smallerCopies, 5, 2, 1, so each
    // copy has as many pixels as its level reads.
    for (int level = 1; useSmaller && level <= static_cast<int>(smaller.size()); ++level)
        upload(level, std::max(1, width >> level), std::max(1, height >> level),
               smaller[static_cast<std::size_t>(level) - 1].data());
    return texture;
}

void keepShape(bool keeps) { keepsShape = keeps; }

Pixels windowPixels() {
    Pixels window;
    if (context()) SDL_GL_GetDrawableSize(SDL_GL_GetCurrentWindow(), &window.width, &window.height);
    return window;
}

Pixels screenPixels() {
    const Pixels window = windowPixels();
    if (!keepsShape) return window;
    // The smaller scale fits both directions, and the rest is split evenly: a design of 1000 by
    // 500 in a window of 1000 by 800 gets scale 1 and starts at y 150.
    const Size design = stage::designSize();
    const float scale =
        std::min(static_cast<float>(window.width) / design.width, static_cast<float>(window.height) / design.height);
    const int width = static_cast<int>(std::lround(design.width * scale));
    const int height = static_cast<int>(std::lround(design.height * scale));
    return {(window.width - width) / 2, (window.height - height) / 2, width, height};
}

int draw(const Pixels& place, Color background, const std::function<void(Painter&)>& paint) {
    batcher->begin(stage::designSize(), place);
    paint(*batcher);
    int calls = batcher->end(background);
    check("drawing a frame");
    return calls;
}

std::vector<std::uint32_t> drawApart(int width, int height, Color background,
                                     const std::function<void(Painter&)>& paint) {
    if (!context()) return {};
    // Remembered because this may be called in the middle of a frame, whose drawing must go on
    // where it was.
    int before = 0;
    glGetIntegerv(GL_FRAMEBUFFER_BINDING, &before);
    unsigned target = makeTexture(width, height, nullptr), frame = 0;
    glGenFramebuffers(1, &frame);
    glBindFramebuffer(GL_FRAMEBUFFER, frame);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, target, 0);

    // A batcher of its own: the picture may be taken while a frame is being drawn.
    Batcher own;
    own.begin(stage::designSize(), {0, 0, width, height});
    paint(own);
    own.end(background);

    std::vector<std::uint32_t> upsideDown(static_cast<std::size_t>(width) * height), pixels;
    glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, upsideDown.data());
    pixels.reserve(upsideDown.size());
    // OpenGL returns the lowest row first, so the rows are copied in reverse to begin at the top.
    for (int row = height - 1; row >= 0; --row) {
        auto begin = upsideDown.begin() + static_cast<std::ptrdiff_t>(row) * width;
        pixels.insert(pixels.end(), begin, begin + width);
    }
    // Comes before the deletion: deleting the bound framebuffer would bind the default one
    // instead.
    glBindFramebuffer(GL_FRAMEBUFFER, static_cast<unsigned>(before));
    glDeleteFramebuffers(1, &frame);
    glDeleteTextures(1, &target);
    check("drawing into a picture");
    return pixels;
}

}  // namespace engine::graphics
