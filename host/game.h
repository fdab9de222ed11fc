// What every host does with the game: opens what it stands on, starts it, and lets it run in its window.
#pragma once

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
// Until the player closes the window or the game ends. `alongside` is called before each step.
void run(const std::function<void()>& alongside = {});
void close();

}  // namespace host
