// The words of played scripts: how a line is read, and how values stand in it.
#pragma once

#include <charconv>
#include <cstdlib>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

namespace host {

// Why a line did not hold.
struct Broken {
    std::string expected, found;
};

struct Word {
    std::string text;
    bool quoted = false;
};
using Words = std::vector<Word>;

Words split(const std::string& line);  // without its comment

// False when it is none; then `number` keeps its value.
template <class T>
bool parse(const Word& word, T& number) {
    const char *start = word.text.data(), *end = start + word.text.size();
    if (word.quoted || word.text.empty()) return false;
    if constexpr (std::is_floating_point_v<T>) {  // not every library's from_chars knows these
        char* stopped = nullptr;
        const double read = std::strtod(start, &stopped);
        if (stopped == end) number = static_cast<T>(read);
        return stopped == end;
    } else {
        auto [stopped, error] = std::from_chars(start, end, number);
        return error == std::errc() && stopped == end;
    }
}

template <class T>
T number(const Word& word) {
    T value{};
    if (!parse(word, value)) throw Broken{"a number", word.text};
    return value;
}

std::string quote(std::string_view text);  // as split() reads it
std::string shown(double number);

void setClock(const std::string& time);  // 2026-01-02 12:00:00

// Stored values as scripts write them: 12, 0.5, true, "text". A key may name one slot of a record: game_config[7].
void store(const std::string& key, const Word& value);
std::string stored(const std::string& key);  // "nothing" when there is none
std::string asStored(const Word& value);     // what stored() says once it is stored

}  // namespace host
