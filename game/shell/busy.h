// What moves or changes under the finger is deaf until it stands: a second tap does not mean what comes up there.
// Several such moments may overlap. A screen that shows what a whole tap has decided is an EventScreen instead.
#pragma once

#include "engine/node.h"

#include <functional>
#include <utility>

class Busy {
public:
    explicit Busy(engine::Node& with) : with_(with) {}
    void hold(float seconds, std::function<void()> then = {}) {
        ++holds_;
        with_.after(seconds, [this, then = std::move(then)] {
            --holds_;
            if (then) then();
        });
    }
    explicit operator bool() const { return holds_ > 0; }

private:
    engine::Node& with_;  // whose part it is
    int holds_ = 0;
};
