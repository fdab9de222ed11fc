// Fonts. A font that the game names is a chain of files: the first that has a character draws it, so any text can stand
// in any font. One way of shaping serves all scripts, also those that join letters, stack marks or run to the left.
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// One font file. Read when the first character is looked for in it.
class Face {
public:
    // scale: how much bigger than written, so that scripts look alike in size. bolder: added on all sides, in ems.
    Face(std::string file, float scale, float bolder);
    ~Face();

    bool has(char32_t character) const;
    float scale() const { return scale_; }
    float bolder() const { return bolder_; }

    struct Handles;
    Handles* handles() const;  // null when the file cannot be used

private:
    std::string file_;
    float scale_, bolder_;
    mutable std::unique_ptr<Handles> handles_;
    mutable bool opened_ = false;
};

// Everything here is in ems: 1 is the font size.
struct PlacedGlyph {
    const Face* face;  // null: no font has this character; a box stands in its place
    unsigned glyph;
    float x, y;
};

struct ShapedLine {
    std::vector<PlacedGlyph> glyphs;
    float width = 0;
};

class Font {
public:
    // A missing font is complained about once; the western font takes its place.
    static const Font& find(std::string_view file);

    ShapedLine shape(std::string_view line) const;  // from left to right as it is seen, without spaces at the end
    float ascent() const { return ascent_; }
    float descent() const { return descent_; }  // below the base line, positive

private:
    static std::unique_ptr<Font> load(std::string_view file);
    const Face* faceFor(char32_t character, const Face* before) const;

    std::vector<const Face*> faces_;
    float ascent_ = 0.95f, descent_ = 0.35f;
};

constexpr std::string_view WesternFont = "scroll/hardlyall_west.ttf";

// --- characters ---
std::optional<std::u32string> decode(std::string_view utf8);  // nothing when it is no UTF-8
std::string encode(std::u32string_view text);
// Whether a line must not end between the two: a letter and its marks, a syllable's parts, a full stop after a word.
bool belongTogether(char32_t before, char32_t after);
bool endsWord(char32_t character);  // a space, also one without width, or a sign that closes a part of the sentence

}  // namespace engine
