// For whoever makes levels: try_levels sheet draws them side by side, try_levels shots lets bots find out how many
// shots each one needs, try_levels careers how often they win when they play one after the other.
#include "tools/level_generator.h"
#include "tools/level_player.h"
#include "tools/level_sheet.h"
#include "tools/level_source.h"
#include "tools/maker.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <cstring>

namespace fs = std::filesystem;
using namespace levels;

// Declared outside the nameless namespace, as their definitions are not in this file and must be
// found by the linker.
int levelShots(int count, char** words);
int levelCareers(int count, char** words);

namespace {

// Gathers the levels from FIRST to LAST, both included, lets bots try each one, then draws the
// sheet and prints a line per level with its number, name and notes. Drawn levels come from files,
// later ones from the generator.
int levelSheet(int count, char** words) {
    if (count < 6) fail("usage: try_levels sheet ASSETS PICTURE.png FIRST LAST [ANSWER]");
    const fs::path assets = words[2];
    const int first = std::atoi(words[4]), last = std::atoi(words[5]);
    std::vector<Level> shown;
    // Without ANSWER it is 0, and drawings() picks the folder by it.
    const int answer = count > 6 ? std::atoi(words[6]) : 0;
    for (const fs::path& file : filesBelow(drawings(assets, answer), {".txt"})) {
        Level level = readSource(file);
        if (level.number >= first && level.number <= last) shown.push_back(std::move(level));
    }
    const Generator generator(readFigures(assets / "levels" / "figures.txt"),
                              readShots(assets / "levels" / "shots.tsv"),
                              readTimetable(assets / "levels" / "timetable.txt"));
    std::vector<int> numbers;
    // Starts after LastDrawn even if FIRST is lower. If LAST is not above LastDrawn, the list
    // stays empty and nothing is generated.
    for (int number = std::max(first, LastDrawn + 1); number <= last; ++number) numbers.push_back(number);
    const std::size_t drawn = shown.size();
    // Makes all the room beforehand: each job then writes only its own element, and the vector
    // never moves while others write. With 4 drawn levels, job 0 fills shown[4]. The order stays
    // the same whichever job ends first.
    shown.resize(drawn + numbers.size());
    inParallel(numbers.size(), [&](std::size_t i) { shown[drawn + i] = generator.level(numbers[i]); });
    std::vector<std::string> notes(shown.size());
    // A second round, because the trials need the generated levels in place. notes[i] belongs to
    // shown[i], which the sheet and the printed list rely on.
    inParallel(shown.size(), [&](std::size_t i) {
        const Level& level = shown[i];
        const Trials trials = tryOut(level, 15, helpAt(level.number));
        notes[i] = std::to_string(level.shots) + " shots, needs " + std::to_string(trials.shots.front()) + "-" +
                   std::to_string(trials.middle()) + "-" + std::to_string(trials.shots.back());
        // The first three levels are also tried 100 times by the Wild player, and only the last
        // entry of those shots is noted.
        if (level.number <= 3)
            notes[i] += ", wild " + std::to_string(tryOut(level, 100, helpAt(level.number), Player::Wild).shots.back());
        if (level.number > LastDrawn) notes[i] += ", demand " + std::to_string(demand(level.number));
    });
    // "-" as the picture's name skips the drawing and leaves just the printed list.
    if (std::string(words[3]) != "-") drawSheet(shown, notes, assets / "pictures", words[3]);
    for (std::size_t i = 0; i < shown.size(); ++i)
        std::printf("%d\t%s\t%s\n", shown[i].number, shown[i].name.c_str(), notes[i].c_str());
    return 0;
}

}  // namespace

int main(int count, char** words) {
    // The count is checked first, since words[1] is no word to compare when the program is called
    // without arguments.
    if (count > 1 && std::strcmp(words[1], "sheet") == 0) return levelSheet(count, words);
    if (count > 1 && std::strcmp(words[1], "shots") == 0) return levelShots(count, words);
    if (count > 1 && std::strcmp(words[1], "careers") == 0) return levelCareers(count, words);
    fail("usage: try_levels sheet|shots|careers ...; docs/levels.md and docs/shooter.md tell more");
}
