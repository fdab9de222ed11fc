/*
 * Reads and writes whole numbers joined by stars. An empty text gives no numbers, not a single 0,
 * and appending to "5" continues it as "5*3".
 */
#include "game/shell/number_list.h"

#include "game/shell/values.h"

std::vector<int> numbersIn(std::string_view text) {
    std::vector<int> numbers;
    if (text.empty()) return numbers;
    for (const auto& piece : DislikeString(text, "*", false)) numbers.push_back(numberAtStart(piece));
    return numbers;
}

void append(std::string& text, const std::vector<int>& numbers) {
    for (int number : numbers) text += (text.empty() ? "" : "*") + std::to_string(number);
}
