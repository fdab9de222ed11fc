// How everything that can be pressed answers a finger.
#pragma once

#include "engine/node.h"

#include <functional>

// A pressed button shrinks a little and darkens; `released` is called when the finger lifts on it.
void onPress(engine::Node& button, std::function<void()> released);
