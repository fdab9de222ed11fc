// From the start of the process to the first full frame on the screen.
#include "engine/log.h"
#include "engine/pictures.h"
#include "engine/screen.h"
#include "engine/stage.h"
#include "game/shell/phone_shell.h"
#include "host/desktop/picture_file.h"
#include "host/desktop/shell.h"
#include "host/game.h"

#include <GLES2/gl2.h>
#include <benchmark/benchmark.h>

#include <spawn.h>
#include <sys/wait.h>

#include <cstdlib>
#include <cstring>
#include <filesystem>

extern char** environ;

namespace {

constexpr const char* kShowFirstFrame = "--show-first-frame";

// Runs in the child process that start() spawns, and its exit status is the whole answer: 0 when a
// frame was drawn, 1 otherwise.
int showFirstFrame() {
    engine::log::hush();
    const std::filesystem::path data = std::filesystem::temp_directory_path() / "bench_start";
    std::filesystem::create_directories(data);
    // The 0 keeps a driver that the environment already names.
    setenv("SDL_AUDIODRIVER", "dummy", 0);
    host::DesktopShell shell(data);
    setPhoneShell(&shell);
    host::open({CONTENT_FOLDER, data});
    engine::pictures::loadAhead();
    host::start();
    if (!engine::screen::open("start", 720, 1280)) return 1;
    engine::stage::step();
    engine::screen::draw();
    engine::screen::present();
    glFinish();  // a software driver has only begun to draw
    if (const char* file = std::getenv("PICTURE")) host::savePicture(file);
    // _Exit leaves without destructors or exit handlers, so taking things down adds nothing to the
    // time measured.
    std::_Exit(engine::screen::drawCalls() == 0);  // an empty screen is no first frame
}

// Each round starts this same program again with the flag and waits for it to end, so process
// creation and loading count too.
void start(benchmark::State& state) {
    const std::string self = std::filesystem::read_symlink("/proc/self/exe");
    for (auto _ : state) {
        char* words[] = {const_cast<char*>(self.c_str()), const_cast<char*>(kShowFirstFrame), nullptr};
        pid_t child = 0;
        // Begins as a failure, so that a spawn that does not succeed ends the benchmark as well.
        int result = 1;
        if (posix_spawn(&child, self.c_str(), nullptr, nullptr, words, environ) == 0) waitpid(child, &result, 0);
        if (result != 0) return state.SkipWithError("the game showed nothing");
    }
}
// Real time, because the work is done in the child while this process merely waits.
BENCHMARK(start)->Unit(benchmark::kMillisecond)->UseRealTime()->MinTime(2);

}  // namespace

int main(int count, char** words) {
    if (count == 2 && std::strcmp(words[1], kShowFirstFrame) == 0) return showFirstFrame();
    benchmark::Initialize(&count, words);
    benchmark::RunSpecifiedBenchmarks();
}
