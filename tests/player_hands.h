// What a test does as a player would: it lets time go by, and taps what can be seen.
#pragma once

#include "engine/stage.h"
#include "engine/widgets.h"
#include "host/desktop/hands.h"

#include <gtest/gtest.h>

#include <string_view>

inline void steps(float seconds) {
    for (int i = 0; i < static_cast<int>(seconds * 60); ++i) engine::stage::step();
}

using host::buttonsInReach;
using host::forEachSeen;
using host::middleOf;

inline void tap(std::string_view path, int times = 1) {
    const engine::Node* node = engine::stage::scene()->find(path);
    ASSERT_TRUE(node) << path;
    const engine::Vec2 at = middleOf(*node);
    while (times-- > 0) engine::touch::tap(at);
}
