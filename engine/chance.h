// The only way to chance. After fix() every source repeats exactly.
#pragma once

#include <cstdint>

namespace engine::chance {

// The C library's generator as the game knows it: 0 to 2147483647, the same sequence on every machine.
int rand();
void srand(std::uint32_t seed);

// The device's random source.
std::uint32_t device();

// Makes the device's source repeatable too, and seeds rand().
void fix(std::uint32_t seed);

}  // namespace engine::chance
