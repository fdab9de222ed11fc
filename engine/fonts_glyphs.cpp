/*
 * Finds or makes the picture of a glyph at a given size and thickness. On a miss, FreeType renders
 * the outline, or a hollow box is painted when there is no face; the grey result is then turned
 * into white pixels with an empty rim and copied to a free spot on a shared page. Pages and
 * pictures are never freed or moved, so callers may keep pointers to both.
 */
#include "engine/fonts_glyphs.h"

#include "engine/fonts_face.h"

#include FT_GLYPH_H
#include FT_STROKER_H

#include <cmath>
#include <map>
#include <tuple>

namespace engine {

namespace {

constexpr int kPageSide = 1024;
constexpr int kGap = 1;  // empty pixels around each glyph: its neighbours must not shine through

float density = 1;

struct Spot {
    const PixelPage* page;
    int x, y;
};

// Fills pages row by row; a glyph goes into the first row that is high enough and not much too high.
Spot reserve(int width, int height, std::span<const std::uint32_t> pixels) {
    struct Row {
        int page, y, height, used;
    };
    // The vector may grow, but each page stays at its address, which the pictures hold.
    static auto& pages = *new std::vector<std::unique_ptr<PixelPage>>;
    static auto& rows = *new std::vector<Row>;
    // Starts out as full, so the first glyph opens the first page.
    static int below = kPageSide;  // where the next row of the last page starts

    // For height 20, rows from 20 to 29 will do; in a higher one too much would be wasted.
    auto row = std::find_if(rows.begin(), rows.end(), [&](const Row& r) {
        return r.height >= height && r.height <= height + height / 4 + 4 && r.used + width <= kPageSide;
    });
    if (row == rows.end()) {
        if (below + height > kPageSide) {
            pages.push_back(std::make_unique<PixelPage>(kPageSide, kPageSide));
            below = 0;
        }
        // Some spare height lets slightly taller glyphs share the row: 20 makes a row of 22, which
        // then takes heights from 15 to 22. The check above ensures that the cut at the page's end
        // still leaves `height`.
        int roomy = std::min(height + height / 8, kPageSide - below);
        row = rows.insert(rows.end(), {static_cast<int>(pages.size()) - 1, below, roomy, 0});
        below += roomy;
    }
    PixelPage& page = *pages[static_cast<std::size_t>(row->page)];
    page.write(row->used, row->y, width, height, pixels);
    Spot spot{&page, row->used, row->y};
    row->used += width;
    return spot;
}

GlyphPicture store(const FT_Bitmap& bitmap, int left, int top) {
    int width = static_cast<int>(bitmap.width) + 2 * kGap, height = static_cast<int>(bitmap.rows) + 2 * kGap;
    // A space has no bitmap; it gets a picture without a page, and so does a glyph larger than a
    // page.
    if (!bitmap.width || !bitmap.rows || width > kPageSide || height > kPageSide) return {};
    std::vector<std::uint32_t> pixels(static_cast<std::size_t>(width * height));
    for (int y = 0; y < static_cast<int>(bitmap.rows); ++y)
        for (int x = 0; x < static_cast<int>(bitmap.width); ++x)
            pixels[static_cast<std::size_t>((y + kGap) * width + x + kGap)] =
                bitmap.buffer[y * bitmap.pitch + x] * 0x01010101u;  // premultiplied white
    Spot spot = reserve(width, height, pixels);
    auto part = [](int pixel) { return static_cast<float>(pixel) / kPageSide; };
    // `top` is the bitmap's upper edge above the baseline, while the box starts at its lower edge:
    // with 10 rows and top 8, y is 8 + 1 - 12 = -3, gap included.
    return {spot.page,
            {static_cast<float>(left - kGap), static_cast<float>(top + kGap - height), static_cast<float>(width),
             static_cast<float>(height)},
            part(spot.x),
            part(spot.y),
            part(spot.x + width),
            part(spot.y + height)};
}

GlyphPicture drawGlyph(const Face& face, unsigned index, int pixels, float grown) {
    FT_Face drawer = face.handles()->drawer;
    // FreeType counts in 1/64 points; at 72 dpi a point is a pixel.
    FT_Set_Char_Size(drawer, 0, std::lround(static_cast<float>(pixels) * face.scale() * 64), 72, 72);
    FT_Glyph glyph = nullptr;
    // Embedded bitmaps are left out because the stroker needs an outline.
    if (FT_Load_Glyph(drawer, index, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP) || FT_Get_Glyph(drawer->glyph, &glyph))
        return {};
    // Also in 1/64 pixels. A face with `bolder` above 0 is thickened even when `grown` is 0.
    long radius = std::lround((grown + face.bolder() * static_cast<float>(pixels)) * 64);
    if (radius > 0) {
        static FT_Stroker stroker = [] {
            FT_Stroker made = nullptr;
            FT_Stroker_New(freetype(), &made);
            return made;
        }();
        FT_Stroker_Set(stroker, radius, FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
        // Takes the outer border only, which when filled is the whole letter grown by the radius.
        // The old glyph is freed and replaced.
        FT_Glyph_StrokeBorder(&glyph, stroker, false, true);
    }
    GlyphPicture picture;
    // Replaces the glyph only on success, so the one call to FT_Done_Glyph is right either way.
    if (!FT_Glyph_To_Bitmap(&glyph, FT_RENDER_MODE_NORMAL, nullptr, true)) {
        auto* drawn = reinterpret_cast<FT_BitmapGlyph>(glyph);
        picture = store(drawn->bitmap, drawn->left, drawn->top);
    }
    FT_Done_Glyph(glyph);
    return picture;
}

// Stands for a character that no font has: a hollow box.
GlyphPicture drawBox(int pixels, float grown) {
    int more = static_cast<int>(std::ceil(grown)), line = std::max(1, pixels / 12);
    int width = pixels / 2 + 2 * more, height = pixels * 2 / 3 + 2 * more;
    std::vector<unsigned char> gray(static_cast<std::size_t>(width * height), 255);
    // The frame grows outwards and inwards: at 24 pixels its line is 2 thick, and with `more` 2 it
    // is 6.
    int rim = line + 2 * more;
    for (int y = rim; y < height - rim; ++y)
        for (int x = rim; x < width - rim; ++x) gray[static_cast<std::size_t>(y * width + x)] = 0;
    FT_Bitmap bitmap{};
    bitmap.width = static_cast<unsigned>(width);
    bitmap.rows = static_cast<unsigned>(height);
    bitmap.pitch = width;
    bitmap.buffer = gray.data();
    return store(bitmap, pixels / 20 - more, height - more);
}

}  // namespace

const GlyphPicture& glyphPicture(const PlacedGlyph& glyph, int pixels, float grown) {
    using Key = std::tuple<const Face*, unsigned, int, int>;
    static auto& known = *new std::map<Key, GlyphPicture>;
    // Quarter pixels are fine enough: 1.0 and 1.1 share the picture drawn first. Failures are
    // remembered too, as empty pictures.
    auto [at, isNew] = known.try_emplace({glyph.face, glyph.glyph, pixels, static_cast<int>(std::lround(grown * 4))});
    if (isNew) at->second = glyph.face ? drawGlyph(*glyph.face, glyph.glyph, pixels, grown) : drawBox(pixels, grown);
    return at->second;
}

void setPixelsPerPoint(float pixels) { density = std::clamp(pixels, 0.25f, 4.0f); }
float pixelsPerPoint() { return density; }

}  // namespace engine
