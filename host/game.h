// What every host does with the game: opens what it stands on, starts it, and lets it run in its window.
#pragma once

#include "host/fingers.h"

#include <filesystem>
#include <functional>

namespace host {

struct Folders {
    std::filesystem::path content;  // what the asset builder made
    std::filesystem::path data;     // what belongs to the player
};

void open(const Folders& folders);
void start();  // needs no window yet
void toBackground();
void toForeground();

// Hears what comes in from outside, just before the game does.
struct Witness {
    std::function<void()> step = {};  // before each
    Fingers::Felt touch = {};
    std::function<void()> background = {}, foreground = {};
};
// Until the player closes the window or the game ends.
void run(const Witness& witness = {});
void close();

}  // namespace host
