// The window and its graphics context (SDL2, OpenGL ES 2).
#pragma once

#include "engine/geometry.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace engine::screen {

// False (and a complaint) without a usable graphics context. Works without a display, too: SDL_VIDEODRIVER=offscreen.
bool open(const std::string& title, int width, int height);
void setIcon(std::string_view picture);  // of the window
// In a window of another shape the picture stands in the middle, and is not stretched. A phone's screen it fills.
void keepShape();
// What lies at this place of the window, x and y from its upper left, 0 to 1. Outside the picture it is no design area.
Vec2 designPoint(float x, float y);
void close();
void endSdl();  // closes it, and forgets all events: one that is left over would end the next game in this process
bool isOpen();

void draw();  // the running scene, as it is now
void present();
// The scene at the design size, row by row from the top left, red in the lowest byte; empty without a graphics context.
std::vector<std::uint32_t> pixels();
int drawCalls();  // of the last draw()

// The phone took the graphics context away and gave a new one.
void contextLost();

}  // namespace engine::screen
