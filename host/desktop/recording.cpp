/*
 * Writes a running game as lines of a script: first the state it starts from, then touches,
 * reports and changes of background, with the steps between them. Steps are only counted until
 * another line comes or sixty have gathered. The game's loop drives it through the witness, and
 * the shell through its `told` callback.
 */
#include "host/desktop/recording.h"

#include "engine/chance.h"
#include "engine/clock.h"
#include "engine/settings.h"
#include "engine/stage.h"
#include "game/shell/java_bridge.h"
#include "host/desktop/script_words.h"

#include <cstdio>

using namespace engine;

namespace host {

Recording::Recording(const std::filesystem::path& file, DesktopShell& shell) : out_(file), shell_(shell) {
    const clock::LocalTime now = clock::local();
    char time[64];
    std::snprintf(time, sizeof time, "%d-%02d-%02d %02d:%02d:%02d", now.year, now.month, now.day, now.hour, now.minute,
                  now.second);
    // The clock is set from the same text that is written, so game and script both start at a
    // whole second.
    setClock(time);
    write("clock " + std::string(time));

    const std::uint32_t seed = chance::device();
    chance::fix(seed);
    write("seed " + std::to_string(seed));

    for (auto [code, answer] : shell.values()) write("shell " + std::to_string(code) + " " + std::to_string(answer));
    write(videoReady() ? "video ready 1" : "video ready 0");
    shell.told = [this](const std::string& report) { write(report); };
    for (const std::string& key : settings::keys()) write("set " + quote(key) + " " + stored(key));
}

Recording::~Recording() {
    writeSteps();
    // The callback holds this recording, so the shell must lose it before the recording is gone.
    shell_.told = {};
}

// As a script does it: the game has made a step before the first finger comes.
void Recording::start() {
    write("start");
    host::start();
    stage::step();
}

Witness Recording::witness() {
    // The order must be that of TouchKind, whose value is the index.
    static constexpr const char* kinds[] = {"down", "move", "up", "cancel"};
    return {.step = [this] { step(); },
            .touch =
                [this](TouchKind kind, int id, Vec2 at) {
                    write("finger " + std::string(kinds[static_cast<int>(kind)]) + " " + shown(at.x) + " " +
                          shown(at.y) + " " + std::to_string(id));
                },
            .background = [this] { write("background"); },
            .foreground = [this] { write("foreground"); }};
}

void Recording::step() {
    shell_.step();
    if (++steps_ == 60) writeSteps();  // little is lost when the game crashes
}

void Recording::write(const std::string& line) {
    // The steps so far happened before this line, so they go first: after 25 steps a touch gives
    // \"wait 25 steps\" and then \"finger ...\".
    writeSteps();
    // endl also flushes, so the line has left the program before the next step can crash.
    out_ << line << std::endl;
}

void Recording::writeSteps() {
    if (steps_ > 0) out_ << "wait " << steps_ << " steps" << std::endl;
    steps_ = 0;
}

}  // namespace host
