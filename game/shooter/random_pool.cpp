/*
 * Hands out whole numbers: those queued in a shared pool first, taken from its end, and freshly
 * seeded random ones once it is empty.
 */
#include "game/shooter/random_pool.h"

#include "engine/chance.h"

#include <random>

std::vector<int>& rands() {
    static std::vector<int> pool;
    return pool;
}

int getDefinition() {
    auto& pool = rands();
    if (pool.empty()) {
        std::mt19937 source(engine::chance::device());
        return static_cast<int>(source() % 1000000000) + 1;
    }
    int next = pool.back();
    pool.pop_back();
    return next;
}
