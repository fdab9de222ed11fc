#include "engine/pictures.h"

#include "engine/files.h"
#include "engine/graphics.h"
#include "engine/log.h"
#include "engine/stage.h"

#include <zstd.h>

#include <algorithm>
#include <chrono>
#include <future>
#include <map>
#include <sstream>
#include <string>
#include <utility>
#include <vector>

namespace engine {
namespace {

bool ahead = false;

// The picture that is being drawn.
struct {
    int context = -1;   // of the last one
    bool took = false;  // it has loaded a page
} frame;

// In place of a page that is still on its way.
unsigned nothing() {
    static unsigned texture = 0;
    static int context = -1;
    if (std::exchange(context, graphics::context()) == graphics::context()) return texture;
    const std::uint32_t clear = 0;
    return texture = graphics::makeTexture(1, 1, &clear);
}

// An atlas page. Only the index tells its size; the file is read when something on it is first drawn.
class Page : public Texture {
public:
    Page(std::string file, Size size) : file_(std::move(file)), size_(size) {}
    ~Page() override { letGo(); }
    Size size() const override { return size_; }

    unsigned load() const override {
        lastUse_ = stage::steps();
        if (texture_ && context_ == graphics::context()) return texture_;
        texture_ = 0;
        if (!mayLoad()) return nothing();
        frame.took = true;
        context_ = graphics::context();
        const Content content = ahead_.valid() ? ahead_.get() : unpacked(files::read(file_).value_or(""), size_);
        if (!content.pixels) {
            log::complain("picture page " + file_ + " is missing, damaged, or not of the size that the index says");
            const std::uint32_t marked = 0xffff00ff;
            return texture_ = graphics::makeTexture(1, 1, &marked);
        }
        return texture_ = graphics::makeTexture(static_cast<int>(size_.width), static_cast<int>(size_.height),
                                                content.pixels.get(), content.smaller);
    }
    void prepare() const override {
        lastUse_ = stage::steps();
        if (texture_ || ahead_.valid()) return;
        ahead_ = std::async(std::launch::async, [path = files::fullPath(file_), size = size_] {
            return unpacked(files::readAt(path).value_or(""), size);
        });
    }

    pictures::Pixels pixels(const Rect& area) const {
        const Content content = unpacked(files::read(file_).value_or(""), size_);
        if (!content.pixels) return {};
        pictures::Pixels out{static_cast<int>(area.width), static_cast<int>(area.height), {}};
        for (int row = 0; row < out.height; ++row) {
            const std::uint32_t* start =
                content.pixels.get() +
                (static_cast<std::size_t>(area.y) + row) * static_cast<std::size_t>(size_.width) +
                static_cast<std::size_t>(area.x);
            out.all.insert(out.all.end(), start, start + out.width);
        }
        return out;
    }

    void letGoIfUnused(long steps) {
        lastUse_ = std::min(lastUse_, stage::steps());  // the stage may have begun to count anew
        if (stage::steps() - lastUse_ > steps) letGo();
    }
    void letGo() {
        if (texture_ && context_ == graphics::context()) glDeleteTextures(1, &texture_);
        texture_ = 0;
        ahead_ = {};
    }

private:
    struct Content {
        std::unique_ptr<std::uint32_t[]> pixels;
        std::vector<std::vector<std::uint32_t>> smaller;
    };

    // A game that is seen doesn't wait for a page, and takes one with each frame: what has just opened is still on its
    // way in. Only its first frame is whole at once.
    bool mayLoad() const {
        if (!ahead || frame.context != graphics::context()) return true;
        prepare();
        return !frame.took && ahead_.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
    }

    // All that the graphics card takes; no pixels when the file is not that.
    static Content unpacked(const std::string& packed, Size page) {
        const std::size_t count = static_cast<std::size_t>(page.width) * static_cast<std::size_t>(page.height);
        // Many megabytes: not filled with zeros first.
        Content content{std::make_unique_for_overwrite<std::uint32_t[]>(count), {}};
        if (ZSTD_decompress(content.pixels.get(), count * 4, packed.data(), packed.size()) != count * 4) return {};
        content.smaller =
            graphics::smallerCopies(static_cast<int>(page.width), static_cast<int>(page.height), content.pixels.get());
        return content;
    }

    std::string file_;
    Size size_;
    mutable std::future<Content> ahead_;
    mutable unsigned texture_ = 0;
    mutable int context_ = 0;
    mutable long lastUse_ = 0;  // the step in which it was last drawn or asked for
};

constexpr const char* kIndex = "pictures.txt";
constexpr float kLargestPage = 4096;

struct Index {
    bool read = false;
    std::map<int, std::shared_ptr<Page>> pages;
    std::map<std::string, Picture, std::less<>> pictures;  // sprites point into it, so entries stay where they are
};

Index& index() {
    static Index* all = new Index;  // never destroyed: at exit the graphics context may be gone already
    return *all;
}

void readIndex() {
    Index& all = index();
    all.read = true;
    auto text = files::read(kIndex);
    if (!text) return log::complain(std::string(kIndex) + " is missing: no pictures");
    all.pages.clear();
    std::istringstream lines(*text);
    std::string line;
    for (int number = 1; std::getline(lines, line); ++number) {
        std::istringstream cells(line);
        auto next = [&] {
            std::string cell;
            std::getline(cells, cell, '\t');
            return cell;
        };
        std::string kind = next();
        if (kind == "page") {
            int page = std::atoi(next().c_str());
            std::string file = next();
            Size size;
            if (cells >> size.width >> size.height && size.width >= 1 && size.height >= 1 &&
                size.width <= kLargestPage && size.height <= kLargestPage) {
                all.pages[page] = std::make_shared<Page>(file, size);
                continue;
            }
        } else if (kind == "picture") {
            std::string name = next();
            int page = 0;
            Picture p;
            cells >> page >> p.area.x >> p.area.y >> p.area.width >> p.area.height >> p.pixels >> p.offset.x >>
                p.offset.y >> p.size.width >> p.size.height >> p.border[0] >> p.border[1] >> p.border[2] >> p.border[3];
            auto found = all.pages.find(page);
            if (cells && found != all.pages.end() && p.pixels > 0) {
                p.page = found->second;
                all.pictures[name] = std::move(p);
                continue;
            }
        } else if (line.empty()) {
            continue;
        }
        log::complain(std::string(kIndex) + ":" + std::to_string(number) + ": expected a page or a picture on one");
    }
}

// Loud colours and a cross, so that nobody takes it for art.
Picture placeholder() {
    constexpr int side = 64;
    std::vector<std::uint32_t> pixels(side * side);
    for (int y = 0; y < side; ++y)
        for (int x = 0; x < side; ++x) {
            bool cross = std::abs(x - y) < 4 || std::abs(side - 1 - x - y) < 4;
            bool rim = x < 3 || y < 3 || x >= side - 3 || y >= side - 3;
            pixels[y * side + x] = cross || rim ? 0xff000000 : (x / 8 + y / 8) % 2 ? 0xffff00ff : 0xff00ffff;
        }
    auto page = std::make_shared<PixelPage>(side, side);
    page->write(0, 0, side, side, pixels);
    Picture picture;
    picture.page = page;
    picture.area = {0, 0, side, side};
    picture.size = {side, side};
    return picture;
}

}  // namespace
}  // namespace engine

namespace engine::pictures {

void loadAhead() { ahead = true; }

const Picture* find(std::string_view name) {
    if (!index().read) readIndex();
    auto found = index().pictures.find(name);
    if (found == index().pictures.end()) return nullptr;
    if (ahead) found->second.page->prepare();
    return &found->second;
}

const Picture& missing(std::string_view name) {
    log::complain("picture \"" + std::string(name) + "\" is missing");
    static const Picture* marked = new Picture(placeholder());
    return *marked;
}

Pixels pixels(std::string_view name) {
    const Picture* picture = find(name);
    const auto page = picture ? std::dynamic_pointer_cast<Page>(picture->page) : nullptr;
    return page ? page->pixels(picture->area) : Pixels{};
}

void letGoUnused() {
    constexpr long tenSeconds = 600;
    frame = {graphics::context(), false};
    for (auto& [number, page] : index().pages) page->letGoIfUnused(tenSeconds);
}

void keepOnlySeen() {
    for (auto& [number, page] : index().pages) page->letGoIfUnused(0);
}

void letGoAll() {
    for (auto& [number, page] : index().pages) page->letGo();
}

void reload() {
    // Sprites keep their pictures: entries are replaced in place, and what is gone shows the placeholder.
    for (auto& [name, picture] : index().pictures) picture = placeholder();
    readIndex();
}

}  // namespace engine::pictures
