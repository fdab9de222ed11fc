// A phone that does nothing and has no answers. Who plays without a real one derives from it, and adds what is asked.
#pragma once

#include "game/shell/phone_shell.h"

namespace host {

struct SilentShell : PhoneShell {
    int value(int) override { return -1; }
    void command(int) override {}
    void event(const std::string&, const std::string&) override {}
    void log(const std::string&) override {}
};

// Says which levels 11 to 20 are played: 0, 1 or 3.
struct LevelAnswer : SilentShell {
    int answer = 0;
    int value(int code) override { return code == 4 ? answer : -1; }
};

}  // namespace host
