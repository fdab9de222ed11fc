// The home map, without drawing: a step takes below 1 ms, and so does entering it; from Play to the first step of a
// level it is below 100 ms.
#include "game/home/home_map.h"

#include "engine/files.h"
#include "engine/log.h"
#include "engine/screen.h"
#include "engine/settings.h"
#include "engine/stage.h"
#include "game/economy/items.h"
#include "game/home/double_coins.h"
#include "game/level_flow/level_scene.h"
#include "game/level_flow/level_start_popup.h"
#include "game/levels/current_level.h"
#include "host/desktop/screen_door.h"

#include <benchmark/benchmark.h>

#include <string>
#include <vector>

using namespace engine;

namespace {

// Measures the home map: its steps with and without extra icons at the side, a full farm with and
// without drawing, entering the map, and going on into a level. enterMap puts a new player on the
// map at a given level, and enterFarm builds on it; each benchmark gets its map through one of the
// two.
void enterMap(int level = 27) {
    log::hush();
    files::setRoot(CONTENT_FOLDER);
    host::newPlayer(1280);
    LevelXmlSyntax::SickLevel(level);
    stage::replace(AfricaLevelCard::createScene());
}

// With so many icons that count down at its side.
void StepOfTheMap(benchmark::State& state) {
    enterMap();
    FieldRoof::addUnlimitedRed(GameItem::DoubleCoins, 86400);
    Node& panel = *stage::scene()->find("left_panel");
    std::vector<std::string> names;
    // The names are all made before the first row, so this vector no longer grows, and its strings
    // stay where they are, while the rows take them.
    for (int i = 0; i < state.range(0); ++i) names.push_back("icon" + std::to_string(i));
    std::vector<MapIcon> rows;
    for (const std::string& name : names)
        rows.push_back({static_cast<int>(rows.size()), name, "home/double_coins.csb", [] { return true; },
                        iconOf<SnowyLevelDisassemblerPer>});
    makeIcons(rows, panel);
    // The function holds rows and panel by reference, so the stage has to be cleared before this
    // benchmark returns and rows goes away.
    panel.every(1, "place", [&](float) { placeIcons(rows, panel, IconPlaces({70, 1050}, {0, -112}, 7, {120, 0})); });
    for (int i = 0; i < 120; ++i) stage::step();
    for (auto _ : state) stage::step();
    stage::clear();
}
BENCHMARK(StepOfTheMap)->Arg(0)->Arg(27)->Unit(benchmark::kMicrosecond);

// The largest land, with all but its last thing.
void enterFarm() {
    enterMap(5);
    settings::setString("farm_layer_config", "0*2*12*24*26*27");
    // enterMap made its scene before the setting was stored, so a second one is made with the
    // setting in place.
    stage::replace(AfricaLevelCard::createScene());
    for (int i = 0; i < 120; ++i) stage::step();
}

void StepOfAFullFarm(benchmark::State& state) {
    enterFarm();
    for (auto _ : state) stage::step();
    stage::clear();
}
BENCHMARK(StepOfAFullFarm)->Unit(benchmark::kMicrosecond);

// The picture follows a finger across the land.
void PictureOfAFullFarm(benchmark::State& state) {
    ::setenv("SDL_VIDEODRIVER", "offscreen", 1);
    files::setRoot(CONTENT_FOLDER);
    if (!screen::open("farm", 720, 1280)) return state.SkipWithError("no screen");
    enterFarm();
    int most = 0;
    float x = 100;
    touch::dispatch(TouchKind::Began, 0, {x, 500});
    for (auto _ : state) {
        // The touch is never ended, and each round moves it 4 further: the 600 rounds carry x from
        // 100 to 2500.
        touch::dispatch(TouchKind::Moved, 0, {x += 4, 500});
        stage::step();
        screen::draw();
        // Keeps the costliest picture of the run; a mean would hide a single bad one.
        most = std::max(most, screen::drawCalls());
    }
    state.counters["draw_calls"] = most;
    stage::clear();
    screen::close();
}
BENCHMARK(PictureOfAFullFarm)->Unit(benchmark::kMillisecond)->Iterations(600);

void EnteringTheMap(benchmark::State& state) {
    enterMap();
    for (auto _ : state) {
        // Making the scene and its first step are timed together, so work that a scene puts off
        // until it is stepped counts too.
        stage::replace(AfricaLevelCard::createScene());
        stage::step();
    }
    stage::clear();
}
BENCHMARK(EnteringTheMap)->Unit(benchmark::kMillisecond);

void FromPlayToTheLevel(benchmark::State& state) {
    // The level is set once, before the loop; createScene is given none of its own in the rounds.
    enterMap(static_cast<int>(state.range(0)));
    for (auto _ : state) {
        stage::replace(WeddingBubbleGame::createScene(), 0.6f);
        stage::step();
    }
    stage::clear();
}
BENCHMARK(FromPlayToTheLevel)->Arg(27)->Arg(1500)->Arg(3519)->Unit(benchmark::kMillisecond);

}  // namespace

BENCHMARK_MAIN();
