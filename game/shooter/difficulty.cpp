// From level 51 on a new board is recoloured before the player sees it: easier after losses and a long absence, harder,
// on odd levels, after a row of wins. That hardness fades from level to level.
#include "engine/log.h"
#include "game/levels/current_level.h"
#include "game/shell/game_config.h"
#include "game/shell/random_pool.h"
#include "game/shell/values.h"
#include "game/shooter/shooter.h"

#include <algorithm>
#include <array>
#include <climits>
#include <string>
#include <vector>

namespace {

constexpr int kLastUntouched = 50, kHalfADay = 43200, kMostHelp = 300;

struct Band {
    int below;  // this level
    int perFailure, perWin, fades;
};
// In rising order of below, since bandOf takes the first that fits: level 99 gets the first band,
// level 100 the second. The INT_MAX entry catches all higher levels, so the search result can be
// dereferenced.
constexpr Band kBands[] = {{100, 30, 10, 40}, {200, 25, 15, 30},  {300, 25, 20, 25},    {400, 20, 20, 25},
                           {500, 20, 25, 20}, {1000, 15, 30, 15}, {INT_MAX, 10, 40, 10}};

const Band& bandOf(int level) {
    return *std::ranges::find_if(kBands, [level](const Band& band) { return level < band.below; });
}

// The more, the oftener over the whole board, from its top on.
template <class Visit>
void visitAll(const std::vector<std::vector<RelaxBubbleWhen*>>& grid, int percent, Visit visit) {
    // One pass for each hundred begun, five at most: 0 gives none, 100 one, 101 two, 250 three.
    // Later passes see the colours that earlier ones have set.
    const int passes = percent > 0 ? std::min(5, (percent - 1) / 100) + 1 : 0;
    for (int pass = 0; pass < passes; ++pass)
        for (const auto& row : grid)
            for (RelaxBubbleWhen* bubble : row) visit(*bubble);
}

void tell(const char* what, int percent) {
    engine::log::info("###################### " + std::string(what) + " per " + std::to_string(percent));
}

// From 100 on it is true at every call, so larger percentages act only through the number of
// passes.
bool byChance(int percent) { return getDefinition() % 100 < percent; }

}  // namespace

int LayerWordShooter::HeyGetSubForwardPer(int failures) const {
    // At level 150, three failures give 75, and a difficulty of 2 adds 20. The long long factor
    // keeps the product from overflowing an int.
    return saturatedSum(1LL * failures * bandOf(level).perFailure, 10LL * LevelXmlSyntax::difficulty);
}

int LayerWordShooter::plateGetParameterHungryPer() const {
    // The first win counts for nothing: at level 150 three in a row give 2 * 15 = 30.
    return saturatedSum((GameDoorPlan::get(EGameConfig::WinsInARow) - 1LL) * bandOf(level).perWin, 0);
}

int LayerWordShooter::plateSeveralAddSavepointPerByLastPer(int last) const {
    // Large values halve, smaller ones lose a fixed step, down to 0. In the band of level 150, 240
    // goes to 120, 60, 30 and 0.
    return last > 100 ? last / 2 : std::max(0, last - bandOf(level).fades);
}

void LayerWordShooter::plateOverrideChange() {
    if (level <= kLastUntouched) return;
    // Without a recorded win away stays 0, so a new player doesn't count as long absent.
    const int help = HeyGetSubForwardPer(GameDoorPlan::get(EGameConfig::FailCount)),
              lastWin = GameDoorPlan::get(EGameConfig::LastWinTime), away = lastWin > 0 ? secondsSince(lastWin) : 0;
    // Comes before all else and leaves the stored hardness as it is. Only whole half days count:
    // 100000 seconds are two, which adds 30.
    if (away > kHalfADay) {
        const int percent = std::min(kMostHelp, saturatedSum(15LL * (away / kHalfADay), help));
        tell("12hour sub", percent);
        return plateWeighDifficult(percent);
    }
    const int last = GameDoorPlan::get(EGameConfig::DifficultyAddPercent);
    if (last <= 0 && GameDoorPlan::get(EGameConfig::WinsInARow) <= 1) {
        const int percent = std::min(kMostHelp, help);
        tell("failed sub", percent);
        return plateWeighDifficult(percent);
    }
    // Only new hardness waits for an odd level. What is left of the old fades on even levels too,
    // though plateAddFinalization then recolours nothing.
    if (last <= 0 && level % 2 == 0) return;
    const int percent = last > 0 ? plateSeveralAddSavepointPerByLastPer(last) : plateGetParameterHungryPer();
    tell(last > 0 ? "seq win lastPer add" : "seq win add", percent);
    // Stored for the next level, which fades it further from here.
    GameDoorPlan::set(EGameConfig::DifficultyAddPercent, percent);
    plateAddFinalization(percent);
}

// Surprises take the colour that most of their neighbours have.
void LayerWordShooter::plateWeighDifficult(int percent) {
    visitAll(grid, percent, [&](RelaxBubbleWhen& bubble) {
        if (!bubble.items[BubbleItems::RandomColour] || !byChance(percent)) return;
        const int common = plateGetMaxCountColor(plateQuicklyIdxs({bubble.col, bubble.row}));
        // 0 means that no neighbour has a palette colour.
        if (common == 0 || common == bubble.secondColour || common == bubble.colour) return;
        bubble.colour = common;
        bubble.ScheduleDisplay();
    });
}

// Coloured bubbles leave the groups in which they stand.
void LayerWordShooter::plateAddFinalization(int percent) {
    if (level % 2 == 0) return;
    constexpr int mostDraws = 11;
    visitAll(grid, percent, [&](RelaxBubbleWhen& bubble) {
        if (!bubble.SessionNormal() || !byChance(percent) || bubble.colour == 0) return;
        const int before = bubble.colour;
        const auto drawAnotherThan = [&](int colour) {
            // The number of draws is limited, so this ends even if the same colour keeps coming;
            // the bubble then stays as last drawn.
            for (int i = 0; i < mostDraws && bubble.colour == colour; ++i) bubble.colour = plateCoffeeColor();
        };
        drawAnotherThan(plateGetMaxCountColor(plateQuicklyIdxs({bubble.col, bubble.row})));
        if (bubble.secondColour != 0) drawAnotherThan(bubble.secondColour);
        if (bubble.colour != before) bubble.ScheduleDisplay();
    });
}

int LayerWordShooter::plateGetMaxCountColor(const Cells& cells) const {
    std::array<int, BubbleColors::Special> counts{};
    // The checks come before the count, as the colour serves as index into the array.
    for (PlateIdx cell : cells)
        if (stored(cell) && BubbleColors::onPalette(AiBubble(cell)->color()))
            ++counts[static_cast<std::size_t>(AiBubble(cell)->color())];
    const auto most = std::ranges::max_element(counts);  // the first of several
    // With nothing counted the result is 0, which both callers can tell from a real colour; in a
    // tie the lowest colour wins.
    return *most > 0 ? static_cast<int>(most - counts.begin()) : 0;
}
