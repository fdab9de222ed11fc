// Plays the real game from a text, one command a line, without a window and as fast as the processor allows. Touches
// take the way that fingers take. README.md lists the commands.
#pragma once

#include <filesystem>
#include <string>

namespace host {

struct ScriptOptions {
    std::filesystem::path file, content;
    std::filesystem::path data;    // empty: a new player's, made for this run
    std::filesystem::path goesOn;  // the state that a killed game left; used by the script itself
    std::string program = {};      // the name by which it was started: `kill` starts it anew
};

// 0 when every line held, and nothing was complained of. Else it has printed the line, what was expected, and what was
// there.
int playScript(const ScriptOptions& options);

}  // namespace host
