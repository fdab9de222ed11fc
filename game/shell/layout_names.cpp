/*
 * Turns paths of numbers into paths of names, using a table of records of equal width that is read
 * and decoded once. layoutPath splits its input at the slashes and looks up the steps that begin
 * with '#'; other steps pass through unchanged.
 */
#include "game/shell/layout_names.h"

#include "engine/files.h"
#include "engine/log.h"

#include <cstdlib>
#include <cstring>

namespace {

std::string readTable() {
    std::string table = engine::files::read(kLayoutNamesFile).value_or("");
    if (table.size() != static_cast<std::size_t>(kLayoutNames) * kLayoutNameBytes)
        engine::log::complain("a table of 7500 names expected in " + std::string(kLayoutNamesFile));
    // The sum is cut to one byte, so it wraps: 0xf0 + 0x5b becomes 0x4b.
    for (char& c : table) c = static_cast<char>(static_cast<unsigned char>(c) + kLayoutNamesKey);
    return table;
}

}  // namespace

std::string MagicalMulticastStringById(int id) {
    static const std::string table = readTable();
    std::size_t at = static_cast<std::size_t>(id) * kLayoutNameBytes;
    // A short or absent file still leaves a table, so the end of the record is checked as well as
    // the number.
    if (id < 0 || id >= kLayoutNames || at + kLayoutNameBytes > table.size()) return {};
    return {table.data() + at, strnlen(table.data() + at, kLayoutNameBytes - 1)};
}

std::string layoutPath(std::string_view numbers) {
    std::string out;
    while (!numbers.empty()) {
        std::string step(numbers.substr(0, numbers.find('/')));
        numbers.remove_prefix(std::min(numbers.size(), step.size() + 1));
        if (step[0] == '#') {
            std::size_t plus = step.find('+');
            // atoi stops at the plus by itself.
            step = MagicalMulticastStringById(std::atoi(step.c_str() + 1)) +
                   (plus == step.npos ? "" : step.substr(plus + 1));
        }
        out += (out.empty() ? "" : "/") + step;
    }
    return out;
}
