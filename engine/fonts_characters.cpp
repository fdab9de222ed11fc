/*
 * Turns UTF-8 into code points and back, and tells which neighbouring characters must stay
 * together and which ones end a word. decode gives either the whole text or nothing. The two tests
 * look at decoded characters, not bytes, and keep no state.
 */
#include "engine/fonts.h"

#include <hb.h>

namespace engine {

std::optional<std::u32string> decode(std::string_view utf8) {
    std::u32string text;
    // A character takes at least one byte, so this is always room enough.
    text.reserve(utf8.size());
    for (std::size_t i = 0; i < utf8.size();) {
        auto first = static_cast<unsigned char>(utf8[i++]);
        if (first < 0x80) {
            text += first;
            continue;
        }
        // Stray continuation bytes, 0x80 to 0xbf, get 1 here too and are refused below.
        int more = first >= 0xf0 ? 3 : first >= 0xe0 ? 2 : 1;
        // Indexed by the number of following bytes. A smaller value was written longer than
        // needed, as c0 80 for 0, and is refused.
        static constexpr char32_t smallest[] = {0, 0x80, 0x800, 0x10000};
        // Keeps the 5, 4 or 3 value bits of the first byte. For e2 82 ac, c is 2, then 0x82, then
        // 0x20ac.
        char32_t c = first & (0x3f >> more);
        // i already stands behind the first byte, so this keeps the loop below from reading past
        // the end.
        if (first < 0xc0 || first >= 0xf8 || i + more > utf8.size()) return std::nullopt;
        for (int k = 0; k < more; ++k) {
            auto next = static_cast<unsigned char>(utf8[i++]);
            if ((next & 0xc0) != 0x80) return std::nullopt;
            c = c << 6 | (next & 0x3f);
        }
        if (c < smallest[more] || c > 0x10ffff || (c >= 0xd800 && c < 0xe000)) return std::nullopt;
        text += c;
    }
    return text;
}

std::string encode(std::u32string_view text) {
    std::string utf8;
    for (char32_t c : text) {
        auto tail = [&](int shift) { utf8 += static_cast<char>(0x80 | ((c >> shift) & 0x3f)); };
        if (c < 0x80) {
            utf8 += static_cast<char>(c);
        } else if (c < 0x800) {
            utf8 += static_cast<char>(0xc0 | c >> 6);
            tail(0);
        } else if (c < 0x10000) {
            utf8 += static_cast<char>(0xe0 | c >> 12);
            tail(6);
            tail(0);
        } else {
            utf8 += static_cast<char>(0xf0 | c >> 18);
            tail(12);
            tail(6);
            tail(0);
        }
    }
    return utf8;
}

bool belongTogether(char32_t before, char32_t after) {
    static constexpr std::u32string_view Stackers = U"\u1039\u17d2\u200d";  // join the next letter to theirs
    static constexpr std::u32string_view Openers = U"([{«“‘「『（【《";
    // Also the mark after a Tibetan syllable, and signs that repeat or lengthen what stands before them.
    static constexpr std::u32string_view Closers =
        U" )]}»”’」』）】》!?.,:;%…！？。，、；：\u0f0b\u0f0d\u104a\u104b\u17d4\u0e46\u0ec6ーっゃゅょッャュョ";
    if ((before >= 0xe40 && before <= 0xe44) || (before >= 0xec0 && before <= 0xec4))
        return true;  // vowels written first
    if (after == 0xe30 || after == 0xe32 || after == 0xe33 || after == 0xe45 || after == 0xeb0 || after == 0xeb2 ||
        after == 0xeb3)
        return true;  // and those written last
    if (Stackers.find(before) != Stackers.npos || Openers.find(before) != Openers.npos) return true;
    if (Closers.find(after) != Closers.npos) return true;
    // Catches combining marks and invisible format characters that the lists above do not name.
    switch (hb_unicode_general_category(hb_unicode_funcs_get_default(), after)) {
        case HB_UNICODE_GENERAL_CATEGORY_SPACING_MARK:
        case HB_UNICODE_GENERAL_CATEGORY_NON_SPACING_MARK:
        case HB_UNICODE_GENERAL_CATEGORY_ENCLOSING_MARK:
        case HB_UNICODE_GENERAL_CATEGORY_FORMAT:
            return true;
        default:
            return false;
    }
}

bool endsWord(char32_t character) {
    return std::u32string_view(U" \u200b!?.,:;…！？。，、；：\u0f0b\u0f0d\u104a\u104b\u17d4").find(character) !=
           std::u32string_view::npos;
}

}  // namespace engine
