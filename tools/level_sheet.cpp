/*
 * Paints a grid of levels with cairo and librsvg and writes it as a PNG. drawSheet works out the
 * size from the tallest board, then lets Sheet render the background and all texts as one SVG. The
 * bubbles have to follow, because that background covers the whole picture. Each bubble is a stack
 * of small drawings, and Sheet keeps every one it has rendered, as the same few return many times.
 */
#include "tools/level_sheet.h"

#include "tools/level_kinds.h"
#include "tools/maker.h"
#include "tools/svg_template.h"

#include <librsvg/rsvg.h>

#include <algorithm>
#include <map>
#include <sstream>

namespace levels {
namespace {

// In pixels: a bubble, the distance from row to row, the space around levels, and the room for
// name and note above a board.
constexpr int kBubble = 24, kPitch = 21, kGap = 16, kHead = 36;

// For text between tags: a bare & or < would break the SVG. Quotes may stay, so the result does
// not suit attributes.
std::string safe(const std::string& text) {
    std::string result;
    for (char c : text) result += c == '&' ? "&amp;" : c == '<' ? "&lt;" : std::string(1, c);
    return result;
}

class Sheet {
public:
    Sheet(const std::filesystem::path& pictures, int width, int height)
        : kit_(pictures),
          surface_(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width, height)),
          pen_(cairo_create(surface_)),
          width_(width),
          height_(height) {}
    ~Sheet() {
        for (auto& [call, picture] : made_) cairo_surface_destroy(picture);
        cairo_destroy(pen_);
        cairo_surface_destroy(surface_);
    }
    // The destructor frees the cairo objects, so a copy would free them twice.
    Sheet(const Sheet&) = delete;
    Sheet& operator=(const Sheet&) = delete;

    void svg(const std::string& text) { render(pen_, text, width_, height_); }

    // Around its middle. Drawings that stand out over a bubble have a larger sheet.
    void drawing(const std::string& call, int x, int y) {
        const int size = call.starts_with("over_wide") ? kBubble * 3 / 2 : kBubble;
        // A new entry starts as null, which marks a drawing that is still to be rendered. The
        // reference writes the finished picture straight into the map.
        cairo_surface_t*& picture = made_[call];
        if (!picture) {
            picture = cairo_image_surface_create(CAIRO_FORMAT_ARGB32, size, size);
            cairo_t* pen = cairo_create(picture);
            // Five points for each pixel at both sizes, 120 for 24 and 180 for 36, so wide
            // drawings keep the same scale.
            const int points = size * 5;
            render(pen, kit_.draw(call, points, points), size, size);
            cairo_destroy(pen);
        }
        cairo_set_source_surface(pen_, picture, x - size / 2, y - size / 2);
        cairo_paint(pen_);
    }
    void bubble(const Cell& cell, int x, int y) {
        const std::string first = cell.colour ? colours[cell.colour].name : "grey", second = colours[cell.second].name;
        // The order is that of the layers: the parts of the kind, a second colour, items, then the
        // tie, each painted over the ones before.
        std::istringstream parts(filled(kinds[cell.kind].drawing, first, second));
        for (std::string part; std::getline(parts, part, '+');) drawing(part, x, y);
        if (cell.second && kinds[cell.kind].hues == 1) drawing("second " + second, x, y);
        // Bit i of `cell.items` stands for row i of the table `items`.
        for (std::size_t i = 0; i < items.size(); ++i)
            if (cell.items >> i & 1) drawing(filled(items[i].drawing, first, second), x, y);
        if (cell.tied) drawing(filled(ties[cell.tied].drawing, first, second), x, y);
    }
    bool save(const std::filesystem::path& file) {
        return cairo_surface_write_to_png(surface_, file.c_str()) == CAIRO_STATUS_SUCCESS;
    }

private:
    // Fits the document into width by height pixels at the pen's origin. Text that cannot be
    // parsed or drawn ends in fail.
    static void render(cairo_t* pen, const std::string& text, int width, int height) {
        GError* error = nullptr;
        RsvgHandle* handle =
            rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(text.data()), text.size(), &error);
        const RsvgRectangle page{0, 0, static_cast<double>(width), static_cast<double>(height)};
        if (!handle || !rsvg_handle_render_document(handle, pen, &page, &error)) fail("the sheet cannot be drawn");
        g_object_unref(handle);
    }

    DrawingKit kit_;
    cairo_surface_t* surface_;
    cairo_t* pen_;
    int width_, height_;
    std::map<std::string, cairo_surface_t*> made_;
};

}  // namespace

// Needs at least one level, because `across` divides, and a note for each, because notes are read
// by the level's index.
void drawSheet(const std::vector<Level>& all, const std::vector<std::string>& notes,
               const std::filesystem::path& pictures, const std::filesystem::path& file) {
    int tallest = 10;
    for (const Level& level : all) tallest = std::max(tallest, level.board.height());
    const int across = std::min<int>(8, static_cast<int>(all.size())), wide = Board::columns * kBubble + kGap;
    // Rounds up, so that a last line that is not full gets its place: 17 levels, 8 across, give 24
    // / 8 = 3 lines.
    const int high = tallest * kPitch + kHead + kGap, down = (static_cast<int>(all.size()) + across - 1) / across;
    const auto left = [&](std::size_t i) { return kGap + static_cast<int>(i) % across * wide; };
    const auto top = [&](std::size_t i) { return kGap + static_cast<int>(i) / across * high; };

    Sheet sheet(pictures, across * wide + kGap, down * high + kGap);
    std::string heads = "<svg xmlns=\"http://www.w3.org/2000/svg\" width=\"" + std::to_string(across * wide + kGap) +
                        "\" height=\"" + std::to_string(down * high + kGap) +
                        "\" font-family=\"sans-serif\"><rect width=\"100%\" height=\"100%\" fill=\"#2B3470\"/>";
    for (std::size_t i = 0; i < all.size(); ++i)
        heads += "<text x=\"" + std::to_string(left(i)) + "\" y=\"" + std::to_string(top(i) + 8) +
                 "\" font-size=\"14\" fill=\"#fff\">" + std::to_string(all[i].number) + " " + safe(all[i].name) +
                 "</text><text x=\"" + std::to_string(left(i)) + "\" y=\"" + std::to_string(top(i) + 23) +
                 "\" font-size=\"11\" fill=\"#B9C4F5\">" + safe(notes[i]) + "</text>";
    sheet.svg(heads + "</svg>");
    // Bubbles are placed by their middle: 12 pixels into their column in even rows, 24 in odd
    // ones, which shifts odd rows by half a bubble.
    for (std::size_t i = 0; i < all.size(); ++i)
        for (int row = 0; row < all[i].board.height(); ++row)
            for (int column = 0; column < Board::width(row); ++column)
                if (const Cell& cell = all[i].board.at({column, row}); cell.kind != Empty)
                    sheet.bubble(cell, left(i) + column * kBubble + (row & 1 ? kBubble : kBubble / 2),
                                 top(i) + kHead + kBubble / 2 + row * kPitch);
    if (!sheet.save(file)) fail(file.string() + " cannot be drawn");
}

}  // namespace levels
