// What the stored settings cost in a step.
#include "engine/settings.h"

#include "engine/files.h"

#include <benchmark/benchmark.h>

#include <filesystem>

namespace {

using namespace engine;

void fill() {
    static const bool once = [] {
        auto folder = std::filesystem::temp_directory_path() / "bench_settings";
        std::filesystem::remove_all(folder);
        files::setDataFolder(folder);
        settings::open();
        for (int i = 0; i < 3000; ++i) settings::setInt("key" + std::to_string(i), i);
        return settings::commit();
    }();
    benchmark::DoNotOptimize(once);
}

void commitOfChanges(benchmark::State& state) {
    fill();
    int value = 0;
    for (auto _ : state) {
        ++value;
        for (int i = 0; i < state.range(0); ++i) settings::setInt("key" + std::to_string(i * 37), -value);
        if (!settings::commit()) state.SkipWithError("the disk refused");
    }
}

void commitWithoutChanges(benchmark::State& state) {
    fill();
    for (auto _ : state) {
        settings::setInt("key7", settings::getInt("key7"));
        settings::commit();
    }
}

BENCHMARK(commitOfChanges)->Name("a step that changed N stored values (below 1 ms)")->Arg(1)->Arg(10)->Arg(50);
BENCHMARK(commitWithoutChanges)->Name("a step that changed nothing");

}  // namespace

BENCHMARK_MAIN();
