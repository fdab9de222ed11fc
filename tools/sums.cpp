/*
 * Works out a sum given as text, such as "2*(w+1)", with names replaced by the caller's values.
 * The reading goes down by rank: terms asks factors for its operands, factors asks single, and a
 * bracket leads back to terms. They all take their text from the front of one shared rest. The
 * first fault is kept and empties that rest, so every loop runs out and the caller gets no number.
 */
#include "tools/sums.h"

#include <algorithm>
#include <cctype>
#include <cmath>
#include <cstdint>
#include <cstdio>
#include <cstdlib>

namespace {

bool isWord(char c) { return std::isalnum(static_cast<unsigned char>(c)) || c == '_' || c == '.'; }

double scatter(double x) {
    auto bits = static_cast<std::uint32_t>(static_cast<std::int64_t>(std::llround(x * 16))) * 2654435761u;
    bits = (bits ^ (bits >> 15)) * 2246822519u;
    bits = (bits ^ (bits >> 13)) * 3266489917u;
    return ((bits ^ (bits >> 16)) & 0xFFFFFF) / double(0x1000000);
}

class Sum {
public:
    // Neither the text nor the values are copied, so both must outlive the Sum.
    Sum(std::string_view text, const NamedValues& values) : rest_(text), values_(values) {}

    std::optional<double> value() {
        double result = terms();
        skip();
        if (!rest_.empty()) complain("what stands at \"" + std::string(rest_) + "\"?");
        return fault.empty() ? std::optional(result) : std::nullopt;
    }
    std::string fault;

private:
    void complain(const std::string& what) {
        if (fault.empty()) fault = what;
        rest_ = {};
    }
    // If only blanks are left, the search returns npos, which min turns into the whole length.
    void skip() { rest_.remove_prefix(std::min(rest_.find_first_not_of(' '), rest_.size())); }
    bool take(char c) {
        skip();
        if (rest_.empty() || rest_[0] != c) return false;
        rest_.remove_prefix(1);
        return true;
    }
    // Comparisons rank with plus and minus, go from left to right and give 1 or 0: "1+2<4" is 1,
    // but "3>2+5" is (3>2)+5 = 6.
    double terms() {
        double left = factors();
        for (;;) {
            if (take('+'))
                left += factors();
            else if (take('-'))
                left -= factors();
            else if (take('<'))
                left = left < factors();
            else if (take('>'))
                left = left > factors();
            else
                return left;
        }
    }
    double factors() {
        double left = single();
        for (;;) {
            if (take('*'))
                left *= single();
            else if (take('/'))
                left /= single();
            else if (take('%'))
                left = std::fmod(left, single());
            else
                return left;
        }
    }
    double inBrackets() {
        double inner = terms();
        if (!take(')')) complain("a bracket is open");
        return inner;
    }
    double single() {
        if (take('-')) return -single();
        if (take('(')) return inBrackets();
        auto end = std::find_if_not(rest_.begin(), rest_.end(), isWord);
        std::string word(rest_.begin(), end);
        rest_.remove_prefix(word.size());
        if (!isNumber(word) && take('(')) return function(word, inBrackets());
        // A value must itself be a plain number; it is not worked out as a sum.
        if (auto known = values_.find(word); known != values_.end()) word = known->second;
        if (!isNumber(word)) complain("\"" + word + "\" is no number");
        return std::strtod(word.c_str(), nullptr);
    }
    // Angles are in degrees: sin(30) is 0.5.
    double function(const std::string& name, double x) {
        constexpr double degree = 3.14159265358979323846 / 180;
        if (name == "sin") return std::sin(x * degree);
        if (name == "cos") return std::cos(x * degree);
        if (name == "sqrt") return std::sqrt(x);
        if (name == "floor") return std::floor(x);
        if (name == "scatter") return scatter(x);
        complain("there is no function \"" + name + "\" (sin, cos, sqrt, floor, scatter)");
        return 0;
    }

    std::string_view rest_;
    const NamedValues& values_;
};

}  // namespace

std::optional<double> sumOf(std::string_view text, const NamedValues& values, std::string* fault) {
    Sum sum(text, values);
    auto result = sum.value();
    if (fault) *fault = sum.fault;
    return result;
}

bool isNumber(const std::string& text) {
    char* end = nullptr;
    std::strtod(text.c_str(), &end);
    return !text.empty() && *end == 0;
}

// At most three decimals, without zeros at the end: 1.5 gives "1.5", and 100 gives "100", because
// the trimming stops at the point. A tiny negative number such as -0.0001 would end as "-0" and
// becomes "0".
std::string shortNumber(double value) {
    char text[32];
    std::snprintf(text, sizeof text, "%.3f", value);
    std::string trimmed = text;
    trimmed.erase(trimmed.find_last_not_of('0') + 1);
    if (trimmed.back() == '.') trimmed.pop_back();
    return trimmed == "-0" ? "0" : trimmed;
}
