// A field of 435 plots, each a copy of a small layout with its own running timeline, is made within one frame (16 ms).
#include "engine/files.h"
#include "engine/layout.h"
#include "engine/stage.h"

#include <benchmark/benchmark.h>

#include <filesystem>
#include <fstream>

namespace {

// Fills a scene with copies of one small layout, starts a timeline on each, and times either this
// filling or a step of them all. plot writes the layout into a temporary folder and makes that
// folder the content root, so both benchmarks call it before their loops, to keep the disk work
// out of the time.
constexpr int kPlots = 435;

const char* plot() {
    // The lambda runs on the first call only; later calls just return the name, so fill can call
    // plot for each copy at little cost.
    static const char* name = [] {
        auto folder = std::filesystem::temp_directory_path() / "wren_bench_layouts";
        std::filesystem::remove_all(folder);
        std::filesystem::create_directories(folder);
        for (const auto& made : std::filesystem::directory_iterator(CONTENT_FOLDER))  // its pictures and fonts
            std::filesystem::create_symlink(made.path(), folder / made.path().filename());
        // The unnamed stream is closed at the end of this statement, so the file is complete
        // before its folder becomes the root.
        std::ofstream(folder / "plot.csb") << R"(<layout>
            <image name="ground" picture="ui/panel.png"><image name="crop" picture="ui/star.png" pos="60 40">
                <move scale="0:1 30:1.05/sineInOut 60:1/sineInOut" rot="0:-2 30:2/sineInOut 60:-2/sineInOut"/></image></image>
            <node name="timer" pos="60 90"><image name="back" picture="ui/pill.png"/><text name="Text" size="24" text="12:40"/><move alpha="0:255 60:200"/></node></layout>)";
        engine::files::setRoot(folder);
        return "plot.csb";
    }();
    return name;
}

engine::Scene* freshScene() {
    auto scene = std::make_unique<engine::Scene>();
    // Taken before the move empties the unique_ptr. The stage owns the scene from then on, so the
    // pointer is good only until the stage lets the scene go.
    engine::Scene* raw = scene.get();
    engine::stage::replace(std::move(scene));
    return raw;
}

void fill(engine::Node& scene) {
    for (int i = 0; i < kPlots; ++i) {
        auto* copy = scene.add(engine::loadLayout(plot()));
        // Frames 0 to 60 take in all keys of the layout, whose last ones are at 60.
        engine::timelineOn(*copy, plot())->play(0, 60, true);
    }
}

void makePlots(benchmark::State& state) {
    plot();
    for (auto _ : state) {
        state.PauseTiming();
        engine::Scene* scene = freshScene();
        engine::stage::step();
        state.ResumeTiming();
        fill(*scene);
    }
    engine::stage::clear();
}
BENCHMARK(makePlots)
    ->Name("435 copies of a small layout, each with its running timeline")
    ->Unit(benchmark::kMillisecond);

void stepPlots(benchmark::State& state) {
    plot();
    fill(*freshScene());
    for (auto _ : state) engine::stage::step();
    engine::stage::clear();
}
BENCHMARK(stepPlots)->Name("one step of all their timelines")->Unit(benchmark::kMillisecond);

}  // namespace

BENCHMARK_MAIN();
