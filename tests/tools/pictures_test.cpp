// The picture builder, run as a program on small picture folders.
#include "tests/asset_builder.h"

#include <gtest/gtest.h>
#include <zstd.h>

#include <filesystem>
#include <fstream>
#include <map>
#include <sstream>
#include <string>
#include <vector>

#include <unistd.h>

namespace fs = std::filesystem;

namespace {

// Lays out a small picture folder on disk, runs the builder on it and reads back what came out:
// the index as numbers by picture, and a page as raw pixels. The constructor writes two colours,
// one part and two pages; a test then compares the result with sums done by hand, or changes a
// file and builds again. An empty answer from build() means success, otherwise it holds the
// complaint. The folder carries the process id, so runs side by side do not meet, and the
// destructor clears it for the next test.
class PictureFolder : public testing::Test {
protected:
    PictureFolder() {
        // The first shade after a name is what {colour.base} draws with: blue.base is #0000ff,
        // which the page "cold" is checked for.
        write("palette.txt", "red #ff0000 #ff8080 #800000\nblue #0000ff #8080ff #000080\n");
        write("shared.svg", "");
        write("parts/all/square.svg",
              "<!-- colour -->\n<rect x=\"10\" y=\"10\" width=\"20\" height=\"20\" fill=\"{colour.base}\"/>");
        // A page line gives a name and the pixels to a point, and the pictures below it belong to
        // that page until the next page line. The word after "square" fills the part's parameter
        // colour; the fourth column of frame.png is its borders.
        write("all.tsv",
              "page\twarm\t2\nrose.png\tsquare red\t40x60\ntulip.png\tsquare red\t40x60\n"
              "frame.png\tsquare red\t40x60\t12 12 12 12\npage\tcold\t1\nice.png\tsquare blue\t40x60\n");
    }
    ~PictureFolder() override { fs::remove_all(root_); }

    void write(const std::string& file, const std::string& text) {
        fs::path path = root_ / "assets/pictures" / file;
        fs::create_directories(path.parent_path());
        std::ofstream(path) << text;
    }

    std::string build() { return makeAssets(root_, "pictures"); }
    fs::path out() const { return root_ / "out"; }

    // By picture: page, x, y, width, height, pixels, offset x and y, size x and y, four borders.
    std::map<std::string, std::vector<double>> index() const {
        std::map<std::string, std::vector<double>> found;
        std::ifstream in(out() / "pictures.txt");
        for (std::string line; std::getline(in, line);) {
            std::istringstream words(line);
            std::string kind, name;
            words >> kind >> name;
            if (kind != "picture") continue;
            for (double value; words >> value;) found[name].push_back(value);
        }
        return found;
    }

    std::string page(const std::string& name) const {
        std::ifstream in(out() / "pictures" / (name + ".pixels"), std::ios::binary);
        std::string packed((std::istreambuf_iterator<char>(in)), {});
        // The frame has to carry its unpacked size, because the buffer is made from it before
        // anything is unpacked.
        std::string pixels(ZSTD_getFrameContentSize(packed.data(), packed.size()), '\0');
        ZSTD_decompress(pixels.data(), pixels.size(), packed.data(), packed.size());
        return pixels;
    }

    fs::path root_ = fs::temp_directory_path() / ("pictures" + std::to_string(getpid()));
};

TEST_F(PictureFolder, CutsMarginsAndDrawsEachDrawingOnce) {
    ASSERT_EQ(build(), "");
    auto all = index();
    std::vector<double> rose = all.at("rose.png");
    // Equal in page and place too, so both names point to one stored drawing.
    EXPECT_EQ(rose, all.at("tulip.png"));
    // 20 points of colour at 2 pixels, 10 from the left and 30 from below, on a sheet of 40 by 60
    EXPECT_EQ(std::vector<double>(rose.begin() + 3, rose.begin() + 10),
              (std::vector<double>{40, 40, 2, 10, 30, 40, 60}));
    // What stretches keeps its margins, because its borders count from them.
    std::vector<double> frame = all.at("frame.png");
    EXPECT_EQ(std::vector<double>(frame.begin() + 3, frame.end()),
              (std::vector<double>{80, 120, 2, 0, 0, 40, 60, 12, 12, 12, 12}));
}

TEST_F(PictureFolder, FillsTheGapBetweenPicturesWithTheirEdge) {
    ASSERT_EQ(build(), "");
    std::vector<double> ice = index().at("ice.png");
    std::string pixels = page("cold");
    ASSERT_EQ(pixels.size(), 24u * 24 * 4);  // 20 pixels and 2 around them
    EXPECT_EQ(ice[1], 2);
    for (std::size_t at = 0; at < pixels.size(); at += 4)
        ASSERT_EQ(pixels.substr(at, 4), std::string("\x00\x00\xff\xff", 4));
}

TEST_F(PictureFolder, MakesAgainOnlyWhatChanged) {
    ASSERT_EQ(build(), "");
    std::string warm = page("warm");
    // With the time pushed back an hour, a file that is written again shows it, however quickly
    // the second build follows.
    fs::file_time_type long_ago = fs::file_time_type::clock::now() - std::chrono::hours(1);
    for (const char* name : {"warm", "cold"})
        fs::last_write_time(out() / "pictures" / (std::string(name) + ".pixels"), long_ago);

    // Red changes and blue does not. The palette is now newer than both pages, so its date alone
    // must not cause "cold" to be made again.
    write("palette.txt", "red #ff8800 #ff8080 #800000\nblue #0000ff #8080ff #000080\n");
    ASSERT_EQ(build(), "");
    EXPECT_NE(page("warm"), warm);
    EXPECT_EQ(fs::last_write_time(out() / "pictures/cold.pixels"), long_ago);
}

TEST_F(PictureFolder, NamesTheMistake) {
    const struct {
        const char *file, *text, *complaint;
    } cases[] = {
        {"all.tsv", "page\ta\t1\nx.png\tcircle red\t4x4\n", "all.tsv:2: pictures: there is no part \"circle\""},
        {"all.tsv", "page\ta\t1\nx.png\tsquare\t40x40\n", "lacks \"colour\""},
        {"all.tsv", "page\ta\t1\nx.png\tsquare mauve\t40x40\n", "no \"mauve.base\""},
        {"all.tsv", "page\ta\t1\nx.png\tsquare red\t5x5\n", "all.tsv:2: x.png shows nothing"},
        {"all.tsv", "page\ta\t1\nx.png\tsquare red\tlarge\n", "all.tsv:2: expected"},
        {"all.tsv", "page\ta\t1\nx.png\tsquare red\t40x40\nx.png\tsquare red\t40x40\n",
         "all.tsv:3: pictures: x.png is listed twice"},
        {"all.tsv", "page\ta\t1\nx.png\tsquare red\t3000x40\t1 1 1 1\n", "all.tsv:2: x.png is larger than a page"},
        {"palette.txt", "# shades\nred #ff0000 #ff8080 #80000\n", "palette.txt:2: \"#80000\" is no colour"},
        {"parts/square.svg", "<!-- colour -->", "another part has this name"},
        {"parts/all/square.svg", "<!-- colour -->{if colour}<g/>", "{end} is missing"},
        {"parts/all/square.svg", "<!-- colour -->{use square red}", "uses itself"},
        {"parts/all/square.svg", "<!-- colour -->{4*wide}", "\"wide\" is no number"},
        {"parts/all/square.svg", "<!-- colour --><rect", ".png: XML parse error"},
    };
    for (const auto& c : cases) {
        fs::path file = root_ / "assets/pictures" / c.file;
        std::ifstream in(file);
        // Read before write() replaces it. A file that does not exist yet gives an empty text,
        // which tells the end of the loop to remove it instead of restoring it.
        std::string good((std::istreambuf_iterator<char>(in)), {});
        write(c.file, c.text);
        std::string said = build();
        EXPECT_NE(said.find(c.complaint), std::string::npos) << c.text << "\nsaid: " << said;
        if (good.empty())
            fs::remove(file);
        else
            write(c.file, good);
    }
    // Shows that the loop has put back what it spoilt.
    EXPECT_EQ(build(), "");
}

}  // namespace
