// What a screen's class needs of its layout. Each class declares it, and stands in the list in game/shell/screens.cpp.
// The tests walk all of them, so that a new screen is tested by its declaration alone.
#pragma once

#include "engine/node.h"

#include <functional>
#include <string>
#include <vector>

struct ScreenNeeds {
    struct Animations {
        std::string skeleton;  // file
        std::vector<std::string> names;
    };

    std::string screen;              // its name for people: "settings"
    std::string layout;              // file
    std::vector<std::string> nodes;  // paths as in layoutPath(): "#29/#30/#31/Text"
    int lastFrame = 100;             // the highest one that the class plays
    std::vector<Animations> animations = {};

    // Shows the screen as a player would get it, below `parent`, and returns it. Empty for a widget that only lives
    // inside another screen.
    std::function<engine::Node*(engine::Node& parent)> open;
    // The button that closes it, below the layout's root. Empty: it closes by itself.
    std::string close = "#29/#30/#35";
};
