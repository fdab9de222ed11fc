/*
 * Turns a line of text into glyphs with places in ems. Font::find() loads a font at its first use
 * and keeps it; Font::shape() decodes the line, asks faceFor() for a face for each character,
 * gathers neighbours of equal face, direction and script into runs, puts the runs in the order
 * seen and has append() shape them with HarfBuzz one after another. A glyph number means something
 * only together with its face.
 */
#include "engine/fonts.h"

#include "engine/files.h"
#include "engine/fonts_face.h"
#include "engine/log.h"

#include <fribidi.h>

#include <algorithm>
#include <cstdio>
#include <map>
#include <sstream>

namespace engine {

FT_Library freetype() {
    static FT_Library library = [] {
        FT_Library made = nullptr;
        FT_Init_FreeType(&made);
        return made;
    }();
    return library;
}

Face::Face(std::string file, float scale, float bolder) : file_(std::move(file)), scale_(scale), bolder_(bolder) {}
Face::~Face() = default;

Face::Handles::~Handles() {
    // The font data is freed after this body has run, so both libraries let go of it first.
    hb_font_destroy(shaper);
    if (drawer) FT_Done_Face(drawer);
}

Face::Handles* Face::handles() const {
    if (opened_) return handles_.get();
    // Set before trying, so a file that fails is complained about once and gives null from then
    // on.
    opened_ = true;
    auto content = files::read(file_);
    if (!content) {
        log::complain("font " + file_ + " cannot be read");
        return nullptr;
    }
    auto opening = std::make_unique<Handles>();
    // FreeType and HarfBuzz read these bytes in place, without a copy, so they are moved to their
    // lasting home before either gets a pointer.
    opening->content = std::move(*content);
    const std::string& bytes = opening->content;
    if (FT_New_Memory_Face(freetype(), reinterpret_cast<const FT_Byte*>(bytes.data()),
                           static_cast<FT_Long>(bytes.size()), 0, &opening->drawer) ||
        !FT_IS_SCALABLE(opening->drawer)) {
        log::complain("font " + file_ + " is damaged");
        return nullptr;
    }
    hb_blob_t* blob =
        hb_blob_create(bytes.data(), static_cast<unsigned>(bytes.size()), HB_MEMORY_MODE_READONLY, nullptr, nullptr);
    hb_face_t* face = hb_face_create(blob, 0);
    opening->shaper = hb_font_create(face);
    opening->unitsPerEm = static_cast<float>(std::max(1u, hb_face_get_upem(face)));
    // Gives up only this function's own hold: the font keeps the face, and the face keeps the
    // data.
    hb_face_destroy(face);
    hb_blob_destroy(blob);
    handles_ = std::move(opening);
    return handles_.get();
}

bool Face::has(char32_t character) const {
    hb_codepoint_t glyph;
    return handles() && hb_font_get_nominal_glyph(handles()->shaper, character, &glyph);
}

// --- the chains ---

namespace {

// Shared by all chains; kept for the life of the process, because labels point to them.
const Face* sharedFace(const std::string& file, float scale, float bolder) {
    static auto& faces = *new std::map<std::string, std::unique_ptr<Face>>;
    auto& face = faces[file];
    if (!face) face = std::make_unique<Face>(file, scale, bolder);
    return face.get();
}

}  // namespace

// A chain is a text: "fonts ASCENT DESCENT", then a line "FILE SCALE BOLDER" for each file. Else it is a font itself.
std::unique_ptr<Font> Font::load(std::string_view file) {
    auto content = files::read(file);
    if (!content) return nullptr;
    auto font = std::unique_ptr<Font>(new Font);
    if (!content->starts_with("fonts ")) {
        font->faces_.push_back(sharedFace(std::string(file), 1, 0));
        // A plain font is opened at once, so a bad file shows here; the files of a chain wait
        // until a character is looked for.
        return font->faces_[0]->handles() ? std::move(font) : nullptr;
    }
    std::istringstream lines(content->substr(6));
    lines >> font->ascent_ >> font->descent_;
    std::string face;
    for (float scale, bolder; lines >> face >> scale >> bolder;)
        font->faces_.push_back(sharedFace(face, scale, bolder));
    return font;
}

const Font& Font::find(std::string_view file) {
    static auto& fonts = *new std::map<std::string, std::unique_ptr<Font>, std::less<>>;
    auto known = fonts.find(file);
    if (known == fonts.end()) {
        known = fonts.emplace(std::string(file), load(file)).first;
        if (!known->second) log::complain("font " + std::string(file) + " cannot be used");
    }
    if (known->second) return *known->second;
    static const Font nothing;
    // Without the western font an empty one is returned, whose characters all become boxes. The
    // comparison also ends the recursion.
    return file == WesternFont ? nothing : find(WesternFont);
}

// --- shaping ---

namespace {

struct Run {
    std::size_t from, count;
    const Face* face;
    hb_script_t script;
    FriBidiLevel level;
};

bool clings(char32_t c) {  // belongs to what stands before it, whatever that is
    if (c == ' ' || c == 0xa0) return true;
    auto category = hb_unicode_general_category(hb_unicode_funcs_get_default(), c);
    return category == HB_UNICODE_GENERAL_CATEGORY_NON_SPACING_MARK ||
           category == HB_UNICODE_GENERAL_CATEGORY_SPACING_MARK || category == HB_UNICODE_GENERAL_CATEGORY_FORMAT;
}

bool isReal(hb_script_t script) {
    return script != HB_SCRIPT_COMMON && script != HB_SCRIPT_INHERITED && script != HB_SCRIPT_UNKNOWN;
}

std::vector<FriBidiLevel> directions(const std::u32string& text) {
    std::vector<FriBidiLevel> levels(text.size(), 0);
    // Hebrew, the first block that runs to the left, starts at 0x590; text wholly below it stays
    // at level 0.
    if (std::all_of(text.begin(), text.end(), [](char32_t c) { return c < 0x590; })) return levels;
    std::vector<FriBidiChar> chars(text.begin(), text.end());
    auto count = static_cast<FriBidiStrIndex>(chars.size());
    std::vector<FriBidiCharType> types(chars.size());
    std::vector<FriBidiBracketType> brackets(chars.size());
    fribidi_get_bidi_types(chars.data(), count, types.data());
    fribidi_get_bracket_types(chars.data(), count, types.data(), brackets.data());
    FriBidiParType paragraph = FRIBIDI_PAR_ON;
    bool done = fribidi_get_par_embedding_levels_ex(types.data(), brackets.data(), count, &paragraph, levels.data());
    if (!done) std::fill(levels.begin(), levels.end(), FriBidiLevel{0});  // out of memory: as written
    return levels;
}

// Runs of the highest level are turned round first, then those of the next lower one with them, down to level 1.
void orderAsSeen(std::vector<Run>& runs) {
    FriBidiLevel highest = 0;
    for (const Run& run : runs) highest = std::max(highest, run.level);
    // Levels 0 1 2 1 0 for runs A B C D E: level 2 turns C alone, level 1 turns B C D, which gives
    // A D C B E.
    for (int level = highest; level > 0; --level)
        for (auto from = runs.begin(); from != runs.end();) {
            auto to = std::find_if(from, runs.end(), [&](const Run& run) { return run.level < level; });
            std::reverse(from, to);
            from = to == runs.end() ? to : to + 1;
        }
}

void append(const Run& run, const std::u32string& text, ShapedLine& line) {
    Face::Handles* handles = run.face ? run.face->handles() : nullptr;
    if (!handles) {
        for (std::size_t i = 0; i < run.count; ++i, line.width += 0.6f)
            line.glyphs.push_back({nullptr, 0, line.width, 0});
        return;
    }
    // One buffer serves every call, so two threads must not shape at once.
    static hb_buffer_t* buffer = hb_buffer_create();
    hb_buffer_reset(buffer);
    // The whole text goes in with the run marked, so letters at the run's edges can take their
    // shape with regard to their neighbours.
    hb_buffer_add_utf32(buffer, reinterpret_cast<const std::uint32_t*>(text.data()), static_cast<int>(text.size()),
                        static_cast<unsigned>(run.from), static_cast<int>(run.count));
    // Odd levels run to the left. HarfBuzz returns the glyphs from left to right in either case,
    // so orderAsSeen() turns only whole runs.
    hb_buffer_set_direction(buffer, run.level % 2 ? HB_DIRECTION_RTL : HB_DIRECTION_LTR);
    hb_buffer_set_script(buffer, isReal(run.script) ? run.script : HB_SCRIPT_LATIN);
    hb_buffer_set_language(buffer, HB_LANGUAGE_INVALID);
    hb_shape(handles->shaper, buffer, nullptr, 0);
    unsigned count = 0;
    const hb_glyph_info_t* glyphs = hb_buffer_get_glyph_infos(buffer, &count);
    const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer, &count);
    // Places come in font units: an advance of 500 at 1000 units per em and scale 1.2 gives 0.6
    // em.
    float unit = run.face->scale() / handles->unitsPerEm;
    for (unsigned i = 0; i < count; ++i) {
        line.glyphs.push_back({run.face, glyphs[i].codepoint,
                               line.width + static_cast<float>(places[i].x_offset) * unit,
                               static_cast<float>(places[i].y_offset) * unit});
        line.width += static_cast<float>(places[i].x_advance) * unit;
    }
}

}  // namespace

const Face* Font::faceFor(char32_t character, const Face* before) const {
    // Keeps a space or mark in the run of the letter before it. A mark beyond 0xff stays even if
    // the face lacks it, since from another font it could not be shaped together with its letter;
    // a space must be in the face.
    if (before && clings(character) && (before->has(character) || character > 0xff)) return before;
    for (const Face* face : faces_)
        if (face->has(character)) return face;
    char code[16];
    std::snprintf(code, sizeof code, "U+%04X", static_cast<unsigned>(character));
    log::complain(std::string("no font has the character ") + code + " (" + encode({&character, 1}) + ")");
    return nullptr;
}

ShapedLine Font::shape(std::string_view utf8) const {
    ShapedLine line;
    auto decoded = decode(utf8);
    if (!decoded) {
        log::complain("a text is no UTF-8: " + std::string(utf8));
        return line;
    }
    std::u32string& text = *decoded;
    // Both removals come before directions(), whose levels are matched to the characters by
    // position.
    std::erase_if(text, [](char32_t c) { return c < 0x20; });
    // For nothing but spaces the search gives npos, and npos + 1 is 0, so all is erased.
    text.erase(text.find_last_not_of(U' ') + 1);

    std::vector<FriBidiLevel> levels = directions(text);
    std::vector<Run> runs;
    const Face* face = nullptr;
    for (std::size_t i = 0; i < text.size(); ++i) {
        face = faceFor(text[i], face);
        hb_script_t script = hb_unicode_script(hb_unicode_funcs_get_default(), text[i]);
        if (!runs.empty()) {
            Run& last = runs.back();
            // Signs and digits without a script of their own fit any run. When "(" comes before a
            // Greek letter of the same face and level, the run begins as common and turns Greek
            // with the letter, so the two are shaped together.
            bool sameScript = !isReal(script) || !isReal(last.script) || script == last.script;
            if (last.face == face && last.level == levels[i] && sameScript) {
                ++last.count;
                if (isReal(script)) last.script = script;
                continue;
            }
        }
        runs.push_back({i, 1, face, script, levels[i]});
    }
    orderAsSeen(runs);
    for (const Run& run : runs) append(run, text, line);
    return line;
}

}  // namespace engine
