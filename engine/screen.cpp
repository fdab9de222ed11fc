/*
 * Opens one SDL window with an OpenGL ES 2 context and shows the running scene in it. A frame is
 * painted by draw() and comes into sight with present(). Where the picture lies in the window is
 * asked of the graphics module, both for drawing and for turning window places into design points.
 * Window, context and driver are shared state: close() gives back the first two, while the driver
 * outlasts them until endSdl().
 */
#include "engine/screen.h"

#include "engine/fonts_glyphs.h"
#include "engine/graphics.h"
#include "engine/log.h"
#include "engine/pictures.h"
#include "engine/stage.h"

#include <SDL.h>

#include <string_view>
#include <utility>

namespace engine::screen {
namespace {

SDL_Window* window = nullptr;
SDL_GLContext context = nullptr;
bool hasDriver = false;
int calls = 0;

constexpr Color kBlack{0, 0, 0, 255};

}  // namespace

bool open(const std::string& title, int width, int height) {
    close();
    // SDL counts the starts of a subsystem, so one that runs already is not started again.
    if (!SDL_WasInit(SDL_INIT_VIDEO) && SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) {
        log::complain(std::string("no video: ") + SDL_GetError());
        return false;
    }
    // SDL reads these while it creates the window and the context, so they must be set before
    // both.
    const struct {
        SDL_GLattr what;
        int value;
    } wishes[] = {{SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES},
                  {SDL_GL_CONTEXT_MAJOR_VERSION, 2},
                  {SDL_GL_CONTEXT_MINOR_VERSION, 0},
                  {SDL_GL_RED_SIZE, 8},
                  {SDL_GL_GREEN_SIZE, 8},
                  {SDL_GL_BLUE_SIZE, 8},
                  {SDL_GL_ALPHA_SIZE, 8},
                  {SDL_GL_DEPTH_SIZE, 0},
                  {SDL_GL_STENCIL_SIZE, 0},
                  {SDL_GL_DOUBLEBUFFER, 1}};
    for (auto [what, value] : wishes) SDL_GL_SetAttribute(what, value);
    // Once loaded, the driver stays: it takes long to load, and it would leave behind memory that it never frees.
    if (!hasDriver) hasDriver = SDL_GL_LoadLibrary(nullptr) == 0;
    if (!hasDriver) log::complain(std::string("no OpenGL driver: ") + SDL_GetError());
    window = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height,
                              SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    if (window) context = SDL_GL_CreateContext(window);
    if (!context) {
        log::complain(std::string("no OpenGL ES 2: ") + SDL_GetError());
        close();
        return false;
    }
    SDL_GL_SetSwapInterval(1);
    graphics::contextOpened();
    return true;
}

void close() {
    // Asks for the window, not the context, so that the window of a half-failed open() goes too.
    if (!window) return;
    graphics::contextClosed();
    if (context) SDL_GL_DeleteContext(context);
    SDL_DestroyWindow(window);
    context = nullptr;
    window = nullptr;
}

void endSdl() {
    close();
    if (std::exchange(hasDriver, false)) SDL_GL_UnloadLibrary();
    SDL_Quit();
}

void setIcon(std::string_view picture) {
    auto [width, height, drawn] = pictures::pixels(picture);
    if (!window || drawn.empty()) return;
    // The surface only borrows the pixels, so drawn must outlive it. SDL keeps its own copy of the
    // icon, and the surface can go at once.
    SDL_Surface* icon =
        SDL_CreateRGBSurfaceWithFormatFrom(drawn.data(), width, height, 32, width * 4, SDL_PIXELFORMAT_ABGR8888);
    SDL_SetWindowIcon(window, icon);
    SDL_FreeSurface(icon);
}

void keepShape() { graphics::keepShape(true); }

// Takes off the margin beside the picture and turns y over, as design points count from the
// bottom. With a design 800 wide and a picture 800 wide at x 100 in a window of 1000, x 0.5 gives
// 500 - 100 = 400, and x 0 gives -100.
Vec2 designPoint(float x, float y) {
    const Size design = stage::designSize();
    const graphics::Pixels place = graphics::screenPixels(), whole = graphics::windowPixels();
    if (place.width < 1 || place.height < 1) return {x * design.width, (1 - y) * design.height};
    return {(x * static_cast<float>(whole.width) - static_cast<float>(place.x)) * design.width /
                static_cast<float>(place.width),
            ((1 - y) * static_cast<float>(whole.height) - static_cast<float>(place.y)) * design.height /
                static_cast<float>(place.height)};
}

bool isOpen() { return context != nullptr; }

void draw() {
    if (!isOpen()) return;
    const graphics::Pixels place = graphics::screenPixels();
    setPixelsPerPoint(static_cast<float>(place.width) / std::max(stage::designSize().width, 1.0f));
    calls = graphics::draw(place, kBlack, [](Painter& painter) { stage::draw(painter); });
    // Must follow the drawing: it also allows the next frame to load a page again.
    pictures::letGoUnused();
}

void present() {
    if (!window) return;
    SDL_GL_SwapWindow(window);
    // Without a screen to wait for, frames would pile up faster than a software driver draws them.
    static const bool unseen = std::string_view(SDL_GetCurrentVideoDriver()) == "offscreen";
    if (unseen) glFinish();
}

std::vector<std::uint32_t> pixels() {
    const Size size = stage::designSize();
    // One pixel per point here; the next draw() sets the window's own scale again.
    setPixelsPerPoint(1);
    return graphics::drawApart(static_cast<int>(size.width), static_cast<int>(size.height), kBlack,
                               [](Painter& painter) { stage::draw(painter); });
}

int drawCalls() { return calls; }

void contextLost() {
    if (!isOpen()) return;
    context = SDL_GL_GetCurrentContext();
    graphics::contextOpened();
}

}  // namespace engine::screen
