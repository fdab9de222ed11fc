// A path as one word of a shell's command, whatever its name holds: blanks, apostrophes, dollars.
#pragma once

#include <filesystem>
#include <string>

inline std::string shellWord(const std::filesystem::path& path) {
    std::string word = "'";
    for (char c : path.string()) word += c == '\'' ? std::string("'\\''") : std::string(1, c);
    return word + "'";
}
