// How the levels feel to somebody who plays them one after the other: after wins in a row the game makes odd ones
// harder.
#include "game/levels/current_level.h"
#include "tools/level_bots.h"
#include "tools/level_generator.h"
#include "tools/maker.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <sstream>
#include <utility>
#include <vector>

namespace {

constexpr int kStretch = 50;  // levels that one player plays
constexpr int kMostTries = 30;

// Leaves in past what the next level starts from: one more win, or the losses so far if all tries
// failed. The result is then 30, the same as for a win at the last try.
int triesUntilWon(int level, std::uint32_t seed, host::BotPast& past) {
    for (int tries = 1; tries <= kMostTries; ++tries) {
        // Tries stay below 1000, so neighbouring seeds share no runs: seed 7 uses 7001 to 7030.
        const host::BotResult result =
            host::botPlays(level, host::BotKind::Casual, seed * 1000 + static_cast<std::uint32_t>(tries), 0, past);
        if (result.end == host::LevelRun::End::Won) {
            past = {.wins = past.wins + 1};
            return tries;
        }
        past = afterLoss(past);
    }
    return kMostTries;
}

}  // namespace

int levelCareers(int count, char** words) {
    if (count < 4) fail("usage: try_levels careers CONTENT SEED [FIRST LAST]");
    const auto seed = static_cast<std::uint32_t>(std::atoi(words[3]));
    const int first = count > 5 ? std::atoi(words[4]) : levels::LastDrawn + 1;
    const int last = count > 5 ? std::atoi(words[5]) : LevelXmlSyntax::LastLevel;
    // A last stretch that is not full counts too: levels 101 to 220 give 119 / 50 + 1 = 3, the
    // third with 20 levels.
    const auto stretches = static_cast<std::size_t>((last - first) / kStretch + 1);
    std::istringstream played(onAllCores(std::filesystem::absolute(words[2]), stretches, [&](std::size_t i) {
        const int from = first + static_cast<int>(i) * kStretch;
        // Stretches run in separate processes and cannot hand on their past, so each begins as if
        // three levels had just been won.
        host::BotPast past{.wins = 3};
        std::string rows;
        for (int level = from; level <= std::min(last, from + kStretch - 1); ++level)
            rows += std::to_string(level) + " " + std::to_string(triesUntilWon(level, seed, past)) + "\n";
        return rows;
    }));
    int all[2] = {}, atOnce[2] = {};
    std::vector<std::pair<int, int>> hardest;
    // Stretches may arrive in any order, which is why a row carries its level number.
    for (int level = 0, tries = 0; played >> level >> tries;) {
        ++all[level % 2];
        atOnce[level % 2] += tries == 1;
        // Negative, so that the ascending sort puts the most tries first and, among equals, the
        // lower level.
        hardest.emplace_back(-tries, level);
    }
    for (int odd : {1, 0})
        std::printf("%s levels won at the first try: %d %%\n", odd ? "odd" : "even",
                    100 * atOnce[odd] / std::max(1, all[odd]));
    std::sort(hardest.begin(), hardest.end());
    std::printf("most tries:");
    for (std::size_t i = 0; i < std::min<std::size_t>(5, hardest.size()); ++i)
        std::printf("%s %d for level %d", i ? "," : "", -hardest[i].first, hardest[i].second);
    std::printf("\n");
    return 0;
}
