// The only way to chance. After fix() every source repeats exactly.
#pragma once

#include <cstddef>
#include <cstdint>
#include <iterator>
#include <utility>

namespace engine::chance {

// The C library's generator as the game knows it: 0 to 2147483647, the same sequence on every machine.
int rand();
void srand(std::uint32_t seed);

// Any order, each as likely. So the first n elements are n that were drawn without putting one back.
template <typename List>
void shuffle(List& list) {
    using std::swap;
    for (auto left = std::size(list); left > 1; --left)
        swap(list[left - 1], list[static_cast<std::size_t>(rand()) % left]);
}

// The device's random source.
std::uint32_t device();

// Makes the device's source repeatable too, and seeds rand().
void fix(std::uint32_t seed);

}  // namespace engine::chance
