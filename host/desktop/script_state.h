// What a played script knows beside the game, and how it outlives the game's process being killed.
#pragma once

#include "game/shell/phone_shell.h"

#include <cstdint>
#include <filesystem>
#include <map>
#include <string>
#include <vector>

namespace host {

struct ScriptState {
    std::filesystem::path data;  // the player's folder
    bool ownFolder = false;      // made for this run, and gone with it
    int line = 0;                // lines played
    std::uint32_t seed = 1;
    int coinsWon = 0;               // in the levels that the bot has won
    std::map<int, int> values;      // what the phone's shell answers
    std::vector<std::string> sent;  // what the game told it
    std::size_t expected = 0;       // how many of these an "expect sent" has passed
    std::size_t complaints = 0;     // before the last "kill"

    // With the clock, which stands as it stood.
    void save(const std::filesystem::path& file) const;
    static ScriptState load(const std::filesystem::path& file);
};

// The phone's shell as a script plays it: it answers what the script says, and remembers what it was told.
class ScriptShell : public PhoneShell {
public:
    explicit ScriptShell(ScriptState& state) : state_(state) {}
    int value(int code) override;
    void command(int code) override { state_.sent.push_back("command " + std::to_string(code)); }
    void event(const std::string& name, const std::string& parameters) override {
        state_.sent.push_back("event " + name + " " + parameters);
    }
    void log(const std::string& text) override { state_.sent.push_back("log " + text); }

private:
    ScriptState& state_;
};

}  // namespace host
