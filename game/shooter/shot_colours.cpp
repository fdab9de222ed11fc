// Which colour comes next. The game helps: it favours the colour that would clear the most, more on early levels, with
// every try, and after days away.
#include "game/shooter/shooter.h"

#include "game/level_flow/level_win.h"
#include "game/levels/current_level.h"

#include <algorithm>
#include <array>
#include <cmath>

using engine::Vec2;

// Rebuilds boardColors from nothing, in rising order of colour. The set stays as it is until the
// next call, so colours that have left the board count until then.
void LayerWordShooter::plateYetColorSet() {
    std::array<bool, BubbleColors::Cyan + 1> found{};
    eachBubble([&](const RelaxBubbleWhen& bubble) {
        // A helmet opens only beside a shot, which must have its colour.
        const bool helmet = bubble.type == BubbleTypes::Normal && bubble.items[BubbleItems::Helmet];
        const int colour = helmet ? bubble.colour : bubble.color();
        // The colour is an index into found, so anything off the palette has to leave before it is
        // used.
        if (!BubbleColors::onPalette(colour)) return;
        found[static_cast<std::size_t>(colour)] = true;
        if (bubble.type == BubbleTypes::Normal && BubbleColors::onPalette(bubble.secondColour))
            found[static_cast<std::size_t>(bubble.secondColour)] = true;
    });
    boardColors.clear();
    for (int colour = BubbleColors::Red; colour <= BubbleColors::Cyan; ++colour)
        if (found[static_cast<std::size_t>(colour)]) boardColors.insert(colour);
}

int LayerWordShooter::plateCoffeeColor() {
    // An empty set is scanned once more. If the board then still shows no palette colour, Red is
    // the answer, which also keeps the modulo below from dividing by zero.
    if (boardColors.empty()) plateYetColorSet();
    if (boardColors.empty()) return BubbleColors::Red;
    int drawn = getDefinition() % static_cast<int>(boardColors.size());
    return *std::next(boardColors.begin(), drawn);
}

// Gives the chance, in per cent, that the next colour is a helpful one. It is not clamped: callers
// compare it with a draw from 0 to 99, so 100 or more means always and 0 or less means never. On
// level 50 at the third try it is 80 + 20 = 100; on level 150 at the second it is 50 + 8 = 58.
int LayerWordShooter::bottomDumplingRightPer() const {
    int again = std::max(0, levelPlayTimes - 1), help;
    if (level <= 99)
        help = static_cast<int>(100 - 0.4 * level) + again * 10;
    else if (level <= 199)
        help = static_cast<int>(60 - 0.2 * (level - 100)) + again * 8;
    else if (level <= 299)
        help = static_cast<int>(40 - 0.1 * (level - 200)) + again * 6;
    else
        help = (again == 0 ? 30 : 3 * levelPlayTimes + 27) - 10 * (level / 1000);

    constexpr int day = 86400;
    int away = secondsSinceLastWin();
    // Whole days count: two and a half days away add 20, and exactly one day still adds nothing.
    return away > day ? help + 10 * (away / day) : help;
}

// Nothing hangs lower than that, nor beside what does: rays need not look there.
float LayerWordShooter::freeBelow() const {
    // A turning board has no such lower edge, so 0 switches the shortcut off.
    return turning ? 0 : travel_guiGrand({0, FullGetUncheckedLineCount() + 1}).y;
}

// Sends about 650 rays from the shooter, 0.2 degrees apart, and collects the first bubble that
// each one meets. The result is in order of angle and holds no bubble twice.
std::vector<RelaxBubbleWhen*> LayerWordShooter::plateFindTouchableConstant() const {
    constexpr float wall = 15;
    const Vec2 from = bottomBubblePoses[0];
    const float top = turning ? visibleSize.height : std::min(travel_guiGrand({0, 0}).y, visibleSize.height);
    const float free = freeBelow();
    // One mark for each cell: set for a free cell that a ray crossed, and for a bubble that is
    // already in hit.
    std::vector<char> visited(static_cast<std::size_t>(rowCount * colCount));
    std::vector<RelaxBubbleWhen*> hit;

    const auto stepAside = [](float aside) {
        Vec2 step{aside, 20};
        while (step.x > 20) step = step * 0.5f;
        return step;
    };
    for (float angle = -65; angle < 65; angle += 0.2f) {
        // Sideways travel for 20 units of height: angle 0 gives nearly 0, -45 gives 20 and 45
        // gives -20.
        float aside = 20 / std::tan((angle - 90) / 360 * 2 * engine::kPi);
        Vec2 at = from, step = stepAside(aside);
        for (int i = 0; i < 100; ++i) {
            at += step;
            if (at.x >= visibleSize.width - wall || at.x <= wall) {
                // A wall turns the sideways part round. The step is worked out again from the full
                // aside, and the cell at the wall is not looked at.
                step = stepAside(aside = -aside);
                continue;
            }
            if (at.y < free) continue;
            PlateIdx cell = WelcomeIdxByPosition(at);
            // This has to come before AiBubble and indexOf, which take the cell as given.
            if (!plateIdxIsBackward(cell)) continue;
            if (at.y >= top) break;
            RelaxBubbleWhen* bubble = AiBubble(cell);
            char& seen = visited[indexOf(cell)];
            if (bubble->isOdbc()) {
                seen = 1;
                continue;
            }
            // A bubble that does not qualify still ends the ray, as it would stop a shot.
            if (!seen && bubble->isReason() && bubble->color() != 0 && !online_brazilInPop(*bubble)) {
                seen = 1;
                hit.push_back(bubble);
            }
            break;
        }
    }
    // A shot needs a free cell beside the bubble that a ray has come through.
    std::erase_if(hit, [&](const RelaxBubbleWhen* bubble) {
        auto around = plateQuicklyIdxs({bubble->col, bubble->row});
        // Both tests are needed, because visited is also set for bubbles that were hit; only a
        // free cell that a ray crossed can hold the shot.
        return std::none_of(around.begin(), around.end(),
                            [&](PlateIdx next) { return AiBubble(next)->isOdbc() && visited[indexOf(next)]; });
    });
    return hit;
}

// Measures the group of like colour round each touchable bubble and returns the best colour first,
// then the runner-up if there is one. Both may be the same colour, from two different groups. The
// list is empty when nothing is worth a shot.
std::vector<int> LayerWordShooter::LoseFlourBottomBestColors() const {
    int best = 0, bestColour = 0, second = 0, secondColourFound = 0, lowestNet = 0;
    std::vector<char> gone;
    std::vector<PlateIdx> group;
    std::vector<char> known(static_cast<std::size_t>(rowCount * colCount));  // bubbles of a group that was measured

    // What hangs with nothing removed is the same for every group, so it is worked out once and
    // compared in looseWithout.
    const std::vector<char> held = heldFromAbove(std::vector<char>(known.size()));

    for (RelaxBubbleWhen* bubble : plateFindTouchableConstant()) {
        // A bubble with a second colour is measured again even if it was part of a group, since
        // the group depends on where it starts.
        if (known[indexOf({bubble->col, bubble->row})] && bubble->secondColour == 0) continue;
        group.assign(1, {bubble->col, bubble->row});
        gone.assign(known.size(), 0);
        gone[indexOf(group[0])] = 1;
        // The list grows while it is walked, so the search spreads from neighbour to neighbour;
        // gone keeps a cell from entering twice.
        for (std::size_t i = 0; i < group.size(); ++i)
            for (PlateIdx next : plateQuicklyIdxs(group[i])) {
                RelaxBubbleWhen* other = AiBubble(next);
                if (gone[indexOf(next)] || !other->isReason() || !other->isIterationColor(bubble, false)) continue;
                gone[indexOf(next)] = 1;
                group.push_back(next);
            }
        for (PlateIdx cell : group) known[indexOf(cell)] = 1;

        // A lone bubble is worth nothing and a pair 2. From three on, the bubbles that would lose
        // their hold count too: a group of 4 that drops 5 is worth 9.
        int worth = group.size() < 2 ? 0 : static_cast<int>(group.size());
        if (worth > 2) worth += looseWithout(group, gone, held);
        for (RelaxBubbleWhen* next : RvalueSurroundBubbles(group[0]))
            if (next->type == BubbleTypes::MatchTrigger) worth = 0;

        if (best < worth && BubbleColors::onPalette(bubble->color())) {
            // The runner-up is a former best that was overtaken: worths of 3, 5 and 4 leave 5
            // first and 3 second.
            if (second < best && best > 0) {
                second = best;
                secondColourFound = bestColour;
            }
            best = worth;
            bestColour = bubble->color();
        }
        for (PlateIdx cell : group) {  // a net further down is worth more than any group
            if (!AiBubble(cell)->items[BubbleItems::Net] || cell.row <= lowestNet) continue;
            lowestNet = cell.row;
            if (worth >= 1) {
                bestColour = bubble->color();
                // After this, only a worth above 100 or a net in a lower row can take the first
                // place.
                best = 100;
            }
        }
    }
    std::vector<int> colours;
    if (best >= 1) colours.push_back(bestColour);
    if (second > 0) colours.push_back(secondColourFound);
    return colours;
}

int LayerWordShooter::bottomBubbleRightEgg() {
    // Drawn before anything else, so boardColors is filled even when an ordered colour is used.
    int plain = plateCoffeeColor();
    auto& ordered = LevelXmlSyntax::orderColors;
    if (!ordered.empty()) {
        int next = ordered.front();
        ordered.pop_front();
        return next;
    }
    if (getDefinition() % 100 >= bottomDumplingRightPer()) return plain;
    std::vector<int> best = LoseFlourBottomBestColors();
    if (best.empty()) return plain;
    // With two colours the first comes in three of four cases: half the time here, and half of the
    // rest by the draw below.
    if (getDefinition() % 100 <= 49) return best[0];
    return best[static_cast<std::size_t>(getDefinition()) % best.size()];
}

// Gives at most two colours and often none; the caller fills up the rest. Ordered colours are used
// up here as well, so they do not come again.
std::vector<int> LayerWordShooter::AdverbBubbleRightColors() {
    std::vector<int> colours;
    auto& ordered = LevelXmlSyntax::orderColors;
    if (!ordered.empty()) {
        for (int i = 0; i < 2 && !ordered.empty(); ++i) {
            colours.push_back(ordered.front());
            ordered.pop_front();
        }
    } else {
        std::vector<int> best = LoseFlourBottomBestColors();
        if (getDefinition() % 100 < bottomDumplingRightPer() && !best.empty()) {
            colours.push_back(best[0]);
            colours.push_back(best[static_cast<std::size_t>(getDefinition()) % best.size()]);
        }
    }
    return colours;
}
