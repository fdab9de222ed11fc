// The window and its graphics context (SDL2, OpenGL ES 2).
#pragma once

#include <cstdint>
#include <filesystem>
#include <string>
#include <vector>

namespace engine::screen {

// False (and a complaint) without a usable graphics context. Works without a display, too: SDL_VIDEODRIVER=offscreen.
bool open(const std::string& title, int width, int height);
void close();
bool isOpen();

void draw();  // the running scene, as it is now
void present();
// The scene at the design size, row by row from the top left, red in the lowest byte; empty without a graphics context.
std::vector<std::uint32_t> pixels();
bool savePicture(const std::filesystem::path& file);  // the same as a PNG
int drawCalls();                                      // of the last draw()

// The phone took the graphics context away and gave a new one.
void contextLost();

}  // namespace engine::screen
