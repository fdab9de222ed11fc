// Sums in the braces of drawings and layouts: "width/2 - sin(a)*12". Angles are in degrees. scatter(n) is a number from
// 0 to 1 that looks drawn by chance but is the same for the same n: stars and petals stay where they are.
#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>

using NamedValues = std::map<std::string, std::string, std::less<>>;

// Empty when it is no sum; `fault`, where wanted, then says why.
std::optional<double> sumOf(std::string_view text, const NamedValues& values, std::string* fault = nullptr);

bool isNumber(const std::string& text);
std::string shortNumber(double value);  // at most three decimals
