// A level of 100 full rows: it is built from its file in below 20 ms; a touch that moves the aim takes below 0.1 ms,
// and the slowest step (1/60 s) of a turn below 1 ms, both without drawing; a picture of the game in play takes below
// 30 draw calls.
#include "game/shooter/shooter.h"
#include "engine/chance.h"
#include "engine/clock.h"
#include "engine/files.h"
#include "engine/log.h"
#include "engine/screen.h"
#include "engine/stage.h"
#include "game/bubbles/kinds.h"
#include "game/level_flow/shots_left.h"
#include "game/levels/level_files.h"
#include "host/desktop/level_run.h"

#include <benchmark/benchmark.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <ctime>
#include <filesystem>
#include <fstream>
#include <vector>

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
        engine::log::hush();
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

// All over the board, as dense as no level has them.
void addCreatures(LayerWordShooter& board) {
    using T = BubbleTypes;
    using I = BubbleItems;
    constexpr int kinds[] = {T::Worm, T::Cauldron, T::MonsterHead, T::ManEater, T::BlackHole, T::Bee, T::Spinner};
    constexpr int riders[] = {I::Fly, I::Beetles, I::SnowMonster, I::Octopus, I::Alien, I::Helmet, I::Water};
    for (int row = 0; row < board.filledRows; ++row)
        for (int col = row % 4; col < board.colCount - (row & 1); col += 4) {
            const auto which = static_cast<std::size_t>(row + col);
            if (row % 3 == 0) board.addToBoard(bubbleOfKind(kinds[which % std::size(kinds)]), {col, row}, true);
            if (row % 3 == 1)
                board.AiBubble({col, row})->items[static_cast<std::size_t>(riders[which % std::size(riders)])] = true;
        }
    board.plateUpdateRemember();
}

// What each step of 60 turns takes, and the touch that fires.
std::vector<double> playTurns(int level, bool creatures) {
    LevelRun run(level);
    LayerWordShooter& board = *run.shooter();
    if (creatures) addCreatures(board);
    board.shotCounter->shotsLeft = 900;
    board.bossLife = 900;
    run.settle();
    std::vector<double> steps;
    float x = 0;
    for (int turn = 0; turn < 60 && run.end() == LevelRun::End::None; ++turn) {
        x = x > 250 ? -250 : x + 37;
        steps.push_back(seconds([&] { run.shoot({x, 300}); }));
        while (board.turn == TurnState::InFlight || board.turn == TurnState::Resolving)
            steps.push_back(seconds(engine::stage::step));
    }
    return steps;
}

// The same in a process of its own, so that the next time begins with the same state and plays the same turns.
std::vector<double> playTurnsApart(int level, bool creatures) {
    int ends[2];
    if (::pipe(ends) != 0) return {};
    if (::fork() == 0) {
        const std::vector<double> steps = playTurns(level, creatures);
        std::FILE* out = ::fdopen(ends[1], "w");
        std::fwrite(steps.data(), sizeof(double), steps.size(), out);
        std::fclose(out);
        ::_exit(0);
    }
    ::close(ends[1]);
    std::vector<double> steps;
    std::FILE* in = ::fdopen(ends[0], "r");
    for (double step = 0; std::fread(&step, sizeof step, 1, in) == 1;) steps.push_back(step);
    std::fclose(in);
    ::wait(nullptr);
    return steps;
}

// Other programs disturb a step now and then, but not the same one each time: its fastest time counts.
void slowestStep(benchmark::State& state) {
    openContent();
    std::vector<double> fastest;
    for (auto _ : state) {
        const std::vector<double> steps = playTurnsApart(static_cast<int>(state.range(0)), state.range(1));
        if (fastest.empty()) fastest = steps;
        if (steps.size() != fastest.size()) return state.SkipWithError("the turns were not the same");
        for (std::size_t i = 0; i < steps.size(); ++i) fastest[i] = std::min(fastest[i], steps[i]);
    }
    state.counters["slowest_step_ms"] = *std::max_element(fastest.begin(), fastest.end()) * 1000;
}
// The full board, and with creatures; a boss with skulls, a wheel and an octopus. First of all: a page of memory that
// this process has used is copied when the turns first write to it, and that would count as theirs.
BENCHMARK(slowestStep)
    ->Name("60 turns")
    ->Unit(benchmark::kMillisecond)
    ->Iterations(15)
    ->ArgNames({"level", "creatures"})
    ->Args({kLevel, 0})
    ->Args({kLevel, 1})
    ->Args({10, 0})
    ->Args({189, 0})
    ->Args({409, 0});
BENCHMARK(build)->Name("a level is built")->Unit(benchmark::kMillisecond)->UseManualTime();
BENCHMARK(aim)->Name("the aim follows a finger")->Unit(benchmark::kMillisecond);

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
