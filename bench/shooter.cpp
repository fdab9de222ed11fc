// A level of 100 full rows: it is built from its file in below 20 ms; a touch that moves the aim takes below 0.1 ms,
// and the slowest step (1/60 s) of a turn below 2 ms, both without drawing; a picture of the game in play takes below
// 30 draw calls.
#include "game/shooter/shooter.h"
#include "engine/chance.h"
#include "engine/clock.h"
#include "engine/files.h"
#include "engine/screen.h"
#include "engine/stage.h"
#include "game/level_flow/shots_left.h"
#include "game/levels/level_files.h"
#include "host/desktop/level_run.h"

#include <benchmark/benchmark.h>

#include <cstdlib>
#include <ctime>
#include <filesystem>
#include <fstream>

using engine::TouchKind;
using host::LevelRun;
namespace fs = std::filesystem;

namespace {

constexpr int kLevel = 21, kRows = 100;

// Diagonal stripes, two bubbles wide.
std::string fullBoard() {
    std::string text = "MODE 0\nLIMIT 0/900\nSIZE 11/" + std::to_string(kRows) + "\n";
    for (int row = 0; row < kRows; ++row) {
        for (int col = 0; col < 11 - (row & 1); ++col) text += std::to_string((col + row / 2) / 2 % 4 + 1) + " ";
        text += row & 1 ? "0\n" : "\n";
    }
    return text;
}

void openContent() {
    static const bool opened = [] {
        const fs::path folder = fs::temp_directory_path() / "wren_bench_shooter";
        const fs::path file = levelFile(LevelSource::KeywordThird, kLevel);
        fs::remove_all(folder);
        fs::create_directories(folder / file.parent_path());
        for (const auto& made : fs::directory_iterator(CONTENT_FOLDER))
            if (made.path().filename() != file.begin()->string())
                fs::create_symlink(made.path(), folder / made.path().filename());
        std::ofstream(folder / file) << scrambledLevel(fullBoard());
        engine::files::setRoot(folder);
        engine::files::setDataFolder(folder);
        engine::clock::set({2026, 1, 2, 12, 0, 0, 0});
        engine::chance::fix(1);
        return true;
    }();
    benchmark::DoNotOptimize(opened);
}

// Of the processor, so that other programs do not count.
double seconds(const auto& what) {
    const std::clock_t start = std::clock();
    what();
    return static_cast<double>(std::clock() - start) / CLOCKS_PER_SEC;
}

void build(benchmark::State& state) {
    openContent();
    LevelRun warm(kLevel);
    for (auto _ : state)
        state.SetIterationTime(seconds([&] {
            if (!LayerWordShooter::create()) state.SkipWithError("no board");
        }));
}
BENCHMARK(build)->Name("a level is built")->Unit(benchmark::kMillisecond)->UseManualTime();

void aim(benchmark::State& state) {
    openContent();
    LevelRun run(kLevel);
    run.settle();
    LevelRun::finger(TouchKind::Began, {0, 300});
    float x = 0;
    for (auto _ : state) {
        x = x > 350 ? -350 : x + 7;
        LevelRun::finger(TouchKind::Moved, {x, 300});
    }
}
BENCHMARK(aim)->Name("the aim follows a finger")->Unit(benchmark::kMillisecond);

void turn(benchmark::State& state) {
    openContent();
    LevelRun run(static_cast<int>(state.range()));
    run.shooter()->shotCounter->shotsLeft = 900;
    run.shooter()->bossLife = 900;
    run.settle();
    float x = 0;
    double slowest = 0;
    for (auto _ : state) {
        x = x > 250 ? -250 : x + 37;
        double worst = seconds([&] { run.shoot({x, 300}); });
        if (run.end() != LevelRun::End::None) return state.SkipWithError("the level is over");
        while (run.shooter()->turn == TurnState::InFlight || run.shooter()->turn == TurnState::Resolving)
            worst = std::max(worst, seconds(engine::stage::step));
        state.SetIterationTime(worst);
        slowest = std::max(slowest, worst);
    }
    state.counters["slowest_of_all_ms"] = slowest * 1000;
}
// The full board; a boss with skulls, a wheel and an octopus.
BENCHMARK(turn)
    ->Name("the slowest step of a turn")
    ->Unit(benchmark::kMillisecond)
    ->UseManualTime()
    ->Iterations(60)
    ->Arg(kLevel)
    ->Arg(10)
    ->Arg(189)
    ->Arg(409);

void drawCalls(benchmark::State& state) {
    ::setenv("SDL_VIDEODRIVER", "offscreen", 1);
    openContent();
    if (!engine::screen::open("shooter", 720, 1280)) return state.SkipWithError("no screen");
    {
        LevelRun run(kLevel);
        run.settle();
        int most = 0;
        for (auto _ : state) {
            if (run.shooter()->turn == TurnState::Ready) run.shoot({0, 300});
            engine::stage::step();
            engine::screen::draw();
            most = std::max(most, engine::screen::drawCalls());
        }
        state.counters["draw_calls"] = most;
    }
    engine::screen::close();
}
BENCHMARK(drawCalls)->Name("a picture of the game in play")->Unit(benchmark::kMillisecond)->Iterations(300);

}  // namespace

BENCHMARK_MAIN();
