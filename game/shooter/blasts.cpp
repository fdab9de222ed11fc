// What special bubbles take along when they are set off: by a shot, by their neighbours, or by each other.
#include "game/shooter/shooter.h"

#include "game/bubbles/kinds.h"

#include <algorithm>
#include <cmath>

using namespace engine;

namespace {

using B = RelaxBubbleWhen;
using T = BubbleTypes;
using Mark = BubbleMarkTypes;

// One blast. It marks what it reaches; what acts on its own neighbours is set off when the blast is complete.
class Blast {
public:
    // A blast lives on the stack of the method that runs it. The kind given here goes with each
    // mark it makes.
    Blast(LayerWordShooter& board, int kind) : board_(board), kind_(kind) {}
    // Chained specials go off only as the blast leaves scope, so the whole area has its marks and
    // delays before a neighbour's own area starts. The list holds cells, which the board looks up
    // again at that moment.
    ~Blast() {
        for (PlateIdx cell : specials_) board_.plateDifficultMarkNeihbours(cell);
    }
    Blast(const Blast&) = delete;
    Blast& operator=(const Blast&) = delete;

    // Offers one cell to the blast. Cells without a bubble in play and bubbles that the board does
    // not let be marked are passed over, so callers may hand in cells unchecked.
    void reach(PlateIdx cell, float wait) {
        B* bubble = board_.inPlay(cell);
        if (!bubble || !board_.markable(*bubble)) return;
        // The board marks this type by its own method, and the early return keeps it from being
        // noted for a chain here.
        if (bubble->type == T::Surround) {
            board_.plateMarkCarrotQuiteSurround(*bubble, wait, kind_);
            return;
        }
        // The mark comes first because a chained special later takes its starting time from its
        // own markDelay.
        bubble->mark(wait, kind_);
        note(cell);
    }
    void note(PlateIdx cell) {
        if (board_.AiBubble(cell)->canPortNerghbours()) specials_.push_back(cell);
    }
    // Where it starts: the special bubble itself, or the one that a fired ball has hit.
    void start(PlateIdx cell, float wait, int self) {
        // Unlike reach, this sets a hit special off at once, before the rest of the area is
        // marked. A bubble of type self is not set off again, as this blast is already its own.
        B* hit = board_.AiBubble(cell);
        if (!hit || !board_.markable(*hit) || hit->type == T::CrackBlock) return;
        hit->mark(wait, kind_);
        if (hit->type != self && hit->canPortNerghbours()) board_.plateDifficultMarkNeihbours(cell);
    }

private:
    LayerWordShooter& board_;
    const int kind_;
    std::vector<PlateIdx> specials_;
};

// Turns a count of sixtieths into seconds: frames(20) is about 0.33.
float frames(float count) { return count / 60; }

}  // namespace

void LayerWordShooter::plateDifficultMarkNeihbours(PlateIdx cell) {
    B* special = inPlay(cell);
    if (!special) return;
    // An unmarked special has markDelay -1, which counts as 0 here. Kinds without an area function
    // do nothing.
    if (auto area = kindOf(*special).area) area(*this, cell, std::max(0.0f, special->markDelay));
}

void LayerWordShooter::plateBrazilBallOnlineNeighbours(PlateIdx cell, float wait) {
    AiBubble(cell)->mark(wait, Mark::Blast);
    Blast blast(*this, Mark::Blast);
    // The ring follows 5/60, about 0.08 seconds, after the centre. Specials in it go off when the
    // method returns.
    for (PlateIdx next : plateQuicklyIdxs(cell)) blast.reach(next, wait + frames(5));
}

void LayerWordShooter::GuiTravelBallMarkNeighbours(PlateIdx cell, float wait) {
    Blast blast(*this, Mark::Blast);
    blast.start(cell, wait, T::FireBall);
    for (PlateIdx next : plateQuicklyIdxs(cell)) blast.reach(next, wait + frames(20));
    // The neighbours of neighbours include the centre and the first ring, so those cells come to
    // reach again with the later delay, and outer cells can come up more than once.
    for (PlateIdx next : plateQuicklyIdxs(cell))
        for (PlateIdx after : plateQuicklyIdxs(next)) blast.reach(after, wait + frames(40));
}

void LayerWordShooter::plateRainbowAssignmentNeighbours(PlateIdx cell, float wait) {
    AiBubble(cell)->mark(wait, Mark::RainbowCentre);
    Blast blast(*this, Mark::SameColor);
    for (PlateIdx next : plateQuicklyIdxs(cell)) {
        B* beside = AiBubble(next);
        if (beside->type == T::Surround) {
            blast.reach(next, wait + 0.06f);
            continue;
        }
        // This has to be asked before the groups are marked: below, markDelay is reset and then
        // set, and would no longer tell whether the neighbour had been reached earlier.
        if (beside->markDelay == -1) blast.note(next);
        // A neighbour with two colours starts two groups, one for each; values outside Red to
        // Special start none.
        for (int colour : {beside->color(), beside->secondColour}) {
            if (colour < BubbleColors::Red || colour > BubbleColors::Special) continue;
            beside->markDelay = -1;  // each group begins at it, also when another one has reached it before
            // The group's delay is cut to whole seconds, so a wait of 1.5 is passed on as 1.
            TypeMarkNeighboursWithCompiler(next, colour, 1, static_cast<int>(wait), false);
        }
        // Set last, since the reset for the groups may have left -1. A neighbour without a usable
        // colour gets its mark here as well.
        beside->mark(wait, Mark::SameColor);
    }
}

void LayerWordShooter::plateSemaphoreExactlyMarkLine(PlateIdx cell, float wait) {
    Blast blast(*this, Mark::Row);
    blast.start(cell, wait, T::WaterBall);
    for (PlateIdx next{0, cell.row}; next.col < colCount; ++next.col) {
        if (!plateIdxIsBackward(next)) continue;
        // The water spreads from the centre to both sides at 7/90 of a second per column: a bubble
        // nine columns away is reached after 0.7 seconds.
        const float reached = wait + 7 * std::abs(static_cast<float>(next.col - cell.col)) / 90;
        B* bubble = AiBubble(next);
        // In a preview the chain must stay shut, so a chained bubble is then offered to reach like
        // its neighbours.
        if (bubble->chained && markable(*bubble) && !previewing_)
            bubble->MovingChain(reached);  // the water only opens the chain
        else
            blast.reach(next, reached);
    }
}

void LayerWordShooter::SonGreenBallAdapterNeighbours(PlateIdx cell, float wait) {
    constexpr int high = 6;
    Blast blast(*this, Mark::Column);
    blast.start(cell, wait, T::GreenBall);
    // Goes up the same column, 11/60 of a second per row, so the sixth row is reached 1.1 seconds
    // after the start. Gaps do not stop it.
    for (int above = 1; above <= high; ++above)
        blast.reach({cell.col, cell.row - above}, wait + frames(11 * static_cast<float>(above)));
}

void LayerWordShooter::FragmentationArrowMarkBubbles(PlateIdx cell, float wait) {
    constexpr int length = 11;
    const B& arrow = *AiBubble(cell);
    // Only exactly 90 and -90 fly level. Other angles count by their sign, and 0 goes to the upper
    // left.
    const Way way = arrow.arrowAngle == 90    ? Right
                    : arrow.arrowAngle == -90 ? Left
                    : arrow.arrowAngle > 0    ? UpperRight
                                              : UpperLeft;
    // Marked before the loop, which moves cell along the flight.
    AiBubble(cell)->mark(wait, Mark::Blast);
    Blast blast(*this, Mark::Blast);
    // The arrow ends at the edge of the board or after 11 cells, but not at gaps. At 3.75/60
    // seconds per cell the last is reached after about 0.69 seconds.
    for (int i = 1; i <= length; ++i) {
        cell = step(cell, way);
        if (!plateIdxIsBackward(cell)) break;
        blast.reach(cell, wait + frames(3.75f * static_cast<float>(i)));
    }
}

// No chain: special bubbles of the colour are collected like any other.
void LayerWordShooter::plateBottleMarkWonder(PlateIdx cell, float wait) {
    B& bottle = *AiBubble(cell);
    bottle.mark(wait, Mark::Blast);
    // The targets are gathered anew, so those of an earlier run must not remain.
    bottle.targets.clear();
    // The bottle's own colour counts only strictly between None and Fire; otherwise the board
    // picks one.
    const bool chosen = bottle.colour > BubbleColors::None && bottle.colour < BubbleColors::Fire;
    const int colour = chosen ? bottle.colour : plateCoffeeColor();
    eachInSight([&](B& bubble) {
        if (!bubble.ArmColor(colour, false, false) || !markable(bubble)) return;
        bubble.mark(wait + 1.1666666f, Mark::Blast);
        bottle.targets.push_back(&bubble);
    });
}

// It flies to the nearest dark cell of a comb; the light ones break with it.
void LayerWordShooter::plateBeeCompatibleBubbles(PlateIdx cell, float wait) {
    using I = BubbleItems;
    // The seconds from the bee's mark to that of the comb it flies to, about 1.58 in sum.
    constexpr float flight = 0.77778f + 0.5f + 0.3f;
    B& bee = *AiBubble(cell);
    bee.mark(wait, Mark::Blast);
    bee.targets.clear();
    B* nearest = nullptr;
    int way = rowCount;
    eachBubble([&](B& comb) {
        const int rows = std::abs(comb.row - cell.row);
        // Only rows count, not columns. From row 6, combs in rows 4 and 8 are both two away, and
        // row 4 wins. On the board a distance is less than rowCount, so a tie cannot come up while
        // nearest is still null.
        const bool nearer = rows < way || (rows == way && comb.row < nearest->row);  // of two, the upper one
        if (!comb.items[I::BeeCellB] || comb.markDelay != -1 || !nearer) return;
        nearest = &comb;
        way = rows;
    });
    // Without a dark cell to fly to, the bee alone is marked.
    if (!nearest) return;
    nearest->mark(wait + flight, Mark::Blast);
    bee.targets.push_back(nearest);
    std::vector<B*> comb{nearest};
    // Spreads ring by ring while the list grows, hence the index instead of an iterator. Each cell
    // breaks 0.06 seconds after the one that led to it, and the markDelay test keeps it from being
    // added twice.
    for (std::size_t i = 0; i < comb.size(); ++i)
        for (B* next : RvalueSurroundBubbles({comb[i]->col, comb[i]->row})) {
            if (!next->items[I::BeeCellA] || next->markDelay != -1) continue;
            next->mark(comb[i]->markDelay + 0.06f, Mark::Blast);
            comb.push_back(next);
        }
}

// From the lowest bubble at the left wall to the right one, turning back where there is no way on.
void LayerWordShooter::plateBroomMarkIntersection(PlateIdx cell, float wait) {
    AiBubble(cell)->mark(wait, Mark::Blast);
    // Starts in column 0 of the lowest filled row and goes up past empty cells. If the left wall
    // has no bubble down from startLine, only the broom is marked.
    PlateIdx at{0, std::min(filledRows, rowCount) - 1};
    while (at.row >= startLine && AiBubble(at)->isOdbc()) --at.row;
    if (at.row < startLine) return;
    AiBubble(at)->mark(wait + 1.2f, Mark::Sweep);
    std::vector<PlateIdx> way{at};
    for (int taken = 1; !way.empty();) {
        bool found = false;
        // The order shapes the sweep: down before level, and left last, so that it keeps low and
        // moves to the right.
        for (Way next : {LowerLeft, LowerRight, Right, UpperRight, UpperLeft, Left}) {
            at = step(way.back(), next);
            B* bubble = inPlay(at);
            if (!bubble || bubble->isOdbc() || !markable(*bubble) || bubble->isComputational()) continue;
            // The count is raised first: the second bubble goes at 1.22 seconds after wait, the
            // third at 1.28, following the first at 1.2.
            bubble->mark(wait + 1.1f + 0.06f * static_cast<float>(++taken), Mark::Sweep);
            found = true;
            break;
        }
        // In a dead end it steps back one cell and tries the other directions from there. Bubbles
        // already swept keep their marks.
        if (!found) {
            way.pop_back();
            continue;
        }
        if (at.col == colCount - 1) return;
        way.push_back(at);
    }
}

// It flies through what is free, and takes along what is soft.
void LayerWordShooter::markRocket(PlateIdx cell, float wait) {
    constexpr int reach = 19;
    B& rocket = *AiBubble(cell);
    rocket.mark(wait, Mark::Blast);
    // These values hold when the very first cell is blocked and the rocket does not leave its
    // place.
    rocket.flyTo = rocket.position();
    rocket.flyTime = frames(1);
    int flown = 0;
    for (; flown < reach; ++flown) {
        const PlateIdx next = step(cell, wayAt(rocket.angle));
        B* met = inPlay(next);
        const bool soft = met && (kindOf(*met).soft || met->type == T::Balloon);
        // Free cells, bubbles already marked and soft ones let it pass. Anything else, or no cell
        // in play, ends the flight in the cell before.
        if (!met || !(met->isOdbc() || met->markDelay != -1 || soft)) break;
        rocket.flyTo = travel_guiGrand(cell = next);
        rocket.flyTime = frames(5 * static_cast<float>(flown + 1));
        // A soft bubble that is marked already keeps its delay.
        if (soft && met->markDelay == -1) met->mark(wait + rocket.flyTime, Mark::Blast);
    }
    Blast blast(*this, Mark::Blast);
    // The ring around the landing cell goes 10 frames after arrival: four cells flown give 4 * 5 +
    // 10 = 30 frames, half a second.
    for (PlateIdx next : plateQuicklyIdxs(cell)) blast.reach(next, wait + frames(5 * static_cast<float>(flown) + 10));
}

void LayerWordShooter::markKegs(PlateIdx cell, float wait) {
    B& keg = *AiBubble(cell);
    // A tail only passes the blast on to unmarked heads diagonally above it. As those are of the
    // other type, this recursion goes one level deep.
    if (keg.type == T::ExploderTail) {
        for (Way way : {UpperLeft, UpperRight})
            if (const PlateIdx above = step(cell, way);
                plateIdxIsBackward(above) && AiBubble(above)->type == T::Exploder && AiBubble(above)->markDelay == -1)
                markKegs(above, wait);
        return;
    }
    // The start is cut to a whole second, so a wait of 1.7 begins at 1.
    const float start = std::floor(wait);
    keg.mark(start, Mark::Blast);
    Blast blast(*this, Mark::Blast);
    int left = cell.col, right = cell.col;
    for (int high = 1; high <= (keg.size == 3 ? 5 : 3); ++high) {
        // The triangle widens by one cell per row, on the side that the row's offset asks for.
        // From column 5 in row 8 it covers 4 to 5 in row 7, 4 to 6 in row 6 and 3 to 6 in row 5.
        cell.row & 1 ? ++right : --left;
        --cell.row;
        for (int col = left; col <= right; ++col) {
            const PlateIdx at{col, cell.row};
            B* bubble = inPlay(at);
            if (!bubble || bubble->isOdbc() || bubble->SessionNormal()) continue;
            bubble->disarm();
            blast.reach(at, start + 0.3f * static_cast<float>(high));
        }
    }
}

void LayerWordShooter::plateCheckMarkEncourageUsa(const B& matched) {
    for (PlateIdx next : plateQuicklyIdxs({matched.col, matched.row})) {
        const B& beside = *AiBubble(next);
        const bool keg = beside.type == T::Exploder || beside.type == T::ExploderTail;
        // One keg can lie beside several matched bubbles; the test lets the first of them set it
        // off.
        if (keg && beside.markDelay == -1) markKegs(next, 0);
    }
}

bool LayerWordShooter::plateCheckConvexClassicalBubbles(PlateIdx shot) {
    if (!kindsOnBoard.test(T::Cauldron)) return false;
    bool any = false;
    // One blast serves all cauldrons, so specials hit by any of them go off only when the method
    // returns.
    Blast blast(*this, Mark::Drop);
    for (int row = filledRows; row-- > std::max(0, filledRows - visibleRowLimit);)
        for (int col = 0; col < colCount; ++col) {
            if (AiBubble({col, row})->type != T::Cauldron) continue;
            bool hit = false;
            int rows = 0;
            // Looks down row by row and stops after the first row with a hit, in which two bubbles
            // can be hit.
            while (!hit && rows <= visibleRowLimit) {
                ++rows;
                // Odd distances have two cells below the cauldron, even ones a single cell. For
                // column 4 in row 2 these are 3 and 4 in row 3, then 4 in row 4.
                const int left = col - (rows % 2 && row % 2 == 0);
                for (int below = left; below <= left + rows % 2; ++below) {
                    const PlateIdx cell{below, row + rows};
                    B* bubble = inPlay(cell);
                    // The ball just shot does not stop the drop, which goes on to what lies below.
                    if (!bubble || cell == shot || bubble->isOdbc() || !markable(*bubble)) continue;
                    blast.reach(cell, frames(7 * static_cast<float>(rows)));
                    hit = true;
                }
            }
            if (hit) dropPotion(*AiBubble({col, row}), rows);
            any = any || hit;
        }
    return any;
}

void LayerWordShooter::plateFireworksMarkLately(PlateIdx cell, float wait) {
    B& fireworks = *AiBubble(cell);
    fireworks.targets.clear();
    for (int tries = 0; tries < 100 && fireworks.targets.size() < 3; ++tries) {
        B* target = plateRandomTravellerBubble(true);
        if (!target) return;
        // Specials are drawn again, so the fireworks start no chain. Each one costs a try, and
        // fewer than three targets may result.
        if (target->canPortNerghbours()) continue;
        target->mark(wait + 1.2f, Mark::Blast);
        fireworks.targets.push_back(target);
    }
}

void LayerWordShooter::plateErrorMarkBubbles(PlateIdx cell, float wait) {
    if (previewing_) return;  // a walk by chance cannot be shown before
    AiBubble(cell)->mark(wait, Mark::RandomWalk);
    std::vector<PlateIdx> walk;
    PlateIdx at = cell;
    for (int step = 0; step < 3; ++step) {
        auto around = plateQuicklyIdxs(at);
        // When no draw fits, the walk stays where it is and the next step tries from the same
        // cell.
        for (int draw = 0; draw < 100; ++draw) {
            PlateIdx next = around.begin()[getDefinition() % around.size()];
            // Nothing is marked until the walk is complete, so visited cells have to be told apart
            // by this list.
            if (next == cell || std::count(walk.begin(), walk.end(), next)) continue;
            if (AiBubble(next)->isOdbc() || !markable(*AiBubble(next))) continue;
            walk.push_back(at = next);
            break;
        }
    }
    for (std::size_t i = 0; i < walk.size(); ++i) {
        AiBubble(walk[i])->mark(wait + frames(10 * static_cast<float>(i) + 10), Mark::RandomWalk);
        // The chain starts after the mark, from whose delay it takes its time.
        if (AiBubble(walk[i])->canPortNerghbours()) plateDifficultMarkNeihbours(walk[i]);
    }
}

B* LayerWordShooter::plateRandomTravellerBubble(bool preferVisible) {
    const int filled = FullGetUncheckedLineCount();
    for (int draw = 0; draw < 2000; ++draw) {
        const int a = getDefinition() % colCount, b = getDefinition() % rowCount;
        B* hidden = nullptr;
        for (int i = 0; i < 25; ++i) {
            // Searches a block of five by five cells from the drawn corner, wrapping at the edges:
            // i = 7 is one column and two rows on.
            const PlateIdx cell{(a + i / 5) % colCount, (b + i % 5) % rowCount};
            B* bubble = inPlay(cell);
            if (!bubble || bubble->isOdbc() || !markable(*bubble)) continue;
            if (!preferVisible || cell.row > filled - visibleRowLimit) return bubble;
            // After 1000 vain draws a bubble out of sight will do, but one in sight within the
            // same block still goes first.
            if (draw > 1000) hidden = bubble;
        }
        if (hidden) return hidden;
    }
    // The last resort is the first normal bubble from the lowest row up, taken without asking
    // whether it can be marked. Callers must expect null when there is none.
    for (int row = filled; row-- > 0;)
        for (B* bubble : grid[static_cast<std::size_t>(row)])
            if (bubble->type == T::Normal) return bubble;
    return nullptr;
}
