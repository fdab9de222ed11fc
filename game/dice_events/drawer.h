// A part of a board that comes and goes by itself.
#pragma once

#include "engine/layout.h"
#include "engine/node.h"

#include <string_view>

class Drawer {
public:
    Drawer() = default;
    Drawer(engine::Node& node, std::string_view layout);
    void show(bool shown);
    void showInstead(bool shown);  // where something else was: what it does is not meant by who taps on
    void hold(bool shown);         // at once
    engine::Node& node() const { return *node_; }

private:
    engine::Node* node_ = nullptr;
    std::string_view layout_;
    engine::Timeline* timeline_ = nullptr;
    bool shown_ = false;
};

// A counter that is there only while something flies to it.
void showForAWhile(engine::Node& counter);

// A number that has just changed.
void swell(engine::Node& badge);
