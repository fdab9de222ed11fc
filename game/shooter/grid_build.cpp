// The cells of the board: from the level file to bubbles that stand in their places.
#include "game/shooter/shooter.h"

#include "engine/log.h"
#include "engine/sprite.h"
#include "engine/stage.h"
#include "game/events/level_tickets.h"
#include "game/levels/current_level.h"
#include "game/shell/node_helpers.h"
#include "game/shooter/wheel.h"

#include <algorithm>

using namespace engine;

namespace {

// Holds a bubble with its cell until addToBoard hands it to the node tree. One that never gets
// there is freed with the list.
struct Placed {
    RelaxBubbleWhen::Ptr bubble;
    PlateIdx cell;
};

// The bubbles of the level in the vocabulary of its format. Cells that no record names stay empty.
std::vector<Placed> bubblesOfLevel(int rows) {
    std::vector<Placed> placed;
    switch (LevelXmlSyntax::data) {
        case 0:
        case 2:
            for (const BubbleData& d : LevelXmlSyntax::bubbleDatas) {
                // These records count rows from the bottom, the board from the top: with 12 rows,
                // grid_y 0 becomes row 11 and grid_y 11 becomes row 0.
                PlateIdx cell{d.grid_x, rows - 1 - d.grid_y};
                placed.push_back({RelaxBubbleWhen::create(d.typeID, d.normalBubbleSubType, d.dataValue, d.overlays,
                                                          d.randomBubbleId, cell.col, cell.row),
                                  cell});
            }
            break;
        case 3:
        case 4:
            // Here the records carry board rows already, so nothing is flipped.
            for (const BubbleConfigData& d : LevelXmlSyntax::bubbleCoinfigDatas)
                placed.push_back({RelaxBubbleWhen::create(d), {d.column, d.row}});
            break;
        default:
            for (int row = 0; row < static_cast<int>(LevelXmlSyntax::bubbles.size()); ++row) {
                const auto& codes = LevelXmlSyntax::bubbles[static_cast<std::size_t>(row)];
                const auto& extras = LevelXmlSyntax::bubbleExtras;
                for (int col = 0; col < static_cast<int>(codes.size()); ++col) {
                    auto r = static_cast<std::size_t>(row), c = static_cast<std::size_t>(col);
                    // The extras may have fewer or shorter rows than the codes; what they lack
                    // counts as 0.
                    int extra = r < extras.size() && c < extras[r].size() ? extras[r][c] : 0;
                    // A cell is left out only if both numbers are 0; a code of 0 with an extra
                    // still makes a bubble.
                    if (codes[c] == 0 && extra == 0) continue;
                    placed.push_back({RelaxBubbleWhen::create(codes[c], extra, col, row), {col, row}});
                }
            }
    }
    return placed;
}

}  // namespace

// Checks the level, sets the measures, makes the layers, fills the cells and only then adds wheel,
// ceiling and positions. False means that the level cannot be played; the first three refusals
// come before anything is built, the later ones leave a partly built board behind.
bool LayerWordShooter::plateAdvice() {
    // Only format 1 takes its size from the rows of codes; the others, and an empty format 1, use
    // cx and cy.
    bool keywordRows = LevelXmlSyntax::data == 1 && !LevelXmlSyntax::bubbles.empty();
    int rows = keywordRows ? static_cast<int>(LevelXmlSyntax::bubbles.size()) : LevelXmlSyntax::cy;
    int columns = keywordRows ? static_cast<int>(LevelXmlSyntax::bubbles[0].size()) : LevelXmlSyntax::cx;
    // Odd rows hold one cell less, so a single column would leave them with none.
    if (rows < 1 || columns < 2) {
        log::complain("level " + std::to_string(level) + " has no board");
        return false;
    }
    if (LevelXmlSyntax::bottomBubbleCounts < 1) {  // it could neither be won nor lost
        log::complain("level " + std::to_string(level) + " has no shots");
        return false;
    }
    if (!knowsGoal()) {
        log::complain("level " + std::to_string(level) + " wants something that this game does not know: mode " +
                      std::to_string(LevelXmlSyntax::mode));
        return false;
    }
    setUp(columns, rows, stage::designSize());
    startLine = LevelXmlSyntax::startLine;
    sinks = LevelXmlSyntax::mode == LevelMode::CloudPath;
    // Bubbles are larger with 10 columns, so two rows fewer fit. With startLine 2 and a base of
    // 10, 11 columns give 12 and 10 columns give 10.
    visibleRowLimit = (is_18Bake() ? 12 : 10) - (columns == 10 ? 2 : 0) + startLine;

    gridRoot = add(std::make_unique<Node>());
    gridBackNode = gridRoot->add(std::make_unique<Node>(), -100);
    // These two roots are static and shared by all bubbles, so each new board has to set them
    // before it adds its own.
    RelaxBubbleWhen::nodeBottomRoot = gridRoot->add(std::make_unique<Node>(), -3);
    RelaxBubbleWhen::nodeTopRoot = gridRoot->add(std::make_unique<Node>(), 10);
    gridTopNode = gridRoot->add(std::make_unique<Node>(), 12);

    grid.assign(static_cast<std::size_t>(rows), std::vector<RelaxBubbleWhen*>(static_cast<std::size_t>(columns)));
    for (Placed& p : bubblesOfLevel(rows))
        if (p.bubble && stored(p.cell)) addToBoard(std::move(p.bubble), p.cell, true);  // the later of two wins
    // Fills the gaps, the spare last cell of odd rows included. Row scans such as
    // FullGetUncheckedLineCount read the type without a null check and depend on this.
    for (int row = 0; row < rows; ++row)
        for (int col = 0; col < columns; ++col)
            if (!AiBubble({col, row})) plateReplaceHerNervousEmpty({col, row}, false);

    // The wheel is made when the bubbles are in place; a level of this mode without one is
    // refused.
    if (LevelXmlSyntax::mode == LevelMode::FreeCentre && !(wheel = Wheel::create(*this))) return false;
    if (LevelXmlSyntax::mode == LevelMode::BossFight && !skullBoss()) {
        log::complain("level " + std::to_string(level) + " has no boss");
        return false;
    }

    ceilingNode = gridRoot->add(sinks ? layoutOrNothing("level/cloud_ceiling.csb")
                                      : std::make_unique<Sprite>("east/optimizer/cake_newspaper.png"),
                                10);
    // The bubbles were placed before the number of filled rows was known, and the height of a row
    // depends on it. With 14 filled rows and a limit of 10, the board now moves up by 4 rows.
    filledRows = FullGetUncheckedLineCount();
    WritingbrushUpdatePosition();
    if (LevelXmlSyntax::mode != LevelMode::BossFight) plateChainTickets(levelTickets());
    plateOverrideChange();
    plateWindowInit();
    return true;
}

// The node tree takes ownership, and the grid keeps a plain pointer. The returned pointer is good
// as long as the node stays in the tree.
RelaxBubbleWhen* LayerWordShooter::addToBoard(RelaxBubbleWhen::Ptr bubble, PlateIdx cell, bool removeOld) {
    RelaxBubbleWhen* raw = gridRoot->add(std::move(bubble));
    plateDestructorBubble(cell, raw, removeOld);
    return raw;
}

// Keeps the grid and the bubble's own col and row in step. The cell has to be a stored one, and
// whatever stood there is overwritten without being removed.
void LayerWordShooter::enterCell(RelaxBubbleWhen& bubble, PlateIdx cell) {
    grid[static_cast<std::size_t>(cell.row)][static_cast<std::size_t>(cell.col)] = &bubble;
    bubble.col = cell.col;
    bubble.row = cell.row;
}

void LayerWordShooter::plateDestructorBubble(PlateIdx cell, RelaxBubbleWhen* bubble, bool removeOld) {
    if (!stored(cell)) return;
    RelaxBubbleWhen* old = AiBubble(cell);
    // Setting a bubble into the cell that it already holds must not remove it.
    if (removeOld && old && old != bubble) old->remove();
    enterCell(*bubble, cell);
    bubble->setPosition(travel_guiGrand(cell));
    bubble->setScale(bubbleScale);
    // Gives a newcomer on a turning board the same rotation that WritingbrushUpdatePosition gives
    // the others.
    if (turning) bubble->setRotation(-spinAngle);
    bubble->ScheduleDisplay();
}

RelaxBubbleWhen* LayerWordShooter::plateReplaceHerNervousEmpty(PlateIdx cell, bool removeOld) {
    return addToBoard(std::make_unique<SubtypeBubbleEmpty>(), cell, removeOld);
}

std::vector<RelaxBubbleWhen*> LayerWordShooter::RvalueSurroundBubbles(PlateIdx cell) const {
    std::vector<RelaxBubbleWhen*> around;
    for (PlateIdx next : plateQuicklyIdxs(cell)) around.push_back(AiBubble(next));
    return around;
}

// Finds a ring by distance instead of by steps, within a window that holds rings up to 5 whole.
std::vector<RelaxBubbleWhen*> LayerWordShooter::RvalueSurroundBubbles(PlateIdx cell, int ring) const {
    std::vector<RelaxBubbleWhen*> around;
    Vec2 centre = travel_guiGrand(cell);
    // In bubble widths, the cells of a ring lie between ring * 0.866 (middle of a side) and ring
    // (corner). For ring 2 that is 1.73 to 2; the limits 1.63 and 2.1 leave out ring 1 at 1 and
    // ring 3 from 2.6 on. The slack of 0.1 absorbs rounding.
    float nearest = static_cast<float>(ring) * 0.86602545f - 0.1f, farthest = static_cast<float>(ring) + 0.1f;
    for (int row = -6; row < 6; ++row)
        for (int col = -6; col < 6; ++col) {
            PlateIdx next = cell + PlateIdx{col, row};
            if (!plateIdxIsBackward(next)) continue;
            float away = (travel_guiGrand(next) - centre).length() / bubbleSize;
            if (away > nearest && away < farthest) around.push_back(AiBubble(next));
        }
    return around;
}

// Searches from the bottom and returns the row number plus one: 9 if row 8 is the lowest with a
// bubble, 0 if there is none. Balloons do not count.
int LayerWordShooter::FullGetUncheckedLineCount() const {
    for (int row = rowCount; row-- > 0;)
        for (const RelaxBubbleWhen* bubble : grid[static_cast<std::size_t>(row)])
            if (bubble->type != BubbleTypes::Empty && bubble->type != BubbleTypes::Balloon) return row + 1;
    return 0;
}

// Adds one free row for each of the last two rows that holds anything, Balloons included. With 12
// rows, something in row 10 and nothing in row 11, one row is added.
void LayerWordShooter::plateMakeSpecificationBlueLine() {
    auto filled = [this](int row) {
        if (row < 0) return false;
        const auto& bubbles = grid[static_cast<std::size_t>(row)];
        return std::any_of(bubbles.begin(), bubbles.end(), [](auto* b) { return b->type != BubbleTypes::Empty; });
    };
    int missing = filled(rowCount - 1) + filled(rowCount - 2);
    for (; missing > 0; --missing) addFreeRow();
}

void LayerWordShooter::addFreeRow() {
    grid.emplace_back(static_cast<std::size_t>(colCount));
    // The grid has grown and rowCount is raised before the cells are filled; otherwise stored()
    // would reject them and they would stay null.
    const int row = rowCount++;
    for (int col = 0; col < colCount; ++col) plateReplaceHerNervousEmpty({col, row}, false);
}

void LayerWordShooter::WritingbrushUpdatePosition() {
    eachBubble([this](RelaxBubbleWhen& bubble) {
        bubble.setPosition(travel_guiGrand({bubble.col, bubble.row}));
        // The bubble in the middle of the wheel keeps its own rotation. A turning board must have
        // a wheel, as it is used here unchecked.
        if (turning && &bubble != wheel->centreBubble) bubble.setRotation(-spinAngle);
    });
    ceilingNode->setPosition(plateTopPickPositon());
}

void LayerWordShooter::plateUpdateRemember() {
    plateMakeSpecificationBlueLine();
    plateGirl();
    plateFanMarkSchedule();
    meshGears();
    // Comes last, after plateGirl has changed what it sets in the bubbles, such as `on` for the
    // clocks.
    eachBubble([](RelaxBubbleWhen& bubble) {
        if (!bubble.isOdbc()) bubble.ScheduleDisplay();
    });
}
