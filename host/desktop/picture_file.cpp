/*
 * Turns the pixels of the open screen into a PNG. Each failure is written to the log as well as
 * returned, so callers may rely on either.
 */
#include "host/desktop/picture_file.h"

#include "engine/log.h"
#include "engine/screen.h"
#include "engine/stage.h"

#include <png.h>

using namespace engine;

namespace host {

bool savePicture(const std::filesystem::path& file) {
    const auto drawn = screen::pixels();
    if (drawn.empty()) {
        log::complain("no picture " + file.string() + ": the screen is not open");
        return false;
    }
    std::vector<png_byte> colours;  // without the opacity: the screen has none
    // Takes the lowest byte first, as red: 0xFF102030 becomes 30, 20, 10 in hex, and the top byte
    // is dropped.
    for (std::uint32_t pixel : drawn)
        for (int shift : {0, 8, 16}) colours.push_back(static_cast<png_byte>(pixel >> shift));
    png_image picture{};
    picture.version = PNG_IMAGE_VERSION;
    picture.width = static_cast<png_uint_32>(stage::designSize().width);
    picture.height = static_cast<png_uint_32>(stage::designSize().height);
    picture.format = PNG_FORMAT_RGB;
    // The row stride 0 means rows without gaps. libpng reads width * height * 3 bytes, so the
    // pixels must have the design size.
    if (png_image_write_to_file(&picture, file.c_str(), 0, colours.data(), 0, nullptr)) return true;
    log::complain("cannot write the picture " + file.string() + ": " + picture.message);
    return false;
}

}  // namespace host
