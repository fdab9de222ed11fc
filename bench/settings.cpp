// What the stored settings cost in a step.
#include "engine/settings.h"

#include "engine/files.h"

#include <benchmark/benchmark.h>

#include <sys/syscall.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <chrono>
#include <filesystem>
#include <thread>
#include <vector>

// SQLite waits here for the disk. A phone's takes some milliseconds.
static std::atomic<bool> slowDisk = false;
static int wait(int file) {
    if (slowDisk) std::this_thread::sleep_for(std::chrono::milliseconds(5));
    // The kernel is called directly, because fdatasync by name is the function defined below,
    // which would call wait again without end.
    return static_cast<int>(::syscall(SYS_fdatasync, file));
}
// C linkage gives these two the names that SQLite calls, so its syncs arrive here instead of in
// the C library.
extern "C" int fsync(int file) { return wait(file); }
extern "C" int fdatasync(int file) { return wait(file); }

namespace {

using namespace engine;

void fill() {
    // Runs on the first call only: the benchmarks of this program share one store of 3000 keys,
    // and what one of them changes stays for the next.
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
        // Steps of 37 spread the changes over the store; with 50 of them the last is key1813,
        // still among the 3000. As value grows, a key gets a new number in each round.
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

void taps(benchmark::State& state) {
    using Clock = std::chrono::steady_clock;
    fill();
    // Set after fill, so that making the store does not wait, and taken back below, as the next
    // benchmarks run in the same process.
    slowDisk = true;
    std::vector<double> took;
    for (auto _ : state) {
        // took grows by one entry a round, so each key gets a new number: key37 is 1 in the first
        // round and 2 in the second.
        for (int i = 0; i < 3; ++i) settings::setInt("key" + std::to_string(i * 37), static_cast<int>(took.size()) + i);
        const auto begin = Clock::now();
        settings::commit();
        took.push_back(std::chrono::duration<double, std::milli>(Clock::now() - begin).count());
        // These pauses add up to at least 40 ms, several times the 5 ms of one sync.
        for (int step = 0; step < 10; ++step) {  // until the next tap
            std::this_thread::sleep_for(std::chrono::milliseconds(4));
            settings::commit();
        }
    }
    slowDisk = false;
    // A commit that took more than 4 ms is counted as one that waited for the 5 ms disk.
    state.counters["waits"] = static_cast<double>(std::ranges::count_if(took, [](double ms) { return ms > 4; }));
    state.counters["longest_ms"] = *std::ranges::max_element(took);
}

BENCHMARK(taps)->Name("200 taps on a phone whose disk takes 5 ms")->Iterations(200)->Unit(benchmark::kMillisecond);
BENCHMARK(commitOfChanges)->Name("a step that changed N stored values (below 1 ms)")->Arg(1)->Arg(10)->Arg(50);
BENCHMARK(commitWithoutChanges)->Name("a step that changed nothing");

}  // namespace

BENCHMARK_MAIN();
