/*
 * Holds a page of pixels in memory and brings it to the graphics card late: write() only changes
 * the copy and widens a band of dirty rows, and load() uploads that band, or the whole page when
 * the graphics context is a new one.
 */
#include "engine/painter.h"

#include "engine/graphics.h"

#include <algorithm>

namespace engine {

PixelPage::PixelPage(int width, int height)
    : width_(width), height_(height), pixels_(static_cast<std::size_t>(width) * height), dirtyFrom_(0), dirtyTo_(0) {}

PixelPage::~PixelPage() {
    // After a context change the number may belong to another texture, so it is left alone.
    if (texture_ && context_ == graphics::context()) glDeleteTextures(1, &texture_);
}

void PixelPage::write(int x, int y, int width, int height, std::span<const std::uint32_t> pixels) {
    int left = std::max(x, 0), right = std::min(x + width, width_);
    int top = std::max(y, 0), bottom = std::min(y + height, height_);
    if (left >= right || top >= bottom || pixels.size() < static_cast<std::size_t>(width) * height) return;
    for (int row = top; row < bottom; ++row) {
        auto from = pixels.begin() + static_cast<std::ptrdiff_t>(row - y) * width + (left - x);
        std::copy(from, from + (right - left), pixels_.begin() + static_cast<std::ptrdiff_t>(row) * width_ + left);
    }
    // Equal bounds mean that nothing is waiting. Rows 10 to 20 and then 40 to 50 make one band
    // from 10 to 50.
    dirtyFrom_ = dirtyFrom_ == dirtyTo_ ? top : std::min(dirtyFrom_, top);
    dirtyTo_ = std::max(dirtyTo_, bottom);
}

unsigned PixelPage::load() const {
    if (context_ != graphics::context()) {
        context_ = graphics::context();
        texture_ = graphics::makeTexture(width_, height_, pixels_.data());
    } else if (dirtyFrom_ < dirtyTo_) {
        glBindTexture(GL_TEXTURE_2D, texture_);
        glTexSubImage2D(GL_TEXTURE_2D, 0, 0, dirtyFrom_, width_, dirtyTo_ - dirtyFrom_, GL_RGBA, GL_UNSIGNED_BYTE,
                        pixels_.data() + static_cast<std::ptrdiff_t>(dirtyFrom_) * width_);
    }
    dirtyFrom_ = dirtyTo_ = 0;
    return texture_;
}

}  // namespace engine
