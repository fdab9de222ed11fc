// One row for each screen, in the screens.cpp of its folder. The tests, `./play --look` and played scripts walk all of
// them, so that a new screen is tested and drawn by its row alone.
#pragma once

#include "engine/node.h"
#include "engine/stage.h"
#include "game/shell/texts.h"

#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <vector>

// A moment in which the screen looks or behaves in its own way: "silent", "last_day", "all_won".
struct ScreenState {
    std::string name;
    std::function<void()> prepare = {};                  // stores what it takes, for a new player; empty: nothing
    std::function<void(engine::Node& opened)> act = {};  // what happens on the open screen
};

// The same moment in a language with long words.
inline std::function<void()> inLongWords(std::function<void()> prepare) {
    constexpr int greek = 12;
    return [prepare = std::move(prepare)] {
        prepare();
        setSelectAll(greek);
    };
}

// How a screen opens that is a whole scene: it takes the place of the running one.
template <class T>
engine::Node* openScene(engine::Node&) {
    engine::stage::replace(std::make_unique<T>());
    return engine::stage::scene();
}

struct ScreenNeeds {
    std::string screen;  // its name for people: "settings"
    // Shows the screen as a player would get it, below `parent`, and returns it.
    std::function<engine::Node*(engine::Node& parent)> open;
    std::string close = "close";           // the button that closes it; empty: it stays, or goes by itself
    std::vector<ScreenState> states = {};  // empty: one, as a new player sees it
    // More of them for played scripts alone: what comes next is worth a test, but they look like one of the states.
    std::vector<ScreenState> moments = {};
    std::string folder = {};  // filled in by allScreens()
};
