// Whole numbers stored as one text: "3*0*17".
#pragma once

#include <string>
#include <string_view>
#include <vector>

std::vector<int> numbersIn(std::string_view text);  // an empty piece, or one that is no number, counts as 0
void append(std::string& text, const std::vector<int>& numbers);
