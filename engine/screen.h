// The window and its graphics context (SDL2, OpenGL ES 2).
#pragma once

#include <filesystem>
#include <string>

namespace engine::screen {

// False (and a complaint) without a usable graphics context. Works without a display, too: SDL_VIDEODRIVER=offscreen.
bool open(const std::string& title, int width, int height);
void close();
bool isOpen();

void draw();  // the running scene, as it is now
void present();
bool savePicture(const std::filesystem::path& file);  // draws the scene at the design size and writes a PNG
int drawCalls();                                      // of the last draw()

// The phone took the graphics context away and gave a new one.
void contextLost();

}  // namespace engine::screen
