// Bubbles: a board of 100 rows is made, redrawn unchanged, and 40 of them pop at once.
#include "engine/files.h"
#include "engine/stage.h"
#include "game/bubbles/normal.h"
#include "game/shell/node_helpers.h"

#include <benchmark/benchmark.h>

using namespace engine;

namespace {

// Times three jobs on the node tree, none of them with drawing: filling an empty scene with
// bubbles, asking bubbles already there to display again, and stepping the stage through batches
// of pop effects. Each benchmark first calls freshScene, which leaves one empty scene on the
// stage, and the first two share fill.
constexpr int kBubbles = 1100;

Node& freshScene() {
    files::setRoot(CONTENT_FOLDER);
    stage::clear();
    stage::replace(std::make_unique<Scene>());
    stage::step();
    return *stage::scene();
}

// Index i becomes column i % 11 and row i / 11: bubble 25 stands in column 3 of row 2, and its
// first argument is 1.
void fill(Node& board) {
    for (int i = 0; i < kBubbles; ++i)
        board.add(RelaxBubbleWhen::create(1 + i % 5, 0, i % 11, i / 11))->ScheduleDisplay();
}

void MakeABoard(benchmark::State& state) {
    for (auto _ : state) {
        state.PauseTiming();
        Node& scene = freshScene();
        state.ResumeTiming();
        fill(scene);
    }
}
BENCHMARK(MakeABoard)->Unit(benchmark::kMillisecond);

void RedrawAnUnchangedBoard(benchmark::State& state) {
    Node& scene = freshScene();
    fill(scene);
    for (auto _ : state)
        for (const auto& bubble : scene.children()) static_cast<RelaxBubbleWhen&>(*bubble).ScheduleDisplay();
}
BENCHMARK(RedrawAnUnchangedBoard)->Unit(benchmark::kMicrosecond);

void FortyPops(benchmark::State& state) {  // a step in the middle of them
    Node& scene = freshScene();
    std::string pop = RelaxBubbleWhen::QueueNormalEffectByMechanic(1);
    for (auto _ : state) {
        state.PauseTiming();
        for (int i = 0; i < 40; ++i) showMotionEffect(&scene, pop, 25, 100, 100, 0);
        state.ResumeTiming();
        for (int i = 0; i < 30; ++i) stage::step();
    }
    // Items are the 30 steps of a round, so the rate reported is steps per second, not pops.
    state.SetItemsProcessed(state.iterations() * 30);
}
BENCHMARK(FortyPops)->Unit(benchmark::kMicrosecond);

}  // namespace

BENCHMARK_MAIN();
