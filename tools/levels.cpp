// Makes the files of all levels: the first ones from drawings, the rest from their number alone.
#include <algorithm>
#include <cstdio>
#include <cstdlib>

#include "game/levels/level_files.h"
#include "tools/level_board.h"
#include "tools/level_formats.h"
#include "tools/level_player.h"
#include "tools/level_sheet.h"
#include "tools/level_source.h"
#include "tools/maker.h"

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
    std::vector<std::string> notes(shown.size());
    inParallel(shown.size(), [&](std::size_t i) {
        const Level& level = shown[i];
        const Trials trials = tryOut(level, 24, helpAt(level.number));
        const Trials wild = tryOut(level, 12, helpAt(level.number), Player::Wild);
        notes[i] = std::to_string(level.shots) + " shots, needs " + std::to_string(trials.shots.front()) + "-" +
                   std::to_string(trials.middle()) + "-" + std::to_string(trials.shots.back()) + ", wild " +
                   std::to_string(wild.shots.back());
    });
    drawSheet(shown, notes, words[3]);
    for (std::size_t i = 0; i < shown.size(); ++i)
        std::printf("%d\t%s\t%s\n", shown[i].number, shown[i].name.c_str(), notes[i].c_str());
    return 0;
}
