// What a step of the game costs, without drawing.
#include "engine/log.h"
#include "engine/settings.h"
#include "engine/stage.h"

#include <benchmark/benchmark.h>

using namespace engine;

namespace {

// A shooter's board: 1,200 bubbles, 150 of them in sight, each with a picture and a shine below it. `busy` of them
// move.
void boardStep(benchmark::State& state) {
    stage::replace(std::make_unique<Scene>());
    Node* board = stage::scene()->make<Node>();
    for (int i = 0; i < 1200; ++i) {
        Node* bubble = board->make<Node>();
        bubble->setPosition(static_cast<float>(i % 11 * 64), static_cast<float>(i / 11 * 56));
        bubble->setVisible(i < 150);
        bubble->make<Node>()->make<Node>();
        if (i < state.range(0)) {
            bubble->run(forever(sequence({moveBy(0.4f, {0, 6}), moveBy(0.4f, {0, -6})})));
            bubble->every(1, "second", [](float) {});
        }
    }
    for (auto _ : state) stage::step();
    stage::clear();
}
BENCHMARK(boardStep)->Arg(0)->Arg(150)->Arg(1200)->Unit(benchmark::kMicrosecond);

// A finger comes down on such a board: the way through the whole tree.
void tapOnBoard(benchmark::State& state) {
    stage::replace(std::make_unique<Scene>());
    for (int i = 0; i < 1200; ++i) {
        Node* bubble = stage::scene()->make<Node>();
        bubble->setSize({64, 64});
        bubble->setPosition(static_cast<float>(i % 11 * 64), static_cast<float>(i / 11 * 56));
        bubble->make<Node>()->make<Node>();
        bubble->onTouch([](Node&, TouchKind) {});
    }
    for (auto _ : state) touch::tap({360, 640});
    stage::clear();
}
BENCHMARK(tapOnBoard)->Unit(benchmark::kMicrosecond);

}  // namespace

BENCHMARK_MAIN();
