// Makes the files of all levels: the first ones from drawings, the rest from their number alone.
#include "game/levels/current_level.h"
#include "game/levels/level_files.h"
#include "tools/level_board.h"
#include "tools/level_formats.h"
#include "tools/level_generator.h"
#include "tools/level_player.h"
#include "tools/level_sheet.h"
#include "tools/level_source.h"
#include "tools/maker.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>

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

std::vector<fs::path> drawings(const fs::path& assets) { return filesBelow(assets / "levels" / "drawn", {".txt"}); }

}  // namespace

void makeLevels(const Folders& folders) {
    const std::vector<fs::path> drawn = drawings(folders.assets);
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

int levelSheet(int count, char** words) {
    if (count < 6) fail("usage: make_assets level-sheet ASSETS PICTURE.png FIRST LAST");
    const fs::path assets = words[2];
    const int first = std::atoi(words[4]), last = std::atoi(words[5]);
    std::vector<Level> shown;
    for (const fs::path& file : drawings(assets)) {
        Level level = readSource(file);
        if (level.number >= first && level.number <= last) shown.push_back(std::move(level));
    }
    const std::vector<Figure> figures = readFigures(assets / "levels" / "figures.txt");
    const std::map<int, int> shots = readShots(assets / "levels" / "shots.tsv");
    std::vector<int> numbers;
    for (int number = std::max(first, LastDrawn + 1); number <= last; ++number) numbers.push_back(number);
    const std::size_t drawn = shown.size();
    shown.resize(drawn + numbers.size());
    inParallel(numbers.size(), [&](std::size_t i) { shown[drawn + i] = generate(numbers[i], figures, shots); });
    std::vector<std::string> notes(shown.size());
    inParallel(shown.size(), [&](std::size_t i) {
        const Level& level = shown[i];
        const Trials trials = tryOut(level, 15, helpAt(level.number));
        notes[i] = std::to_string(level.shots) + " shots, needs " + std::to_string(trials.shots.front()) + "-" +
                   std::to_string(trials.middle()) + "-" + std::to_string(trials.shots.back());
        if (level.number <= 3)
            notes[i] += ", wild " + std::to_string(tryOut(level, 100, helpAt(level.number), Player::Wild).shots.back());
        if (level.number > LastDrawn) notes[i] += ", demand " + std::to_string(demand(level.number));
    });
    if (std::string(words[3]) != "-") drawSheet(shown, notes, words[3]);
    for (std::size_t i = 0; i < shown.size(); ++i)
        std::printf("%d\t%s\t%s\n", shown[i].number, shown[i].name.c_str(), notes[i].c_str());
    return 0;
}
