/*
 * Reads a hex colour, writing the result only once all its digit pairs have parsed.
 */
#include "engine/geometry.h"

#include <charconv>

namespace engine {

bool parseColor(std::string_view text, Color& out) {
    if ((text.size() != 7 && text.size() != 9) || text[0] != '#') return false;
    std::uint8_t channels[4] = {0, 0, 0, 255};
    for (std::size_t i = 0; i * 2 + 1 < text.size(); ++i) {
        const char* digits = text.data() + i * 2 + 1;
        auto [end, error] = std::from_chars(digits, digits + 2, channels[i], 16);
        // from_chars reads "1g" as 1 without an error, so `end` must be compared too.
        if (error != std::errc() || end != digits + 2) return false;
    }
    out = {channels[0], channels[1], channels[2], channels[3]};
    return true;
}

}  // namespace engine
