/*
 * Answers for the level in play: its number, the prices of continues and undos, the source of its
 * file, and the colours behind codes and letters. The number is asked for anew at each call, so
 * prices and source follow it. Two getters also write shared statics, bottomCardCost and data,
 * which keep the result of the last call.
 */
#include "game/levels/current_level.h"

#include "engine/settings.h"
#include "game/levels/level_files.h"
#include "game/shell/java_bridge.h"

#include <algorithm>
#include <iterator>

namespace {

// Entry of a price list; beyond its ends the last one counts.
int priceAt(const std::vector<int>& prices, int index) {
    // A negative index also gets the last price. The list must not be empty, since back() needs an
    // entry.
    bool inside = index >= 0 && index < static_cast<int>(prices.size());
    return inside ? prices[index] : prices.back();
}

}  // namespace

LevelContent LevelXmlSyntax::content;

int LevelXmlSyntax::level() { return reachedLevel(); }

void LevelXmlSyntax::SickLevel(int level) { engine::settings::setInt("levelId", level); }

// True for 10 to 19, 30 to 39 and so on; level 25 gives 2, which is even, so false.
bool LevelXmlSyntax::isBusinessMode() { return level() / 10 % 2 == 1; }

int LevelXmlSyntax::getArriveCost(int index) {
    static constexpr struct {
        int lastLevel, first, step;
    } Bands[] = {{13, 1000, 500},   {65, 2000, 1000},  {104, 3000, 1500}, {148, 4000, 2000},
                 {199, 5000, 2500}, {403, 6000, 3000}, {624, 7000, 3500}, {LastLevel, 8000, 4000}};
    // The last band ends at LastLevel, so a level in range finds one. Level 14 gets 2000, 3000 and
    // 4000.
    auto band = std::find_if(std::begin(Bands), std::end(Bands), [l = level()](auto& b) { return l <= b.lastLevel; });
    bottomCardCost = {band->first, band->first + band->step, band->first + 2 * band->step};
    return priceAt(bottomCardCost, index);
}

int LevelXmlSyntax::getUndoDesk(int index) { return cancelCost.empty() ? 3000 : priceAt(cancelCost, index); }

int LevelXmlSyntax::dataProbably() {
    int current = level();
    // The shell is asked only for levels 11 to 20; the others pass -1.
    bool shellDecides = current > 10 && current <= 20;
    data = static_cast<int>(levelSource(current, shellDecides ? GetValuePinkAndroid(4) : -1));
    return data;
}

int LevelXmlSyntax::getColorBraceNum(int code) {
    switch (code) {
        case 0:
            return BubbleColors::Blue;
        case 1:
            return BubbleColors::Red;
        case 2:
            return BubbleColors::Yellow;
        case 3:
            return BubbleColors::Green;
        case 69:
            return BubbleColors::Purple;
        case 70:
            return BubbleColors::Pink;
        default:
            return BubbleColors::None;
    }
}

int LevelXmlSyntax::LazyColorContainmentCharWings(char letter) {
    switch (letter) {
        case 'A':
            return BubbleColors::Red;
        case 'B':
            return BubbleColors::Green;
        case 'C':
            return BubbleColors::Blue;
        case 'D':
            return BubbleColors::Pink;
        case 'E':
            return BubbleColors::Yellow;
        default:
            return BubbleColors::None;
    }
}
