#include "game/shell/random_pool.h"

#include "engine/chance.h"

std::vector<int>& rands() {
    static std::vector<int> pool;
    return pool;
}

int getDefinition() {
    auto& pool = rands();
    if (pool.empty()) return static_cast<int>(engine::chance::device() % 1000000000) + 1;
    int next = pool.back();
    pool.pop_back();
    return next;
}
