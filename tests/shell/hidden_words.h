// How much of a text lies behind a picture, seen as the player sees it: letter by letter, and only where the picture is
// not transparent.
#pragma once

#include "engine/files.h"
#include "engine/label.h"
#include "engine/sprite.h"

#include <zstd.h>

#include <algorithm>
#include <map>
#include <sstream>
#include <string>
#include <vector>

namespace hidden_words {

// Corner 0 is the origin, corner 1 the end of the way along and corner 3 the end of the way up.
// Corner 2 is never read: the shape is taken for a parallelogram, in which it follows from the
// others.
struct Quad {
    engine::Vertex corner[4];

    engine::Vertex at(float along, float up) const {
        // A pointer to the member lets one formula serve place and picture coordinates alike. With
        // x at 10 in corners 0 and 3 and at 30 in corner 1, half the way along gives 20.
        const auto mix = [&](float engine::Vertex::*what) {
            return corner[0].*what + (corner[1].*what - corner[0].*what) * along +
                   (corner[3].*what - corner[0].*what) * up;
        };
        return {mix(&engine::Vertex::x), mix(&engine::Vertex::y), 0,
                mix(&engine::Vertex::u), mix(&engine::Vertex::v), 0};
    }
    // Where the point lies in it, 0 to 1 on both ways; outside otherwise.
    engine::Vec2 find(const engine::Vertex& point) const {
        // Solves point = corner 0 + along * a + up * b by cross products. With a = (4, 0), b = (0,
        // 2) and the point at (1, 1) from corner 0, area is 8 and the result is (2 / 8, 4 / 8), a
        // quarter along and half up.
        const float ax = corner[1].x - corner[0].x, ay = corner[1].y - corner[0].y;
        const float bx = corner[3].x - corner[0].x, by = corner[3].y - corner[0].y;
        const float px = point.x - corner[0].x, py = point.y - corner[0].y, area = ax * by - ay * bx;
        // A quad without area would divide by zero. The -1 lies outside 0 to 1, so such a quad
        // hides nothing.
        return area == 0 ? engine::Vec2{-1, -1} : engine::Vec2{(px * by - py * bx) / area, (ax * py - ay * px) / area};
    }
};

// Takes the place of the screen: a node draws itself into it once, in the constructor, and its
// quads stay behind in world coordinates.
class Quads : public engine::Painter {
public:
    explicit Quads(const engine::Node& node) { node.draw(*this, node.world(), {}); }
    std::vector<Quad> all;

private:
    void quad(const engine::Texture&, const engine::Vertex (&c)[4], engine::Blend, const engine::Shader*) override {
        all.push_back({{c[0], c[1], c[2], c[3]}});
    }
    // Only quads are collected, so what a node draws as triangles neither counts as a letter nor
    // hides one.
    void triangles(const engine::Texture&, std::span<const engine::Vertex>, engine::Blend,
                   const engine::Shader*) override {}
    const engine::Texture& white() const override { return white_; }
    // Clips are not followed: a letter that one would cut off counts in full.
    void pushClip(const engine::Rect&) override {}
    void popClip() override {}
    bool sees(const engine::Rect&) const override { return true; }
    bool defer(int, const engine::Node&, const engine::Transform&, engine::Color) override { return false; }

    engine::PixelPage white_{1, 1};
};

// The pages of all pictures, each read when it is first asked for. Every fourth pixel is enough.
class Pages {
public:
    // The lines of pictures.txt are split at tabs. A "page" line has number, file, width and
    // height; another line has the name of a picture and the number of its page. Only the sizes
    // are taken here, and the pixels wait for read().
    Pages() {
        std::istringstream lines(engine::files::read("pictures.txt").value_or(""));
        for (std::string line, kind, name; std::getline(lines, line);) {
            std::istringstream cells(line);
            std::getline(cells, kind, '\t');
            std::getline(cells, name, '\t');
            if (kind != "page") {
                cells >> pageOf_[name];
                continue;
            }
            Page& page = pages_[std::stoi(name)];
            std::getline(cells, page.file, '\t');
            cells >> page.width >> page.height;
        }
    }

    bool isOpaque(const std::string& picture, float u, float v) {
        const Page& page = read(pages_[pageOf_[picture]]);
        const auto place = [](float part, int size) {
            // The clamp keeps a part of exactly 1 on the last pixel: with a size of 10 it gives 9,
            // and 9 / 4 is cell 2, the last of three.
            return std::clamp(static_cast<int>(part * static_cast<float>(size)), 0, size - 1) / kStep;
        };
        // Rounded up, to match the loop in read(): a width of 10 keeps the pixels 0, 4 and 8, so
        // three columns. Rounding down would shift each row after the first.
        const int columns = (page.width + kStep - 1) / kStep;
        return page.opaque[static_cast<std::size_t>(place(v, page.height) * columns + place(u, page.width))];
    }

private:
    static constexpr int kStep = 4;
    struct Page {
        std::string file;
        int width = 0, height = 0;
        std::vector<bool> opaque;
    };

    static const Page& read(Page& page) {
        // The filled list is itself the mark that the page was read.
        if (!page.opaque.empty()) return page;
        std::vector<std::uint32_t> pixels(static_cast<std::size_t>(page.width * page.height));
        const std::string packed = engine::files::read(page.file).value_or("");
        ZSTD_decompress(pixels.data(), pixels.size() * 4, packed.data(), packed.size());
        // Row by row, the order in which isOpaque counts. The top byte of a pixel is its alpha,
        // and only above 128 does it cover what lies below.
        for (int y = 0; y < page.height; y += kStep)
            for (int x = 0; x < page.width; x += kStep)
                page.opaque.push_back(pixels[static_cast<std::size_t>(y * page.width + x)] >> 24 > 128);
        return page;
    }

    std::map<int, Page> pages_;
    std::map<std::string, int, std::less<>> pageOf_;
};

// 0 to 1.
inline float part(const engine::Label& text, const engine::Sprite& picture) {
    // Shared by all calls, so a page is unpacked once in a program. The root of the files must be
    // set before the first call, for the list is read then.
    static Pages pages;
    const Quads letters(text), above(picture);
    const auto hides = [&](const engine::Vertex& point) {
        return std::ranges::any_of(above.all, [&](const Quad& quad) {
            const auto [x, y] = quad.find(point);
            if (x < 0 || x > 1 || y < 0 || y > 1) return false;
            // The way back from the place in the quad to the coordinates in the page, where the
            // transparency can be looked up.
            const engine::Vertex there = quad.at(x, y);
            return pages.isOpaque(picture.picture(), there.u, there.v);
        });
    };
    int hidden = 0, all = 0;
    // Nine points for each letter, kept off its edges. Two letters make 18 points, and with 9 of
    // them covered the result is 0.5.
    for (const Quad& letter : letters.all)
        for (const float x : {0.2f, 0.5f, 0.8f})
            for (const float y : {0.2f, 0.5f, 0.8f}) {
                ++all;
                hidden += hides(letter.at(x, y));
            }
    return all ? static_cast<float>(hidden) / static_cast<float>(all) : 0;
}

}  // namespace hidden_words
