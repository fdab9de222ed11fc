// Pictures: assets/pictures/*.tsv name every picture of the game and the drawing behind it. Drawings are rasterised,
// their empty margins cut off, and packed into shared atlas pages. docs/pictures.md has the formats.
#include "tools/maker.h"
#include "tools/svg_template.h"

#include <librsvg/rsvg.h>
#define STB_RECT_PACK_IMPLEMENTATION
#include <stb/stb_rect_pack.h>
#include <zstd.h>

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <cstring>
#include <fstream>
#include <map>
#include <optional>
#include <set>
#include <sstream>

namespace fs = std::filesystem;

namespace {

constexpr int maxPage = 2048;    // what every phone can hold
constexpr int padding = 2;       // around each picture, filled with its edge, so that no neighbour shines in
// It is part of the key made in makeAll, and so of the file name of each raster. A new number
// means that no old raster is found, and the old files are removed at the end of the run.
constexpr int rasterFormat = 1;  // one more when rasterising changes: all kept rasters are made anew

// The table gives all but `drawing`. That is the key of the shared drawing, set in makeAll and
// looked up again by indexOf.
struct Entry {  // one line of a table
    std::string place, name, call, group;
    double width = 0, height = 0, pixels = 1;
    double border[4] = {0, 0, 0, 0};  // left, bottom, right, top
    std::uint64_t drawing = 0;
};

// Its bytes as they lie in memory are also the head of each kept raster file. A change to its
// members changes that file, so rasterFormat has to go up with it.
struct Raster {  // where a drawing's pixels lie on its sheet, without the empty margins
    int left = 0, top = 0, width = 0, height = 0;
};
using Pixels = std::vector<std::uint32_t>;

// Filled in three steps: makeAll sets the source and the kept file, then the raster once the
// pixels exist, and packGroup the page and the position. The position is that of the first real
// pixel, inside the padding.
struct Drawing {  // what several names may share
    std::string svg;
    double width = 0, height = 0, pixels = 1;
    bool whole = false;  // stretching needs the margins
    std::string group, name;
    fs::path kept;  // its pixels, so that only changed drawings are rasterised
    Raster raster;
    int page = 0, x = 0, y = 0;
};

struct Page {
    std::string file;
    int width = 0, height = 0;
    std::vector<Drawing*> drawings;
};

// Several tabs in a row count as one, so columns may be lined up with extra tabs. For the same
// reason a cell cannot be left empty to reach the one after it.
std::vector<std::string> cells(const std::string& line) {
    std::vector<std::string> found;
    std::istringstream in(line);
    for (std::string cell; std::getline(in, cell, '\t');)
        if (!cell.empty()) found.push_back(cell);
    return found;
}

// A line "page" holds for all entries after it, up to the next such line or the end of the table.
// The group begins empty in each table, so none is carried over from the table before. Entries are
// added to those that are there already.
void readTable(const fs::path& file, std::vector<Entry>& entries) {
    std::istringstream in(readFile(file));
    std::string group;
    double pixels = 1;
    int number = 0;
    for (std::string line; std::getline(in, line);) {
        std::string place = file.filename().string() + ":" + std::to_string(++number) + ": ";
        if (line.empty() || line[0] == '#') continue;
        std::vector<std::string> cell = cells(line);
        if (cell[0] == "page") {
            if (cell.size() != 3) fail(place + "expected: page, name, pixels per point");
            group = cell[1];
            pixels = std::atof(cell[2].c_str());
            continue;
        }
        Entry entry;
        entry.place = place;
        entry.pixels = pixels;
        // "64x64", or "64x64@0.5" for a picture that is only ever shown small
        if (cell.size() < 3 ||
            std::sscanf(cell[2].c_str(), "%lfx%lf@%lf", &entry.width, &entry.height, &entry.pixels) < 2)
            fail(place + "expected: name, drawing, width x height [, border: left bottom right top]");
        if (group.empty()) fail(place + "a line \"page\" must come first");
        double* b = entry.border;
        if (cell.size() > 3 && std::sscanf(cell[3].c_str(), "%lf %lf %lf %lf", b, b + 1, b + 2, b + 3) != 4)
            fail(place + "a border is four numbers: left bottom right top");
        entry.name = cell[0];
        entry.call = cell[1];
        entry.group = group;
        entries.push_back(entry);
    }
}

// The smallest rectangle that holds all that can be seen.
Raster seenPart(const std::uint32_t* pixels, int stride, int width, int height, bool whole) {
    // The edges start crossed over, so that the first visible pixel sets all four. If there is
    // none, the width comes out negative, by which rasterise knows an empty drawing. Right and
    // bottom lie one past the last pixel: a single pixel at x = 5 gives left 5, right 6, width 1.
    // The top byte of a pixel is its alpha, and an alpha of 0 or 1 counts as empty.
    int left = width, top = height, right = 0, bottom = 0;
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x)
            if (pixels[y * stride + x] >> 24 > 1) {
                left = std::min(left, x);
                right = std::max(right, x + 1);
                top = std::min(top, y);
                bottom = y + 1;
            }
    if (whole) {
        left = top = 0;
        right = width;
        bottom = height;
    }
    return {left, top, right - left, bottom - top};
}

// Keeps the place first, then the pixels.
void rasterise(const Drawing& drawing) {
    GError* error = nullptr;
    const auto* text = reinterpret_cast<const guint8*>(drawing.svg.data());
    RsvgHandle* handle = rsvg_handle_new_from_data(text, drawing.svg.size(), &error);
    if (!handle) fail("pictures: " + drawing.name + ": " + error->message);
    // Rounds up, but lets a hundredth of a pixel go, so that a small error in the product does not
    // add an empty row: 32.004 stays 32, while 32.3 becomes 33. indexOf works out the height of
    // the sheet in the same way, and the two must agree.
    int width = static_cast<int>(std::ceil(drawing.width * drawing.pixels - 0.01));
    int height = static_cast<int>(std::ceil(drawing.height * drawing.pixels - 0.01));
    cairo_surface_t* surface = cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width, height);
    cairo_t* cairo = cairo_create(surface);
    // The drawing is rendered at its exact size, not the rounded one, so its scale stays true.
    // What rounding up added to the sheet lies at the right and the bottom.
    RsvgRectangle area{0, 0, drawing.width * drawing.pixels, drawing.height * drawing.pixels};
    if (!rsvg_handle_render_document(handle, cairo, &area, &error))
        fail("pictures: " + drawing.name + ": " + error->message);
    // Cairo asks for a flush before its pixels are read directly.
    cairo_surface_flush(surface);
    const auto* pixels = reinterpret_cast<const std::uint32_t*>(cairo_image_surface_get_data(surface));
    // Cairo counts the stride in bytes; from here on it counts pixels of four bytes. It may be
    // larger than the width.
    const int stride = cairo_image_surface_get_stride(surface) / 4;
    const Raster raster = seenPart(pixels, stride, width, height, drawing.whole);
    if (raster.width <= 0) fail("pictures: " + drawing.name + " shows nothing");
    // After the raster come its rows, without margins and without the gaps of the stride.
    // keptRaster and keptPixels rely on exactly this layout.
    std::string bytes(reinterpret_cast<const char*>(&raster), sizeof raster);
    for (int y = raster.top; y < raster.top + raster.height; ++y)
        bytes.append(reinterpret_cast<const char*>(pixels + y * stride + raster.left),
                     static_cast<std::size_t>(raster.width) * 4);
    writeFile(drawing.kept, bytes);
    cairo_destroy(cairo);
    cairo_surface_destroy(surface);
    g_object_unref(handle);
}

// Returns nothing if the file is absent, too short for its head, has no width, or is not as long
// as its head says; makeAll then rasterises anew. With 4-byte ints a raster of 10 x 20 must have
// 16 + 800 = 816 bytes, so a file cut off halfway is not taken for a whole one.
std::optional<Raster> keptRaster(const fs::path& kept) {
    Raster raster;
    std::ifstream in(kept, std::ios::binary);
    if (!in.read(reinterpret_cast<char*>(&raster), sizeof raster)) return {};
    const auto pixels = static_cast<std::uintmax_t>(raster.width) * static_cast<std::uintmax_t>(raster.height);
    if (raster.width <= 0 || fs::file_size(kept) != sizeof raster + pixels * 4) return {};
    return raster;
}

// The pixel at x, y has the index y * raster.width + x. The size is not checked here: makeAll has
// called keptRaster on the file before any page is written.
Pixels keptPixels(const Drawing& drawing) {
    const std::string bytes = readFile(drawing.kept);
    Pixels pixels((bytes.size() - sizeof(Raster)) / 4);
    std::memcpy(pixels.data(), bytes.data() + sizeof(Raster), pixels.size() * 4);
    return pixels;
}

// Places as many as fit; returns how many.
std::size_t packInto(int width, int height, std::vector<stbrp_rect>& rects) {
    // stb_rect_pack needs at least as many nodes as the target is wide. With fewer it may round
    // widths up or run out of nodes, and leave out rectangles that would fit.
    std::vector<stbrp_node> nodes(static_cast<std::size_t>(width));
    stbrp_context context;
    stbrp_init_target(&context, width, height, nodes.data(), width);
    stbrp_pack_rects(&context, rects.data(), static_cast<int>(rects.size()));
    return static_cast<std::size_t>(
        std::count_if(rects.begin(), rects.end(), [](const stbrp_rect& r) { return r.was_packed != 0; }));
}

// One group of drawings on as few and as small pages as they need.
void packGroup(const std::string& group, std::vector<Drawing*> left, std::vector<Page>& pages) {
    // Tried in this order, so the smallest come first. The last one decides what still fits on a
    // page at all.
    static const int sizes[][2] = {{256, 256},   {512, 256},   {512, 512},   {1024, 512}, {1024, 1024},
                                   {1536, 1024}, {1536, 1536}, {2048, 1536}, {2048, 2048}};
    // Each round makes one page and goes on with the drawings that found no room. It ends because
    // a round either places at least one drawing or fails.
    for (int number = 1; !left.empty(); ++number) {
        std::vector<stbrp_rect> rects;
        // The id is the index in `left`, which leads from a packed rectangle back to its drawing.
        // Each side grows by the padding on both ends: a raster 10 wide takes 14.
        for (std::size_t i = 0; i < left.size(); ++i)
            rects.push_back({static_cast<int>(i), left[i]->raster.width + 2 * padding,
                             left[i]->raster.height + 2 * padding, 0, 0, 0});
        Page page;
        std::size_t packed = 0;
        // Each try overwrites the positions and marks of the one before. If no size holds
        // everything, the loop runs out with the result for the largest, and the page takes what
        // fitted there.
        for (const auto& size : sizes) {
            page.width = size[0];
            page.height = size[1];
            packed = packInto(page.width, page.height, rects);
            if (packed == left.size()) break;
        }
        if (packed == 0) fail("pictures: " + left[0]->name + " is larger than a page");
        int usedWidth = 0, usedHeight = 0;
        std::vector<Drawing*> rest;
        for (const stbrp_rect& rect : rects) {
            Drawing* drawing = left[static_cast<std::size_t>(rect.id)];
            if (!rect.was_packed) {
                rest.push_back(drawing);
                continue;
            }
            drawing->page = static_cast<int>(pages.size());
            // The rectangle includes the padding, the drawing's own position does not.
            drawing->x = rect.x + padding;
            drawing->y = rect.y + padding;
            usedWidth = std::max(usedWidth, rect.x + rect.w);
            usedHeight = std::max(usedHeight, rect.y + rect.h);
            page.drawings.push_back(drawing);
        }
        // Cuts the page to the part in use, rounded up to a multiple of four: 253 becomes 256, 256
        // stays. All sizes tried are multiples of four, so this cannot exceed them.
        page.width = (usedWidth + 3) / 4 * 4;
        page.height = (usedHeight + 3) / 4 * 4;
        // The first page of a group "menu" is pictures/menu.pixels, the second
        // pictures/menu_2.pixels.
        page.file = "pictures/" + group + (number > 1 ? "_" + std::to_string(number) : "") + ".pixels";
        pages.push_back(page);
        left = rest;
    }
}

// Writes the pixels as the graphics card takes them, only compressed: the game starts much faster than with PNG. The
// same as a PNG goes to `picture`, for people to look at.
void writePage(const fs::path& file, const fs::path& picture, const Page& page) {
    // A new surface is all zeros, so the gaps between drawings stay fully transparent.
    cairo_surface_t* surface = cairo_image_surface_create(CAIRO_FORMAT_ARGB32, page.width, page.height);
    auto* pixels = reinterpret_cast<std::uint32_t*>(cairo_image_surface_get_data(surface));
    int stride = cairo_image_surface_get_stride(surface) / 4;
    for (const Drawing* drawing : page.drawings) {
        const Raster& raster = drawing->raster;
        const Pixels from = keptPixels(*drawing);
        // Runs over the padding as well and takes the nearest pixel of the raster there. With a
        // width of 10, x = -2 and -1 read column 0, and x = 10 and 11 read column 9. This cannot
        // reach a neighbour, since the packed rectangles include the padding.
        for (int y = -padding; y < raster.height + padding; ++y)
            for (int x = -padding; x < raster.width + padding; ++x) {
                int fromX = std::clamp(x, 0, raster.width - 1), fromY = std::clamp(y, 0, raster.height - 1);
                pixels[(drawing->y + y) * stride + drawing->x + x] =
                    from[static_cast<std::size_t>(fromY * raster.width + fromX)];
            }
    }
    // Cairo has to be told that its memory was written directly, before it uses the surface again
    // for the PNG.
    cairo_surface_mark_dirty(surface);
    fs::create_directories(picture.parent_path());
    if (cairo_surface_write_to_png(surface, picture.c_str()) != CAIRO_STATUS_SUCCESS)
        fail(picture.string() + " cannot be written");

    std::string raw;
    raw.reserve(static_cast<std::size_t>(page.width) * static_cast<std::size_t>(page.height) * 4);
    for (int y = 0; y < page.height; ++y)
        for (int x = 0; x < page.width; ++x) {
            std::uint32_t argb = pixels[y * stride + x];
            // Bytes go out as red, green, blue, alpha, whatever the byte order of the machine:
            // 0x80402010 becomes 40 20 10 80. Cairo keeps colours multiplied by alpha, and they
            // are written that way.
            for (int shift : {16, 8, 0, 24}) raw += static_cast<char>(argb >> shift & 0xff);
        }
    cairo_surface_destroy(surface);
    // The bound covers the worst case, so the output has room even if nothing can be compressed.
    // The string is then cut to the true size.
    std::string packed(ZSTD_compressBound(raw.size()), '\0');
    std::size_t size = ZSTD_compress(packed.data(), packed.size(), raw.data(), raw.size(), 12);
    if (ZSTD_isError(size)) fail(file.string() + " cannot be compressed");
    packed.resize(size);
    writeFile(file, packed);
}

// What a page shows and where: when this is as it was, so is the page.
std::uint64_t markOf(const Page& page) {
    // The name of a kept file holds the key of its drawing, so it stands for the pixels without
    // reading them. Only sizes, places and drawings count, not the way in which writePage writes
    // them.
    std::ostringstream text;
    text << page.width << ' ' << page.height;
    for (const Drawing* drawing : page.drawings)
        text << '\n' << drawing->x << ' ' << drawing->y << ' ' << drawing->kept.filename().string();
    return fingerprint(text.str());
}

std::string indexOf(const std::vector<Entry>& entries, const std::map<std::uint64_t, Drawing>& drawings,
                    const std::vector<Page>& pages) {
    std::ostringstream index;
    for (std::size_t i = 0; i < pages.size(); ++i)
        index << "page\t" << i << '\t' << pages[i].file << '\t' << pages[i].width << '\t' << pages[i].height << '\n';
    for (const Entry& entry : entries) {
        const Drawing& drawing = drawings.at(entry.drawing);
        const Raster& raster = drawing.raster;
        // The height of the whole sheet in pixels, by the same rounding as in rasterise.
        double full = std::ceil(entry.height * entry.pixels - 0.01);
        // Position and size on the page are in pixels; the offsets and the full size after them
        // are in points. The vertical offset counts from the bottom: height 64 at 0.5 pixels gives
        // a sheet of 32, and a raster of height 20 with top 4 leaves 8 pixels below it, which is
        // 16 points.
        index << "picture\t" << entry.name << '\t' << drawing.page << '\t' << drawing.x << '\t' << drawing.y << '\t'
              << raster.width << '\t' << raster.height << '\t' << entry.pixels << '\t' << raster.left / entry.pixels
              << '\t' << (full - raster.top - raster.height) / entry.pixels << '\t' << entry.width << '\t'
              << entry.height;
        for (double border : entry.border) index << '\t' << border;
        index << '\n';
    }
    return index.str();
}

// The order of the steps matters: packing needs the size of every raster, the pages need the
// packed positions, and the index needs both.
std::vector<fs::path> makeAll(const Folders& folders, const std::vector<fs::path>& tables) {
    const fs::path kept = folders.stamps() / "pictures";
    std::vector<Entry> entries;
    for (const fs::path& table : tables) readTable(table, entries);

    // Each different drawing once, whatever number of names it has.
    DrawingKit kit(folders.assets / "pictures");
    // A map leaves its elements where they are while others are added. inOrder and the pages point
    // into it, so a container that moves its elements would break them.
    std::map<std::uint64_t, Drawing> drawings;
    std::vector<Drawing*> inOrder;  // of the tables, so that a changed drawing leaves the others where they are
    std::vector<std::string> groups;
    std::set<std::string> names;
    for (Entry& entry : entries) {
        const Reading line(entry.place);
        if (!names.insert(entry.name).second) fail("pictures: " + entry.name + " is listed twice");
        if (std::find(groups.begin(), groups.end(), entry.group) == groups.end()) groups.push_back(entry.group);
        Drawing drawing;
        drawing.svg = kit.draw(entry.call, entry.width, entry.height);
        drawing.width = entry.width;
        drawing.height = entry.height;
        drawing.pixels = entry.pixels;
        drawing.whole = std::any_of(entry.border, entry.border + 4, [](double b) { return b > 0; });
        drawing.group = entry.group;
        // Begins with file and line, for the messages of rasterise and packGroup. When several
        // names share a drawing, this is the first of them.
        drawing.name = entry.place + entry.name;
        std::ostringstream key;
        // The group is part of the key, so a drawing used in two groups becomes two drawings, one
        // on the pages of each. Names in the same group with equal text, pixels and margins share
        // one.
        key << rasterFormat << ' ' << drawing.group << ' ' << drawing.pixels << ' ' << drawing.whole << drawing.svg;
        entry.drawing = fingerprint(key.str());
        char file[32];
        std::snprintf(file, sizeof file, "%016llx.raster", static_cast<unsigned long long>(entry.drawing));
        drawing.kept = kept / file;
        if (auto [known, fresh] = drawings.emplace(entry.drawing, std::move(drawing)); fresh)
            inOrder.push_back(&known->second);
    }

    // Each task touches only its own drawing and its own file, as the keys differ. A new raster is
    // read back from its file, so kept and new ones take the same path, and value() throws if the
    // file is still not valid.
    inParallel(inOrder.size(), [&](std::size_t i) {
        std::optional<Raster> raster = keptRaster(inOrder[i]->kept);
        if (!raster) {
            rasterise(*inOrder[i]);
            raster = keptRaster(inOrder[i]->kept);
        }
        inOrder[i]->raster = raster.value();
    });

    std::vector<Page> pages;
    for (const std::string& group : groups) {
        std::vector<Drawing*> members;
        for (Drawing* drawing : inOrder)
            if (drawing->group == group) members.push_back(drawing);
        packGroup(group, members, pages);
    }
    // Page pictures/menu_2.pixels has the stamp menu_2.page and the picture menu_2.png, both in
    // the folder of the kept rasters.
    inParallel(pages.size(), [&](std::size_t i) {
        fs::path file = folders.out / pages[i].file, stamp = kept / (fs::path(pages[i].file).stem().string() + ".page");
        std::string mark = std::to_string(markOf(pages[i]));
        if (fs::exists(file) && fs::exists(stamp) && readFile(stamp) == mark) return;
        writePage(file, fs::path(stamp).replace_extension(".png"), pages[i]);
        // Written after the page, so that a run that stops in between leaves no stamp for a page
        // that was not finished.
        writeFile(stamp, mark);
    });

    std::vector<fs::path> made{folders.out / "pictures.txt"};
    writeFile(made.front(), indexOf(entries, drawings, pages));
    for (const Page& page : pages) made.push_back(folders.out / page.file);
    // Rasters that no drawing uses now are removed, or each change to a drawing would leave a file
    // behind. The paths must be spelled alike on both sides, since they are compared as they
    // stand.
    std::set<fs::path> current;
    for (const Drawing* drawing : inOrder) current.insert(drawing->kept);
    for (const fs::path& old : filesBelow(kept, {".raster"}))
        if (!current.count(old)) fs::remove(old);
    return made;
}

}  // namespace

void makePictures(const Folders& folders) {
    const fs::path source = folders.assets / "pictures";
    if (!fs::exists(source)) return;
    // Drawings and texts count as sources too, though only the tables are handed on: the entries
    // in them name what is drawn.
    whenChanged(folders, "pictures/all", filesBelow(source, {".tsv", ".svg", ".txt"}),
                [&] { return makeAll(folders, filesBelow(source, {".tsv"})); });
}
