// 10,000 moving, turning, tinted sprites a frame, each a node of the scene graph, at 720 x 1280.
#include "bench/sprites.h"

#include "engine/files.h"
#include "engine/screen.h"
#include "engine/sprite.h"
#include "engine/stage.h"
#include "host/desktop/picture_file.h"

#include <SDL.h>
#include <benchmark/benchmark.h>

#include <cstdlib>

// Times whole frames of the engine with 10,000 sprites: each round moves the sparks, copies their
// place, turn and colour into the nodes, then steps, draws and presents. Node i belongs to spark
// i, so both lists keep their order. The benchmark's argument is the side of a sprite.
static void sprites(benchmark::State& state) {
    using namespace engine;
    files::setRoot(CONTENT_FOLDER);
    if (!screen::open("sprites", 720, 1280)) return state.SkipWithError("no screen");
    // With the swap interval left on, present could wait for the display, and the time would show
    // its refresh rate instead of the work.
    SDL_GL_SetSwapInterval(0);

    stage::replace(std::make_unique<Scene>());
    stage::step();
    std::vector<Spark> sparks = makeSparks();
    std::vector<Sprite*> nodes;
    const auto side = static_cast<float>(state.range(0));
    for (int i = 0; i < kSparks; ++i) {
        auto* sprite = stage::scene()->make<Sprite>(kSparkPicture);
        sprite->setSize({side, side});
        nodes.push_back(sprite);
    }
    for (auto _ : state) {
        for (std::size_t i = 0; i < nodes.size(); ++i) {
            Spark& spark = sparks[i];
            move(spark);
            nodes[i]->setPosition(spark.x, spark.y);
            nodes[i]->setRotation(spark.degrees);
            nodes[i]->setColor({spark.red, spark.green, spark.blue});
        }
        stage::step();
        screen::draw();
        screen::present();
    }
    state.counters["draw calls"] = screen::drawCalls();
    if (const char* file = std::getenv("PICTURE")) host::savePicture(file);
    stage::clear();
    screen::close();
}
BENCHMARK(sprites)
    ->Arg(kSmallSpark)
    ->Arg(kLargeSpark)
    ->Unit(benchmark::kMillisecond)
    ->UseRealTime()
    ->MinWarmUpTime(0.2)
    ->MinTime(0.5);

// needDisplay may start the program anew with the same words, so it comes before Initialize, which
// takes its own flags out of them.
int main(int count, char** words) {
    needDisplay(words);
    benchmark::Initialize(&count, words);
    benchmark::RunSpecifiedBenchmarks();
}
