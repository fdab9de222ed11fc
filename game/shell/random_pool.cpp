#include "game/shell/random_pool.h"

#include "engine/chance.h"
#include "engine/clock.h"

#include <cstddef>
#include <cstdint>

using namespace engine;

namespace {

int phase = 0;  // of the whole run, not of one scene

}  // namespace

std::vector<int>& rands() {
    static std::vector<int> pool;
    return pool;
}

int getDefinition() {
    auto& pool = rands();
    if (pool.empty()) return static_cast<int>(chance::device() % 1000000000) + 1;
    int next = pool.back();
    pool.pop_back();
    return next;
}

// It grows in the first half of every 0.2 s, by one number a step.
void growRands() {
    constexpr int period = 12, growing = 6;  // steps
    constexpr std::size_t full = 500;
    phase = (phase + 1) % period;
    auto& pool = rands();
    if (phase >= growing || pool.size() >= full) return;

    chance::srand(static_cast<std::uint32_t>(clock::processorClock()));
    int value = chance::rand(), place = chance::rand();
    auto at = pool.empty() ? 0 : place % static_cast<int>(pool.size());
    pool.insert(pool.begin() + at, value);
}

void beginRandsAnew() {
    rands().clear();
    phase = 0;
}
