// The asset builder, run as people run it, on layouts of the test's own.
#include "tests/asset_builder.h"

#include <gtest/gtest.h>

#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <sstream>

namespace fs = std::filesystem;

class LayoutBuilder : public testing::Test {
protected:
    // The process id keeps test programs that run side by side out of each other's folder.
    // Whatever an earlier process with the same id left there is cleared first, because the
    // builder would read it too.
    LayoutBuilder() : folder_(fs::temp_directory_path() / ("wren_builder_" + std::to_string(getpid()))) {
        fs::remove_all(folder_);
        write("frames/styles.xml", R"(<styles green="#1c7f33"><style name="big" size="50" color="{green}"/></styles>)");
        // The expected output below follows from this frame: a card of width 60 gets half = 30, so
        // its text lands at "30 9". An empty title drops the text, and {$color} takes the value of
        // color as a name to look up, so "green" ends as #1c7f33.
        write("frames/card.xml", R"(<frame width="100" half="{width/2}" title="" color="green">
            <image picture="card.png" size="{width} 40"><text when="{title}" style="big" pos="{half} 9" color="{$color}"/><slot/>
            </image><slot name="beside"/></frame>)");
    }
    ~LayoutBuilder() override { fs::remove_all(folder_); }

    void write(const std::string& name, const std::string& content) {
        fs::path file = folder_ / "assets/layouts" / name;
        fs::create_directories(file.parent_path());
        std::ofstream(file) << content;
    }
    // A file that does not exist reads as an empty string here.
    std::string made(const std::string& name) {
        std::ostringstream all;
        all << std::ifstream(folder_ / "out" / name).rdbuf();
        std::string text = all.str(), out;
        for (std::size_t i = 0; i < text.size(); ++i)  // without line breaks and indents
            if (text[i] == '\n')
                i = text.find_first_not_of(' ', i + 1) - 1;
            else
                out += text[i];
        return out;
    }
    // Gives back what the builder said; an empty string means that it had nothing to complain
    // about.
    std::string build() { return makeAssets(folder_, "layouts"); }
    fs::path folder_;
};

TEST_F(LayoutBuilder, WritesPlainElementsUnderEveryName) {
    write("a/screen.xml", R"(<layout file="one.csb deep/two.csb">
        <card name="first" pos="1 2" width="60" title="yes" color="green"><node name="in"/><node slot="beside" name="by"/></card>
        <repeat times="3" columns="2"><node name="n{n}" pos="{column*10+5} {-row}"/></repeat></layout>)");
    EXPECT_EQ(build(), "");
    EXPECT_EQ(made("one.csb"),
              R"(<layout><image picture="card.png" size="60 40" name="first" pos="1 2">)"
              R"(<text size="50" color="#1c7f33" pos="30 9"/><node name="in"/></image><node name="by"/>)"
              R"(<node name="n1" pos="5 0"/><node name="n2" pos="15 0"/><node name="n3" pos="5 -1"/></layout>)");
    EXPECT_EQ(made("deep/two.csb"), made("one.csb"));

    write("a/screen.xml", R"(<layout file="one.csb"/>)");
    EXPECT_EQ(build(), "");
    EXPECT_FALSE(fs::exists(folder_ / "out/deep/two.csb")) << "what is no longer made goes";
}

TEST_F(LayoutBuilder, NamesFileAndLineOfEveryMistake) {
    write("frames/endless.xml", "<frame><endless/></frame>");
    write("frames/wrong.xml", "<frame>\n<node size='{breadth}'/></frame>");
    write("bad.xml",
          "<layout file='bad.csb'>\n<buton/>\n<node pos='1'/>\n<wrong/><endless/>\n<text style='bigg'/>\n"
          "<card title='a' color='gren'/><card title='a' width='wide'/></layout>");
    write("nameless.xml", "<layout/>");
    write("same.xml", "<layout file='bad.csb'/>");
    write("torn.xml", "<layout>\n<node");
    std::string said = build();
    // The messages are looked for anywhere in the output, so their order is free, but one run must
    // report them all instead of stopping at the first.
    for (const char* wanted :
         {"bad.xml:2: no element <buton>", "bad.xml:3: pos=\"1\"", "wrong.xml:2: {breadth}", "without end",
          "bad.xml:5: there is no style \"bigg\"", "bad.xml:6", "nameless.xml:1: file=", "already made", "torn.xml:2"})
        EXPECT_NE(said.find(wanted), std::string::npos) << wanted << "\n" << said;
}
