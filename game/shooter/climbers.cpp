// What does not fall when nothing holds it: bubbles with wings fly to others, beetles carry theirs up.
#include "game/shooter/shooter.h"

#include "game/shooter/cloud_rider.h"

#include <algorithm>
#include <cmath>
#include <iterator>
#include <utility>

using namespace engine;

namespace {

using B = RelaxBubbleWhen;
using I = BubbleItems;

// The rider's cell is kept from flyers and beetles, though the bubble in it may be free.
bool ridden(const LayerWordShooter& shooter, PlateIdx cell) {
    return shooter.cloudRider && cell == shooter.cloudRider->riderTarget;
}

void exchange(LayerWordShooter& shooter, B& one, B& other) {
    // The first enterCell changes where one stands, so its old cell has to be kept for the other.
    // Callers move the nodes on screen themselves.
    const PlateIdx from{one.col, one.row};
    shooter.enterCell(one, {other.col, other.row});
    shooter.enterCell(other, from);
}

// The free cells and those of beetles that hang together with the space below the board.
std::vector<PlateIdx> openCells(const LayerWordShooter& shooter) {
    std::vector<char> seen(static_cast<std::size_t>(shooter.rowCount * shooter.colCount));
    std::vector<PlateIdx> open;
    // The bounds are checked before the index is used. A cell that is refused stays unseen and
    // does no harm when it is tried again.
    auto enter = [&](PlateIdx cell) {
        if (!shooter.plateIdxIsBackward(cell) || seen[shooter.indexOf(cell)]) return;
        const B& bubble = *shooter.AiBubble(cell);
        if (!bubble.isOdbc() && !bubble.items[I::Beetles]) return;
        if (ridden(shooter, cell)) return;
        seen[shooter.indexOf(cell)] = 1;
        open.push_back(cell);
    };
    // The search starts in the first row below the bubbles, or in the last row when the board is
    // full.
    for (int col = 0; col < shooter.colCount; ++col) enter({col, std::min(shooter.filledRows, shooter.rowCount - 1)});
    // The list grows while it is walked. Rows below filledRows are left out, which keeps the
    // search to the board and one row under it.
    for (std::size_t i = 0; i < open.size(); ++i)
        for (PlateIdx next : shooter.plateQuicklyIdxs(open[i]))
            if (next.row <= shooter.filledRows) enter(next);
    return open;
}

}  // namespace

bool LayerWordShooter::staysInAir(const B& bubble) {
    return bubble.items[I::Fly] || bubble.items[I::Beetles] || bubble.type == BubbleTypes::Bee;
}

// --- wings ---

// Marks every cell that a straight shot can come through, off the walls, too, and the bubbles that it can hit.
void LayerWordShooter::platePourTouchableBubbles() {
    constexpr float widest = 65, between = 0.2f, high = 10, wall = 15;  // degrees; points
    // Old results have to go, since the shots below only ever set the flag.
    eachBubble([](B& bubble) { bubble.reachable = 0; });
    // A wheel has no ceiling, so there a shot may go on to the upper edge of the screen.
    const float top = turning ? visibleSize.height : ceilingHeight(), free = freeBelow();
    for (float angle = -widest; angle < widest; angle += between) {
        Vec2 at = bottomBubblePoses[0];
        PlateIdx last;
        // The sideways step follows from the angle: 10 points at 45 degrees, about 21 at the
        // widest.
        for (float aside = high * std::tan(angle * kPi / 180); at.y < top;) {
            at += {aside, high};
            // The step that touches a wall only turns the shot round. The next one takes back the
            // same distance, so it is inside again and does not turn twice.
            if (at.x <= wall || at.x >= visibleSize.width - wall) {
                aside = -aside;
                continue;
            }
            if (at.y < free) continue;
            const PlateIdx cell = WelcomeIdxByPosition(at);
            // Steps are short, and several can fall into one cell, which needs looking at only
            // once.
            if (cell == last || !plateIdxIsBackward(cell)) continue;
            last = cell;
            // Set before the stop, so that the bubble which ends the shot counts as reachable,
            // too.
            AiBubble(cell)->reachable = 1;
            if (!AiBubble(cell)->isContribution()) break;
        }
    }
}

// Free cells within a shot's reach, beside a bubble that hangs on something: of this colour or, with 0, any.
std::vector<PlateIdx> LayerWordShooter::plateEmptysNextToColor(int colour) const {
    std::vector<PlateIdx> found;
    eachInSight([&](const B& free) {
        const PlateIdx cell{free.col, free.row};
        // Relies on reachable and linkState being fresh: the shots must have been traced and the
        // held bubbles marked before this is called.
        if (!free.isOdbc() || free.reachable != 1 || thrownOff(cell) || ridden(*this, cell)) return;
        const auto around = plateQuicklyIdxs(cell);
        if (std::any_of(around.begin(), around.end(), [&](PlateIdx next) {
                const B& beside = *AiBubble(next);
                return !beside.isOdbc() && beside.linkState == 1 && (!colour || beside.color() == colour);
            }))
            found.push_back(cell);
    });
    return found;
}

// Best beside its own colour, else beside another, else under the ceiling.
std::vector<PlateIdx> LayerWordShooter::plateTouchableEmptys(const B& flyer) const {
    std::vector<int> colours{flyer.color()};
    colours.insert(colours.end(), boardColors.begin(), boardColors.end());
    // Colour 0 must be skipped, because the search takes it as any colour and would end the order
    // of preference too early.
    for (int colour : colours)
        if (auto cells = colour ? plateEmptysNextToColor(colour) : std::vector<PlateIdx>{}; !cells.empty())
            return cells;
    std::vector<PlateIdx> cells = plateEmptysNextToColor(0);
    // The loop ends with the first cell found, so this yields at most the leftmost free cell under
    // the ceiling.
    for (int col = 0; cells.empty() && !turning && col < colCount; ++col)
        if (const PlateIdx top{col, startLine}; plateIdxIsBackward(top) && AiBubble(top)->isOdbc())
            cells.push_back(top);
    return cells;
}

bool LayerWordShooter::plateRefreshBubblesFly() {
    // Collected first, because the flights below exchange cells of the board.
    std::vector<B*> flyers;
    eachBubble([&](B& bubble) {
        if (bubble.items[I::Fly]) flyers.push_back(&bubble);
    });
    if (flyers.empty()) return false;
    RealizeMarkAllStreetBubbles();
    bool looked = false, flew = false;
    for (B* flyer : flyers) {
        flyer->ScheduleDisplay();  // flaps its wings while nothing holds it
        if (flyer->linkState == 1) continue;
        // The shots are costly, so they are traced once, and only when some flyer has lost its
        // hold.
        if (!std::exchange(looked, true)) platePourTouchableBubbles();
        const std::vector<PlateIdx> cells = plateTouchableEmptys(*flyer);
        if (cells.empty()) continue;  // it stays in the air
        B& free = *AiBubble(cells[static_cast<std::size_t>(getDefinition()) % cells.size()]);
        exchange(*this, *flyer, free);
        free.setPosition(travel_guiGrand({free.col, free.row}));
        // This free bubble now lies where the flyer was. Its flag belonged to the other cell and
        // would offer this one to the next flyer.
        free.reachable = 0;
        // It counts as held from now on, so later flyers may settle beside it.
        flyer->linkState = 1;
        // After the exchange its column and row are those of the new cell, to which it flies from
        // its old place on screen.
        flyer->run(sequence({moveTo(0.39f, travel_guiGrand({flyer->col, flyer->row})), delay(0.2f),
                             call([flyer] { flyer->ScheduleDisplay(); })}));
        flew = true;
    }
    // True only when a bubble has really moved; flyers that are held or find no cell do not count.
    return flew;
}

// --- beetles ---

namespace {

// The shortest way through the open cells; empty when there is none.
std::vector<PlateIdx> wayThrough(const LayerWordShooter& shooter, const std::vector<PlateIdx>& open, PlateIdx from,
                                 PlateIdx to) {
    // For cells that have been seen, the value is the index in seen of the cell before.
    std::vector<int> before(static_cast<std::size_t>(shooter.rowCount * shooter.colCount),
                            -2);  // -2: closed, -1: not seen yet
    for (PlateIdx cell : open) before[shooter.indexOf(cell)] = -1;
    std::vector<PlateIdx> seen{from};
    // The start is the root of the search and is entered even if it is not among the open cells.
    before[shooter.indexOf(from)] = 0;
    for (std::size_t i = 0; i < seen.size() && !(seen[i] == to); ++i)
        for (PlateIdx next : shooter.plateQuicklyIdxs(seen[i]))
            if (before[shooter.indexOf(next)] == -1) {
                before[shooter.indexOf(next)] = static_cast<int>(i);
                seen.push_back(next);
            }
    auto last = std::find(seen.begin(), seen.end(), to);
    std::vector<PlateIdx> way;
    // Follows the indices back to the start, which is left out. With A, B, C seen in a line it
    // goes 2, 1, 0 and gives B, C. A target not found has the index seen.size(), and the way stays
    // empty.
    for (auto i = static_cast<std::size_t>(last - seen.begin()); i > 0 && i < seen.size();
         i = static_cast<std::size_t>(before[shooter.indexOf(seen[i])]))
        way.insert(way.begin(), seen[i]);
    return way;
}

// Those beside the open space climb, the lowest first, and after them those that nothing holds.
std::vector<B*> climbers(const LayerWordShooter& shooter, const std::vector<PlateIdx>& open) {
    std::vector<B*> found, loose;
    // Open cells that are not free hold beetles, as openCells admits no others.
    for (PlateIdx cell : open)
        if (B* bubble = shooter.AiBubble(cell); !bubble->isOdbc() && bubble->linkState == 1) found.push_back(bubble);
    // The greatest row comes first and, within a row, the greatest column.
    std::sort(found.begin(), found.end(),
              [](const B* a, const B* b) { return a->row != b->row ? a->row > b->row : a->col > b->col; });
    shooter.eachBubble([&](B& bubble) {
        if (bubble.items[I::Beetles] && bubble.linkState != 1) loose.push_back(&bubble);
    });
    found.insert(found.end(), loose.begin(), loose.end());
    return found;
}

void climb(LayerWordShooter& shooter, B& bubble, const std::vector<PlateIdx>& way) {
    auto* beetles = bubble.bodyNode->as<Skeleton>("TopBeetles");
    if (beetles) beetles->setAnimation("fly_go", true);
    std::vector<Action> steps;
    for (PlateIdx cell : way) steps.push_back(moveTo(0.06f, shooter.travel_guiGrand(cell)));
    // The bubble may lose its skeleton during the flight, so the handle is asked again at the end.
    steps.push_back(call([resting = Handle<Skeleton>(beetles)] {
        if (!resting) return;
        resting->setAnimation("fly_end", false);
        resting->addAnimation("idle", true, 0.16667f);
    }));
    bubble.run(sequence(steps));
}

}  // namespace

float LayerWordShooter::plateTwentyfirstTopWingsMethodMove() {
    if (!std::any_of(grid.begin(), grid.end(), [](const auto& row) {
            return std::any_of(row.begin(), row.end(), [](const B* bubble) { return bubble->items[I::Beetles]; });
        }))
        return 0;
    // The climbers are sorted by linkState, so it has to be renewed before they are picked.
    RealizeMarkAllStreetBubbles();
    const std::vector<PlateIdx> open = openCells(*this);
    std::vector<PlateIdx> targets;
    if (turning) {  // nothing is above a wheel: they stay beside others
        // Must come before the search for targets, which reads the flags set here.
        platePourTouchableBubbles();
        targets = plateEmptysNextToColor(0);
    } else {
        std::copy_if(open.begin(), open.end(), std::back_inserter(targets),
                     [this](PlateIdx cell) { return AiBubble(cell)->isOdbc(); });
    }
    const auto higher = [](PlateIdx a, PlateIdx b) { return a.row != b.row ? a.row < b.row : a.col < b.col; };

    std::size_t longest = 0;
    for (B* climber : climbers(*this, open)) {
        const auto highest = std::min_element(targets.begin(), targets.end(), higher);
        if (highest == targets.end()) break;
        const PlateIdx from{climber->col, climber->row}, to = *highest;
        // Goes on instead of stopping, since the loose ones at the end of the list can be lower
        // than those before them.
        if (to.row >= from.row) continue;
        // The open cells are searched anew, because earlier climbers have changed places.
        const std::vector<PlateIdx> way = wayThrough(*this, openCells(*this), from, to);
        if (way.empty()) continue;
        *highest = from;
        // The old cell has just taken the target's place in the list, so a later climber can move
        // up into it.
        B& free = *AiBubble(to);
        exchange(*this, *climber, free);
        free.setPosition(travel_guiGrand(from));
        climb(*this, *climber, way);
        longest = std::max(longest, way.size() + 1);
    }
    // Gives the time to wait for the longest climb with some to spare: five cells take 0.3
    // seconds, and (5 + 1) * 0.08 makes 0.48. Without a climb it is 0.
    return static_cast<float>(longest) * 0.08f;
}
