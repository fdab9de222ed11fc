// Puts pictures of screens side by side, for README.md: strip OUT.jpg PICTURE.png...
#include <cairo.h>
#include <gdk-pixbuf/gdk-pixbuf.h>

#include <cmath>
#include <cstdint>
#include <cstdio>
#include <initializer_list>

namespace {

// Twice as wide as a page shows it, so that it is sharp on fine displays.
constexpr double kWidth = 1760, kMargin = 28, kGap = 24, kCorner = 26;

// Four quarter circles, which cairo joins with straight lines. The y axis points down, so the
// corners come in the order bottom right, bottom left, top left, top right. The new sub-path keeps
// cairo from drawing a line from an earlier point to the first arc.
void roundedBox(cairo_t* to, double x, double y, double width, double height) {
    cairo_new_sub_path(to);
    for (int corner = 0; corner < 4; ++corner) {
        const double middleX = corner % 3 == 0 ? x + width - kCorner : x + kCorner;
        const double middleY = corner < 2 ? y + height - kCorner : y + kCorner;
        cairo_arc(to, middleX, middleY, kCorner, corner * M_PI / 2, (corner + 1) * M_PI / 2);
    }
    cairo_close_path(to);
}

bool drawScreen(cairo_t* to, const char* file, double x, double width, double height) {
    cairo_surface_t* screen = cairo_image_surface_create_from_png(file);
    if (cairo_surface_status(screen) != CAIRO_STATUS_SUCCESS) {
        std::fprintf(stderr, "%s cannot be read\n", file);
        return false;
    }
    // The clip, the shift and the scale hold for one screen only; without the restore they would
    // add up from screen to screen. The clip is set before scaling, because the box is measured in
    // units of the strip.
    cairo_save(to);
    roundedBox(to, x, kMargin, width, height);
    cairo_clip(to);
    cairo_translate(to, x, kMargin);
    // The width alone sets the scale, so the picture is not distorted. What is taller than the box
    // is cut off by the clip.
    const double scale = width / cairo_image_surface_get_width(screen);
    cairo_scale(to, scale, scale);
    cairo_set_source_surface(to, screen, 0, 0);
    cairo_pattern_set_filter(cairo_get_source(to), CAIRO_FILTER_BEST);
    cairo_paint(to);
    cairo_restore(to);
    cairo_surface_destroy(screen);
    return true;
}

bool save(cairo_surface_t* surface, const char* file) {
    const int width = cairo_image_surface_get_width(surface), height = cairo_image_surface_get_height(surface);
    GdkPixbuf* picture = gdk_pixbuf_new(GDK_COLORSPACE_RGB, FALSE, 8, width, height);
    cairo_surface_flush(surface);
    for (int y = 0; y < height; ++y) {
        const auto* from = reinterpret_cast<const std::uint32_t*>(cairo_image_surface_get_data(surface) +
                                                                  y * cairo_image_surface_get_stride(surface));
        // Both pictures may have padding at the end of a row, and not the same, so each row starts
        // from its own stride. Of each 32-bit pixel only red, green and blue are copied.
        guchar* to = gdk_pixbuf_get_pixels(picture) + y * gdk_pixbuf_get_rowstride(picture);
        for (int x = 0; x < width; ++x)
            for (int shift : {16, 8, 0}) *to++ = static_cast<guchar>(from[x] >> shift);
    }
    return gdk_pixbuf_save(picture, file, "jpeg", nullptr, "quality", "86", nullptr);
}

}  // namespace

int main(int count, char** words) {
    if (count < 3) {
        std::fprintf(stderr, "usage: strip OUT.jpg PICTURE.png...\n");
        return 1;
    }
    const int screens = count - 2;
    // The width left after margins and gaps is shared equally, and each box is 720 to 1280. Three
    // screens get (1760 - 56 - 48) / 3 = 552 each, about 981 high.
    const double width = (kWidth - 2 * kMargin - (screens - 1) * kGap) / screens, height = width * 1280 / 720;
    cairo_surface_t* strip = cairo_image_surface_create(CAIRO_FORMAT_RGB24, static_cast<int>(kWidth),
                                                        static_cast<int>(height + 2 * kMargin));
    cairo_t* to = cairo_create(strip);
    cairo_set_source_rgb(to, 0.47, 0.53, 0.78);  // neither lost on a white page nor glaring on a dark one
    cairo_paint(to);
    // A screen that cannot be read ends the program before the output is written.
    for (int i = 0; i < screens; ++i)
        if (!drawScreen(to, words[2 + i], kMargin + i * (width + kGap), width, height)) return 1;
    if (save(strip, words[1])) return 0;
    std::fprintf(stderr, "%s cannot be written\n", words[1]);
    return 1;
}
