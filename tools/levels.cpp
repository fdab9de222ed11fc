// Makes the files of all levels: the first ones from drawings, the rest from their number alone.
#include "game/levels/current_level.h"
#include "game/levels/level_files.h"
#include "tools/level_board.h"
#include "tools/level_formats.h"
#include "tools/level_generator.h"
#include "tools/level_source.h"
#include "tools/maker.h"

#include <algorithm>
#include <map>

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
        // Several variants may lead to the same source. It is kept once, so that no file is
        // written or listed twice.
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

// Each level from `first` to `last` has one drawing in the folder.
std::vector<Level> readDrawings(const fs::path& folder, int first, int last) {
    std::map<int, std::string> drawn;
    std::vector<Level> levels;
    for (const fs::path& file : filesBelow(folder, {".txt"})) {
        const int number = levels.emplace_back(readSource(file)).number;
        const std::string level = file.string() + ": level " + std::to_string(number);
        if (number < first || number > last) fail(level + " is not among those that are drawn here");
        // emplace keeps the first entry, so `same` still names the earlier file when a number
        // comes again.
        const auto [same, isNew] = drawn.emplace(number, file.filename());
        if (!isNew) fail(level + " is drawn in " + same->second + ", too");
    }
    // Catches a missing folder, too: filesBelow then finds nothing, and the first number fails.
    for (int number = first; number <= last; ++number)
        if (!drawn.count(number)) fail(folder.string() + ": there is no drawing of level " + std::to_string(number));
    return levels;
}

// The drawn levels keep to the timetable, too: nothing comes early, and what was new is soon seen again.
void checkEntrances(const std::vector<Level>& drawn, const Timetable& timetable) {
    for (const Performer& who : timetable) {
        if (who.part == Part::Board) continue;
        const auto wrong = [&](int level, const char* what) {
            fail("level " + std::to_string(level) + ": " + who.name + what + " (assets/levels/timetable.txt)");
        };
        // Somebody new on level 8 has to be there on 8, on no drawn level before it, and again on
        // 9, 10 or 11. When those three levels go past LastDrawn, the drawings cannot show a
        // return, and none is asked for.
        bool back = who.from + 3 > LastDrawn;
        for (const Level& level : drawn) {
            const bool there = plays(who, level.board);
            if (there && level.number < who.from) wrong(level.number, " comes too early");
            if (!there && level.number == who.from) wrong(level.number, " should be new here");
            back = back || (there && level.number > who.from && level.number <= who.from + 3);
        }
        if (!back) wrong(who.from, " is new here, and does not come back within three levels");
    }
}

}  // namespace

void makeLevels(const Folders& folders) {
    const fs::path timetableFile = folders.assets / "levels" / "timetable.txt";
    // Read on each run, even when nothing has changed, as both the check of the drawings and the
    // generator need it.
    const Timetable timetable = readTimetable(timetableFile);
    std::vector<fs::path> drawnInputs{timetableFile};
    for (int answer : {0, 1, 3})
        for (const fs::path& file : filesBelow(drawings(folders.assets, answer), {".txt"})) drawnInputs.push_back(file);
    whenChanged(folders, "levels-drawn", drawnInputs, [&] {
        const std::vector<Level> drawn = readDrawings(drawings(folders.assets), 1, LastDrawn);
        // Comes before the first file is written, so a level that breaks the timetable stops the
        // build with the old files still in place.
        checkEntrances(drawn, timetable);
        std::vector<fs::path> made;
        for (const Level& level : drawn)
            for (fs::path& path : writeLevel(folders, level)) made.push_back(std::move(path));
        for (int answer : {1, 3})  // in place of the same level as it usually is
            for (const Level& level : readDrawings(drawings(folders.assets, answer), 11, 20)) {
                // writeLevel has put the usual level into the file of every source. This
                // overwrites the one that the answer leads to, so it has to come second. `made`
                // has the path already, as long as the answer is below LevelSources and the level
                // not above LastDrawn.
                const LevelSource source = levelSource(level.number, answer);
                writeFile(folders.out / levelFile(source, level.number), scrambledLevel(textFor(source, level)));
            }
        return made;
    });

    const fs::path figureFile = folders.assets / "levels" / "figures.txt";
    const fs::path shotFile = folders.assets / "levels" / "shots.tsv";
    std::vector<fs::path> inputs{figureFile, timetableFile};
    // whenChanged stops the build when it cannot read an input, so the optional file is named only
    // when it is there. Its coming or going changes the hash, and the bands are made again.
    if (fs::exists(shotFile)) inputs.push_back(shotFile);
    const Generator generator(readFigures(figureFile), readShots(shotFile), timetable);
    // Rounded down, plus one for the band that holds the last level: if that were 250, there would
    // be three bands, ending at 99, 199 and 250.
    inParallel(kLastLevel / kBand + 1, [&](std::size_t band) {
        const int first = std::max(LastDrawn + 1, static_cast<int>(band) * kBand);
        const int last = std::min(kLastLevel, static_cast<int>(band) * kBand + kBand - 1);
        // The stamp is named after the band's first level, so a missing output brings back only
        // its own band.
        whenChanged(folders, "levels-" + std::to_string(first), inputs, [&] {
            std::vector<fs::path> made;
            for (int number = first; number <= last; ++number)
                for (fs::path& path : writeLevel(folders, generator.level(number))) made.push_back(std::move(path));
            return made;
        });
    });
}
