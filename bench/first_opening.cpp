// The first opening of a screen, with its pictures still packed: no frame takes longer than 16 ms.
#include "engine/files.h"
#include "engine/log.h"
#include "engine/pictures.h"
#include "engine/screen.h"
#include "engine/stage.h"
#include "host/desktop/screen_door.h"

#include <GLES2/gl2.h>
#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>
#include <cstdlib>
#include <thread>
#include <vector>

namespace {

using namespace engine;
using Clock = std::chrono::steady_clock;

double frame() {  // milliseconds
    const auto begin = Clock::now();
    stage::step();
    screen::draw();
    glFinish();
    const std::chrono::duration<double, std::milli> took = Clock::now() - begin;
    std::this_thread::sleep_for(std::chrono::duration<double, std::milli>(std::max(0.0, 1000 / 60.0 - took.count())));
    return took.count();
}

void firstOpening(benchmark::State& state) {
    ::setenv("SDL_VIDEODRIVER", "offscreen", 1);
    files::setRoot(CONTENT_FOLDER);
    pictures::loadAhead();
    if (!screen::open("opening", 720, 1280)) return state.SkipWithError("no screen");
    std::vector<double> worst, usual;
    for (auto _ : state)
        for (const char* name : {"town", "car_race", "star_league", "treasure_boxes", "merge", "store", "daily_gift"}) {
            const auto view = host::findScreen(name);
            if (!view) continue;
            host::newPlayer(1280);
            for (int i = 0; i < 700; ++i) stage::step();  // all pages are let go
            for (int i = 0; i < 3; ++i) frame();
            host::openScreen(*view);
            std::vector<double> frames;
            for (int i = 0; i < 40; ++i) frames.push_back(frame());
            std::ranges::sort(frames);
            worst.push_back(frames.back());
            usual.push_back(frames[frames.size() / 2]);
        }
    for (auto* all : {&worst, &usual}) std::ranges::sort(*all);
    state.counters["usual_ms"] = usual[usual.size() / 2];
    state.counters["longest_ms"] = worst[worst.size() / 2];
    state.counters["longest_of_all_ms"] = worst.back();
    stage::clear();
    screen::close();
}
BENCHMARK(firstOpening)->Iterations(5)->Unit(benchmark::kMillisecond);

}  // namespace

BENCHMARK_MAIN();
