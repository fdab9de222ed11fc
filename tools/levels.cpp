// Makes the files of all levels: the first ones from drawings, the rest from their number alone.
#include "game/levels/current_level.h"
#include "game/levels/level_files.h"
#include "tools/level_board.h"
#include "tools/level_formats.h"
#include "tools/level_generator.h"
#include "tools/level_source.h"
#include "tools/maker.h"

#include <algorithm>

namespace fs = std::filesystem;
using namespace levels;

namespace {

std::string textFor(LevelSource source, const Level& level) {
    switch (source) {
        case LevelSource::TagLineFirst:
        case LevelSource::TagLineSecond:
            return tagText(level);
        case LevelSource::Json:
            return jsonText(level);
        case LevelSource::Xml:
            return xmlText(level);
        default:
            return keywordText(level);
    }
}

// Every source that the game may choose for this level, whatever the phone answers.
std::vector<fs::path> writeLevel(const Folders& folders, const Level& level) {
    std::vector<LevelSource> sources;
    for (int variant = 0; variant < LevelSources; ++variant) {
        const LevelSource source = levelSource(level.number, variant);
        if (std::find(sources.begin(), sources.end(), source) == sources.end()) sources.push_back(source);
    }
    std::vector<fs::path> made;
    for (LevelSource source : sources) {
        made.push_back(folders.out / levelFile(source, level.number));
        writeFile(made.back(), scrambledLevel(textFor(source, level)));
    }
    return made;
}

constexpr int kLastLevel = LevelXmlSyntax::LastLevel, kBand = 100;  // a band is made again as a whole

}  // namespace

void makeLevels(const Folders& folders) {
    const std::vector<fs::path> drawn = filesBelow(folders.assets / "levels" / "drawn", {".txt"});
    whenChanged(folders, "levels-drawn", drawn, [&] {
        std::vector<fs::path> made;
        for (const fs::path& file : drawn)
            for (fs::path& path : writeLevel(folders, readSource(file))) made.push_back(std::move(path));
        return made;
    });

    const fs::path figureFile = folders.assets / "levels" / "figures.txt";
    const fs::path shotFile = folders.assets / "levels" / "shots.tsv";
    std::vector<fs::path> inputs{figureFile};
    if (fs::exists(shotFile)) inputs.push_back(shotFile);
    const std::vector<Figure> figures = readFigures(figureFile);
    const std::map<int, int> shots = readShots(shotFile);
    inParallel(kLastLevel / kBand + 1, [&](std::size_t band) {
        const int first = std::max(LastDrawn + 1, static_cast<int>(band) * kBand);
        const int last = std::min(kLastLevel, static_cast<int>(band) * kBand + kBand - 1);
        whenChanged(folders, "levels-" + std::to_string(first), inputs, [&] {
            std::vector<fs::path> made;
            for (int number = first; number <= last; ++number)
                for (fs::path& path : writeLevel(folders, generate(number, figures, shots)))
                    made.push_back(std::move(path));
            return made;
        });
    });
}
