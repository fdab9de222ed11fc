// Lists of numbers as the merge board stores them: "3*0*17".
#pragma once

#include "game/shell/values.h"

#include <initializer_list>
#include <string>
#include <vector>

// A single piece is no list.
inline std::vector<int> numbersIn(const std::string& text) {
    std::vector<int> numbers;
    const auto pieces = DislikeString(text, "*", false);
    if (pieces.size() < 2) return numbers;
    for (const auto& piece : pieces) numbers.push_back(numberAtStart(piece));
    return numbers;
}

inline void append(std::string& text, std::initializer_list<int> numbers) {
    for (int number : numbers) text += (text.empty() ? "" : "*") + std::to_string(number);
}
