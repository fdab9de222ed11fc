/*
 * Lays out a text and draws it as quads from shared glyph pictures, in two steps that run only
 * when needed. shape() turns the text into glyph positions in points; findLetters() then fetches
 * pictures for the size on the screen. Setters that change the layout clear `shaped`, setOutline
 * clears just `pixels`, and colours need neither, as they are applied while drawing. Both size()
 * and draw() bring the layout up to date first.
 */
#include "engine/label.h"

#include "engine/fonts_glyphs.h"

namespace engine {

namespace {

constexpr float kDrop = 0.6f;  // of the outline's width: how much lower it hangs

struct Letter {
    const GlyphPicture* picture;
    Rect box;  // in the label, in points
};

// Small numbers of sizes: a text that swells or shrinks for a moment needs no new letters for each step.
float sharpness(const Transform& at) {
    // The length of the transform's second column tells how far a unit of height is stretched, and
    // a turn in the plane does not change it. A scale of 1.2 still uses the letters for 1, while
    // 1.8 uses those for 2.
    float scale = std::hypot(at.m[1], at.m[5]);
    return scale < 0.55f ? 0.5f : scale > 1.5f ? 2 : 1;
}

}  // namespace

struct Label::State {
    std::string text, font{WesternFont};
    float points = 40, outlineWidth = 0;
    Color color, outline{0, 0, 0, 255};
    bool greyOutline = false;
    Align align = Align::Center;

    // Made from the above when asked for.
    bool shaped = false;
    Size size;
    std::vector<PlacedGlyph> glyphs;  // in points
    int pixels = 0;                   // the font size that the letters are drawn for; 0: none yet
    std::vector<Letter> outlines, letters;

    void shape();
    void findLetters(int wanted);
};

void Label::State::shape() {
    if (shaped) return;
    shaped = true;
    // The letters were placed from the old glyphs, so findLetters has to make them again.
    pixels = 0;
    size = {};
    glyphs.clear();
    if (text.empty()) return;

    const Font& chain = Font::find(font);
    std::vector<ShapedLine> lines;
    // <= lets a break at the very end count as one more, empty line: "a\n" has two.
    for (std::size_t from = 0; from <= text.size();) {
        std::size_t end = std::min(text.find('\n', from), text.size());
        lines.push_back(chain.shape(std::string_view(text).substr(from, end - from)));
        size.width = std::max(size.width, lines.back().width * points);
        from = end + 1;
    }
    float height = (chain.ascent() + chain.descent()) * points;
    size.height = height * static_cast<float>(lines.size());
    // y points up, so the first line has the highest baseline. With ascent 0.75, descent 0.25 and
    // 40 points, two lines are 80 high and have baselines at 50 and 10.
    float base = size.height - chain.ascent() * points;
    for (const ShapedLine& line : lines) {
        float room = size.width - line.width * points;
        float left = align == Align::Left ? 0 : align == Align::Center ? room / 2 : room;
        for (const PlacedGlyph& glyph : line.glyphs)
            glyphs.push_back({glyph.face, glyph.glyph, left + glyph.x * points, base + glyph.y * points});
        base -= height;
    }
}

void Label::State::findLetters(int wanted) {
    if (pixels == wanted) return;
    pixels = wanted;
    outlines.clear();
    letters.clear();
    // Points per pixel of the picture: 40 points drawn with 80 pixels give 0.5, so an outline of 3
    // points is asked for as 6 pixels.
    float point = points / static_cast<float>(pixels);
    auto add = [&](std::vector<Letter>& to, const PlacedGlyph& glyph, float grown, float drop) {
        const GlyphPicture& picture = glyphPicture(glyph, pixels, grown / point);
        // Spaces have moved the glyphs after them already and need no quad.
        if (!picture.page) return;
        const Rect& box = picture.box;
        to.push_back(
            {&picture,
             {glyph.x + box.x * point, glyph.y - drop + box.y * point, box.width * point, box.height * point}});
    };
    for (const PlacedGlyph& glyph : glyphs) {
        if (outlineWidth > 0) add(outlines, glyph, outlineWidth, outlineWidth * kDrop);
        add(letters, glyph, 0, 0);
    }
}

Label::Label() : state_(std::make_unique<State>()) {}
Label::~Label() = default;

void Label::setText(std::string_view utf8) {
    if (state_->text == utf8) return;
    state_->text = utf8;
    state_->shaped = false;
}
const std::string& Label::text() const { return state_->text; }

void Label::setFont(std::string_view file) {
    if (file.empty()) file = WesternFont;
    if (state_->font == file) return;
    state_->font = file;
    state_->shaped = false;
}
const std::string& Label::font() const { return state_->font; }

void Label::setFontSize(float points) {
    // Keeps the size above zero, whatever the layout asks for.
    state_->points = std::max(points, 1.0f);
    state_->shaped = false;
}

void Label::setTextColor(Color color) { state_->color = color; }

void Label::setOutline(Color color, float width) {
    state_->outline = color;
    state_->outlineWidth = width;
    // An outline leaves size() as it is, so only the pictures are fetched anew.
    state_->pixels = 0;
}

void Label::setOutlineGrey(bool grey) { state_->greyOutline = grey; }

void Label::setAlign(Align align) {
    state_->align = align;
    state_->shaped = false;
}

Size Label::size() const {
    state_->shape();
    return state_->size;
}

void Label::draw(Painter& painter, const Transform& at, Color tint) const {
    state_->shape();
    if (state_->glyphs.empty()) return;
    // Between 4 and 400 pixels; beyond that the quads stretch or shrink the nearest size. The
    // lower limit also keeps 0 free to mean that nothing is drawn yet.
    state_->findLetters(
        std::clamp(static_cast<int>(std::lround(state_->points * pixelsPerPoint() * sharpness(at))), 4, 400));

    auto put = [&](const std::vector<Letter>& letters, Color color) {
        std::uint32_t packedColor = packed(color * tint);
        for (const Letter& letter : letters) {
            const GlyphPicture& on = *letter.picture;
            const Rect& box = letter.box;
            auto corner = [&](float x, float y, float u, float v) { return vertexAt(at, {x, y}, u, v, packedColor); };
            // The corners run from the lower left with y up, but v grows downwards on the page, so
            // the box's lower edge takes `bottom`.
            painter.quad(*on.page, {corner(box.x, box.y, on.left, on.bottom),
                                    corner(box.x + box.width, box.y, on.right, on.bottom),
                                    corner(box.x + box.width, box.y + box.height, on.right, on.top),
                                    corner(box.x, box.y + box.height, on.left, on.top)});
        }
    };
    Color outline = state_->outline;
    if (state_->greyOutline)
        outline.r = outline.g = outline.b = static_cast<std::uint8_t>((3 * outline.r + 6 * outline.g + outline.b) / 10);
    // All outlines go first, or a letter's outline would cover the edge of the letter before it.
    put(state_->outlines, outline);
    put(state_->letters, state_->color);
}

}  // namespace engine
