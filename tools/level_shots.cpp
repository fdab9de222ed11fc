// How many shots each level gives. Bots play the real game: a level gets as many as let the casual one win as often as
// the wave of difficulty wants, and always enough for the smart one.
#include "game/levels/current_level.h"
#include "host/desktop/bot.h"
#include "tools/level_bots.h"
#include "tools/level_generator.h"
#include "tools/level_source.h"
#include "tools/maker.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <map>
#include <sstream>

namespace fs = std::filesystem;

namespace {

constexpr int kMost = 120;  // who needs more shots than that has met a wall
constexpr int kFewest = 12;
constexpr int kLongest = 70;  // nobody wants to shoot more often than that

// By several tries, ascending.
std::vector<int> shotsNeeded(int level, host::BotKind kind, std::uint32_t tries, const host::BotPast& past = {}) {
    std::vector<int> needed;
    for (std::uint32_t seed = 1; seed <= tries; ++seed) {
        const host::BotResult result = host::botPlays(level, kind, seed, kMost, past);
        needed.push_back(result.end == host::LevelRun::End::Won ? result.shots : kMost);
    }
    std::sort(needed.begin(), needed.end());
    return needed;
}

int atShare(const std::vector<int>& sorted, int percent) {
    return sorted[(sorted.size() - 1) * static_cast<std::size_t>(percent) / 100];
}

// Eleven games may have been lucky ones: plays on until wins or losses lead by two.
bool losesMore(int level, int shots) {
    int lead = 0;
    for (std::uint32_t seed = 101; std::abs(lead) < 2 && seed < 150; ++seed)
        lead += host::botPlays(level, host::BotKind::Casual, seed, shots).end == host::LevelRun::End::Won ? 1 : -1;
    return lead < 0;
}

std::string play(int level) {
    const std::vector<int> smart = shotsNeeded(level, host::BotKind::Smart, 4),
                           casual = shotsNeeded(level, host::BotKind::Casual, 11);
    // The drawn levels, which everybody plays first, have a gentler wave.
    const int demand = level <= levels::LastDrawn ? levels::demand(level) / 3 : levels::demand(level);
    const int share = std::max(60, 95 - demand / 2);  // below that some would lose ten times by bad luck alone
    int shots = std::max({atShare(casual, share) + 1, atShare(smart, 75) + 2, kFewest});
    // After wins in a row the game shuffles the colours of odd levels, and who plays well comes to them that way. Each
    // loss softens that, so nobody else needs to get far more shots than he can use.
    if (level > levels::LastDrawn && level % 2) {
        const std::vector<int> winner = shotsNeeded(level, host::BotKind::Casual, 11, {.wins = 3});
        shots = std::max(shots, std::min({atShare(winner, 50), atShare(casual, 50) * 2 + 10, kLongest}));
    }
    if (losesMore(level, shots))
        shots = std::max(shots, atShare(shotsNeeded(level, host::BotKind::Casual, 22), share) + 1);
    std::string row;
    for (int number : {level, shots, smart.front(), atShare(smart, 50), smart.back(), casual.front(),
                       atShare(casual, 50), casual.back()})
        row += (row.empty() ? "" : "\t") + std::to_string(number);
    return row + "\n";
}

void addLevels(const std::string& range, std::vector<int>& levels) {
    const std::size_t to = range.find('-');
    const int first = std::atoi(range.c_str()), last = to == range.npos ? first : std::atoi(range.c_str() + to + 1);
    for (int level = first; level <= last; ++level) levels.push_back(level);
}

// A level keeps its shots as long as the casual bot usually needs about as many as when it got them.
bool isAsBefore(int usual, const std::string& row) {
    int before = 0;
    std::sscanf(row.c_str(), "%*d %*d %*d %*d %*d %*d %d", &before);
    return std::abs(usual - before) * 5 <= before;
}

}  // namespace

int levelShots(int count, char** words) {
    if (count < 4) fail("usage: try_levels shots ASSETS CONTENT [LEVEL or FIRST-LAST]...");
    const fs::path file = fs::path(words[2]) / "levels" / "shots.tsv";
    std::vector<int> wanted;
    for (int i = 4; i < count; ++i) addLevels(words[i], wanted);
    if (count == 4) addLevels("1-" + std::to_string(LevelXmlSyntax::LastLevel), wanted);

    std::map<int, std::string> table;  // rows of other levels stay
    std::istringstream before(fs::exists(file) ? readFile(file) : "");
    for (std::string row; std::getline(before, row);)
        if (const int level = std::atoi(row.c_str())) table[level] = row;
    std::istringstream played(
        onAllCores(fs::absolute(words[3]), wanted.size(), [&](std::size_t i) { return play(wanted[i]); }));
    std::map<int, int> better;  // for the drawn levels, whose files say their shots
    for (std::string row; std::getline(played, row);) {
        int level = 0, shots = 0, best = 0, usual = 0;
        std::sscanf(row.c_str(), "%d %d %d %*d %*d %*d %d", &level, &shots, &best, &usual);
        if (best >= kMost) std::printf("level %d is a wall: no bot can win it\n", level);
        if (level > levels::LastDrawn && isAsBefore(usual, table[level])) continue;
        if (level > levels::LastDrawn && (usual < 6 || usual > 60 || shots > kLongest))
            std::printf("level %d needs %d shots and gives %d: name it in %s\n", level, usual, shots,
                        usual < 6 ? "thrownAgain" : "tiring");
        if (level <= levels::LastDrawn)
            better[level] = shots;
        else
            table[level] = row;
    }
    for (const fs::path& drawing : filesBelow(levels::drawings(words[2]), {".txt"})) {
        const levels::Level level = levels::readSource(drawing);
        const int good = better[level.number];
        if (good > level.shots || (good && good * 3 / 2 < level.shots))
            std::printf("%s: %d shots are %s, %d are better\n", drawing.c_str(), level.shots,
                        good > level.shots ? "few" : "many", good);
    }
    std::string text =
        "# Made by try_levels shots. Level, its shots; then the fewest, the middle and the most that the smart "
        "bot\n"
        "# needed, and the casual one\n";
    for (const auto& [level, row] : table) text += row + "\n";
    writeFile(file, text);
    return 0;
}
