#include "tools/level_sheet.h"

#include "tools/maker.h"

#include <librsvg/rsvg.h>

#include <algorithm>
#include <cstdio>

namespace levels {
namespace {

constexpr int kBubble = 16, kPitch = 14, kGap = 14;

std::string circle(int x, int y, const Cell& cell) {
    char text[300];
    const KindRow& kind = kinds[cell.kind];
    const unsigned paint = kind.coloured ? colours[cell.colour].paint : 0x8A93A8;
    std::snprintf(text, sizeof text,
                  "<circle cx=\"%d\" cy=\"%d\" r=\"7.6\" fill=\"#%06X\"/><circle cx=\"%d\" cy=\"%d\" r=\"2\" "
                  "fill=\"#fff\" opacity=\".5\"/>",
                  x, y, paint, x - 2, y - 3);
    std::string result = text;
    const char* sign = kind.gem ? "\u2666" : kind.coloured ? "" : "?";
    if (*sign) {
        std::snprintf(text, sizeof text, "<text x=\"%d\" y=\"%d\" text-anchor=\"middle\" font-size=\"13\">%s</text>", x,
                      y + 4, sign);
        result += text;
    }
    return result;
}

std::string safe(const std::string& text) {
    std::string result;
    for (char c : text) result += c == '&' ? "&amp;" : c == '<' ? "&lt;" : std::string(1, c);
    return result;
}

}  // namespace

void drawSheet(const std::vector<Level>& all, const std::vector<std::string>& notes,
               const std::filesystem::path& file) {
    int tallest = 10;
    for (const Level& level : all) tallest = std::max(tallest, level.board.height());
    const int across = std::min<int>(8, static_cast<int>(all.size())), wide = Board::columns * kBubble + kGap;
    const int high = tallest * kPitch + 44, down = (static_cast<int>(all.size()) + across - 1) / across;
    std::string svg = "<svg xmlns=\"http://www.w3.org/2000/svg\" width=\"" + std::to_string(across * wide + kGap) +
                      "\" height=\"" + std::to_string(down * high + kGap) +
                      "\" font-family=\"sans-serif\"><rect width=\"100%\" height=\"100%\" fill=\"#2B3470\"/>";
    for (std::size_t i = 0; i < all.size(); ++i) {
        const int left = kGap + static_cast<int>(i) % across * wide, top = kGap + static_cast<int>(i) / across * high;
        svg += "<text x=\"" + std::to_string(left) + "\" y=\"" + std::to_string(top + 8) +
               "\" font-size=\"11\" fill=\"#fff\">" + std::to_string(all[i].number) + " " + safe(all[i].name) +
               "</text><text x=\"" + std::to_string(left) + "\" y=\"" + std::to_string(top + 20) +
               "\" font-size=\"10\" fill=\"#B9C4F5\">" + safe(notes[i]) + "</text>";
        const Board& board = all[i].board;
        for (int row = 0; row < board.height(); ++row)
            for (int column = 0; column < Board::width(row); ++column)
                if (board.at({column, row}).kind != Empty)
                    svg += circle(left + column * kBubble + (row & 1 ? kBubble : kBubble / 2), top + 32 + row * kPitch,
                                  board.at({column, row}));
    }
    svg += "</svg>";

    GError* error = nullptr;
    RsvgHandle* handle = rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(svg.data()), svg.size(), &error);
    if (!handle) fail("the sheet cannot be drawn");
    const int width = across * wide + kGap, height = down * high + kGap;
    cairo_surface_t* surface = cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width, height);
    cairo_t* pen = cairo_create(surface);
    const RsvgRectangle page{0, 0, static_cast<double>(width), static_cast<double>(height)};
    const bool drawn = rsvg_handle_render_document(handle, pen, &page, &error);
    cairo_destroy(pen);
    if (!drawn || cairo_surface_write_to_png(surface, file.c_str()) != CAIRO_STATUS_SUCCESS)
        fail(file.string() + " cannot be drawn");
    cairo_surface_destroy(surface);
    g_object_unref(handle);
}

}  // namespace levels
