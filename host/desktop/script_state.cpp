/*
 * Carries a script's state over a `kill` as plain text: the old process saves it, the new one
 * loads it and sets the clock. Both must keep the same order of fields, since nothing in the file
 * names them.
 */
#include "host/desktop/script_state.h"

#include "engine/clock.h"

#include <fstream>

using namespace engine;

namespace host {

namespace fs = std::filesystem;

void ScriptState::save(const fs::path& file) const {
    std::ofstream out(file);
    const clock::LocalTime now = clock::local();
    out << data.string() << '\n'
        << ownFolder << ' ' << line << ' ' << seed << ' ' << expected << ' ' << coinsWon << ' ' << complaints << '\n';
    out << now.year << ' ' << now.month << ' ' << now.day << ' ' << now.hour << ' ' << now.minute << ' ' << now.second
        << ' ' << clock::milliseconds() % 1000 << '\n';
    out << values.size();
    for (auto [code, answer] : values) out << ' ' << code << ' ' << answer;
    out << '\n';
    for (const std::string& message : sent) out << message << '\n';
}

ScriptState ScriptState::load(const fs::path& file) {
    ScriptState state;
    std::ifstream in(file);
    std::string text;
    // Read as a whole line, because a folder's name may contain spaces.
    std::getline(in, text);
    state.data = text;
    in >> state.ownFolder >> state.line >> state.seed >> state.expected >> state.coinsWon >> state.complaints;
    clock::LocalTime then;
    int milliseconds = 0;
    in >> then.year >> then.month >> then.day >> then.hour >> then.minute >> then.second >> milliseconds;
    clock::set(then);
    clock::setRunning(milliseconds / 1000.0);
    std::size_t count = 0;
    in >> count;
    for (int code, answer; count > 0 && in >> code >> answer; --count) state.values[code] = answer;
    // Takes the line break that the numbers left behind; without this the first message would be
    // an empty one.
    std::getline(in, text);
    while (std::getline(in, text)) state.sent.push_back(text);
    return state;
}

int ScriptShell::value(int code) {
    auto found = state_.values.find(code);
    // An unanswered number gives -1, as in DesktopShell.
    return found == state_.values.end() ? -1 : found->second;
}

}  // namespace host
