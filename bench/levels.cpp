// How long it takes to read a level. The largest one must take less than a millisecond.
#include "engine/files.h"
#include "game/levels/current_level.h"
#include "game/levels/level_draft.h"

#include <benchmark/benchmark.h>

#include <filesystem>

namespace {

// Far more than a real level has: 11 x 200 cells with five layers over them.
std::string largeXml() {
    std::string cells, marks;
    for (int i = 0; i < 11 * 200; ++i) {
        // Only the first cell has no separator before it, and every third is CE: the text begins
        // CE;@2;@2;CE.
        cells += std::string(i ? ";" : "") + (i % 3 ? "@2" : "CE");
        // Here each cell brings its own semicolon, and every fourth an h behind it: the text
        // begins ;h;;;;h.
        marks += i % 4 ? ";" : ";h";
    }
    std::string text = "<level width=\"11\" height=\"200\"><property name=\"elements\">" + cells + "</property>";
    for (const char* layer : {"helpers", "masks", "locks", "frozens", "wings"})
        text += "<property name=\"" + std::string(layer) + "\">" + marks + "</property>";
    return text + "</level>";
}

// Makes 11 x 30 = 330 cells, each with its place and two entries under "b". Cell 25 gets the place
// [3,2].
std::string largeJson() {
    std::string text = R"({"q":30,"gm":2,"gl":0,"c":4,"sl":[1,2,900],"g":[)";
    for (int i = 0; i < 11 * 30; ++i)
        text += std::string(i ? "," : "") + R"({"p":[)" + std::to_string(i % 11) + "," + std::to_string(i / 11) +
                R"(],"b":[{"id":31,"p":{"c":2}},{"id":19}]})";
    return text + "]}";
}

// Each of the 200 lines has eleven entries, to match the 11/200 in the first line.
std::string largeKeywordLines() {
    std::string text = "SIZE 11/200\n";
    for (int i = 0; i < 200; ++i) text += "120/1 126 1/16 7 5 4 3 2 1 62 63\n";
    return text;
}

// Makes 12 x 200 = 2400 lines, one for each cell; i = 30 gives B 6/2/1/51/0/-1/0.
std::string largeTagLines() {
    std::string text = "S 12/200\nSL 0\n";
    for (int i = 0; i < 12 * 200; ++i)
        text += "B " + std::to_string(i % 12) + "/" + std::to_string(i / 12) + "/1/51/0/-1/0\n";
    return text;
}

void read(benchmark::State& state, LevelSource source, const std::string& text) {
    // Scrambled once ahead of the loop. Each round passes the result through scrambledLevel again
    // and parses what comes out, so the time covers that pass as well as the parsing.
    auto scrambled = scrambledLevel(text);
    for (auto _ : state)
        if (!readLevelText(source, 12, scrambledLevel(scrambled), "large")) state.SkipWithError("not a level");
}

// The macro puts these arguments into a lambda, so the text is built anew at each run of the
// benchmark, but before its timed loop.
BENCHMARK_CAPTURE(read, xml, LevelSource::Xml, largeXml())->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(read, json, LevelSource::Json, largeJson())->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(read, keyword_lines, LevelSource::KeywordThird, largeKeywordLines())->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(read, tag_lines, LevelSource::TagLineFirst, largeTagLines())->Unit(benchmark::kMicrosecond);

// The one of the built levels with the largest file, from disk into the statics.
void largestLevel(benchmark::State& state) {
    engine::files::setRoot(CONTENT_FOLDER);
    int largest = 1;
    std::uintmax_t most = 0;
    for (int level = 1; level <= LevelXmlSyntax::LastLevel; ++level) {
        std::error_code missing;
        auto size =
            std::filesystem::file_size(engine::files::fullPath(levelFile(levelSource(level, -1), level)), missing);
        // A level without a file sets the error code instead of throwing, and is passed over. Of
        // two equal sizes the lower level stays. If no file is found, largest is still 1, and the
        // read below reports the error.
        if (!missing && size > most) most = size, largest = level;
    }
    // readLevel is given only the number, so the source under which the file was found is set here
    // first.
    LevelXmlSyntax::data = static_cast<int>(levelSource(largest, -1));
    for (auto _ : state)
        if (!LevelXmlSyntax::readLevel(largest)) state.SkipWithError("no levels are built");
    state.SetLabel("level " + std::to_string(largest));
}
BENCHMARK(largestLevel)->Unit(benchmark::kMicrosecond);

}  // namespace

BENCHMARK_MAIN();
