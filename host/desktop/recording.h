// Writes a game down while it is played. `./play --script` plays what it wrote, to the same end: the best report of a
// fault there is.
#pragma once

#include "host/desktop/shell.h"
#include "host/game.h"

#include <filesystem>
#include <fstream>

namespace host {

class Recording {
public:
    // Where the game starts from: chance, clock, the phone's answers, and all that is stored. From now on time goes
    // with the game's steps alone.
    Recording(const std::filesystem::path& file, DesktopShell& shell);
    ~Recording();
    Recording(const Recording&) = delete;
    Recording& operator=(const Recording&) = delete;

    bool works() const { return out_.good(); }
    void start();  // the game
    Witness witness();

private:
    void step();
    void write(const std::string& line);
    void writeSteps();

    std::ofstream out_;
    DesktopShell& shell_;
    int steps_ = 0;  // since the last line
};

}  // namespace host
