#include "engine/chance.h"

#include <random>

namespace engine::chance {

namespace {

// A counter, well mixed: cheap to seed, which the game does many times a second, and good from the first draw on.
struct Source {
    std::uint64_t state;
    std::uint32_t next() {
        std::uint64_t z = state += 0x9e3779b97f4a7c15u;
        z = (z ^ (z >> 30)) * 0xbf58476d1ce4e5b9u;
        z = (z ^ (z >> 27)) * 0x94d049bb133111ebu;
        return static_cast<std::uint32_t>((z ^ (z >> 31)) >> 32);
    }
};

Source drawn{1}, fixedDevice{0};
bool deviceIsFixed = false;

}  // namespace

int rand() { return static_cast<int>(drawn.next() >> 1); }

void srand(std::uint32_t seed) { drawn.state = seed; }

std::uint32_t device() {
    if (deviceIsFixed) return fixedDevice.next();
    static std::random_device source;
    return source();
}

void fix(std::uint32_t seed) {
    srand(seed);
    fixedDevice.state = ~static_cast<std::uint64_t>(seed);
    deviceIsFixed = true;
}

}  // namespace engine::chance
