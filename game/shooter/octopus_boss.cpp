// OctopusBoss levels. The boss sits on a bubble. A shot that takes something beside it, or what it sits on, costs it a
// life, and it jumps on, higher up; what then hangs far below it goes. Every third shot that leaves it alone it throws
// bubbles back.
#include "game/shooter/octopus_boss.h"

#include "engine/chance.h"
#include "game/bubbles/kinds.h"
#include "game/bubbles/skull_boss.h"
#include "game/level_flow/hud.h"
#include "game/levels/current_level.h"
#include "game/shell/sound.h"
#include "game/shooter/shooter.h"

#include <algorithm>
#include <string>
#include <utility>

using namespace engine;

namespace {

using B = RelaxBubbleWhen;
using T = BubbleTypes;

constexpr int kRowsBelow = 5;  // that may hang below the boss
// Shared by the jumps and by the wait for them, so the turn goes on just as the boss lands.
constexpr float kJump = 0.5f;

}  // namespace

void LayerWordShooter::plateThrowMulti_threadInit() {
    if (LevelXmlSyntax::mode != LevelMode::OctopusBoss) return;
    octopus = std::make_unique<OctopusBoss>(*this);
    // A reference, so the fallback below writes straight into bossCell.
    PlateIdx& cell = octopus->bossCell = octopus->nextSeat();
    if (cell.row < 0) {  // a board without a plain bubble up there: as low as anything is
        cell = {colCount / 2, startLine};
        eachBubble([&](const B& bubble) {
            if (!bubble.isOdbc() && bubble.row > cell.row) cell = {bubble.col, bubble.row};
        });
    }
    // surround() may add bubbles around the seat, so it needs bossCell settled, and
    // plateUpdateRemember runs once more after it.
    octopus->surround();
    plateUpdateRemember();
    const Vec2 seat = travel_guiGrand(cell);
    // It waits unseen 1000 above its seat, appears after 1.5 s and lands at 1.8 s. Only then does
    // the opening go on.
    octopus->bossNode->setPosition(seat + Vec2{0, 1000});
    octopus->bossNode->run(sequence({delay(1.5f), show(), jumpTo(0.3f, seat, 250, 1), call([this] {
                                         octopus->lands();
                                         doWaikikiActions();
                                     })}));
}

// The node is a child of gridRoot, so seats from travel_guiGrand can be used as its positions
// directly.
OctopusBoss::OctopusBoss(LayerWordShooter& board)
    : bossNode(board.gridRoot->add(std::make_unique<Node>(), 11)), board_(board) {
    bossNode->setScale(board.bubbleScale);
    bossNode->setVisible(false);
    bossSkeleton_ = bossNode->add(Skeleton::create("new_work/understandbetween/octopus_villain.skel"));
    plays("idle_1", true);
}

void OctopusBoss::plays(const char* clip, bool round, const char* then, float seconds) {
    // Without its skeleton the boss is not seen, but lives, seats and turns go on as usual.
    if (!bossSkeleton_) return;
    bossSkeleton_->setAnimation(clip, round);
    if (then) bossSkeleton_->addAnimation(then, true, seconds);
}

void OctopusBoss::lands() {
    playSoundHit("ob_cli_one_to_one", false);
    plays("land", false, "idle_1");
}

// Higher up, on the first row with a plain bubble; near the lowest ones when it has lost its seat. Where it sat only if
// there is no other. No cell: there is none left.
PlateIdx OctopusBoss::nextSeat() const {
    // From row 20, with an average jump of 8 and a draw of 3, wanted is 15 and the search starts
    // at row 12. A boss without a seat starts from the filled rows: 30 of them and the same draw
    // give 27, so row 24. From there it goes to smaller rows, down to 1 or startLine, whichever is
    // larger.
    const int around = chance::rand() % 6;
    const int wanted = bossCell.col < 0 ? board_.filledRows - around
                                        : bossCell.row - LevelXmlSyntax::defeatThrowData.bossAvgJumpRows + around;
    const int columns = board_.colCount, first = chance::rand() % columns;
    PlateIdx same;  // where it sits
    for (int row = std::min(std::max(wanted, 4) - 3, board_.rowCount - 1); row >= std::max(1, board_.startLine);
         --row) {
        PlateIdx seat;
        bool plain = false;
        // The columns are tried from a random one on, going round, and two of them are left out.
        // The last filled cell found wins, so the seat varies within the row.
        for (int i = 1; i <= columns - 2; ++i) {
            const PlateIdx cell{(first + i) % columns, row};
            const bool halfHidden = cell.col == columns - 1;  // his face would stick out of the screen
            if (halfHidden || !board_.plateIdxIsBackward(cell) || board_.AiBubble(cell)->isOdbc()) continue;
            const bool isPlain = board_.AiBubble(cell)->SessionNormal();
            // Its own cell is only noted as a last resort and does not make the row count as one
            // with a plain bubble.
            if (cell == bossCell) {
                if (isPlain) same = cell;
                continue;
            }
            seat = cell;
            plain = plain || isPlain;
        }
        // One plain bubble is enough for the row; the seat itself may be another kind of bubble.
        if (plain) return seat;
    }
    return same;
}

// The boss is never without bubbles to hit.
void OctopusBoss::surround() {
    for (PlateIdx cell : board_.plateQuicklyIdxs(bossCell))
        if (board_.AiBubble(cell)->isOdbc())
            board_.addToBoard(bubbleOfKind(T::Normal, board_.plateCoffeeColor()), cell, true);
}

// The seat is asked about before bossHitThisShot, because losing it must make the boss fall even
// after a neighbour has cost it a life in the same shot. For neighbours one hit a shot is enough.
// A bubble at column 5 beside a boss at 4 gives side 1, one to the left or straight above gives 0.
void OctopusBoss::feels(PlateIdx gone, float wait) {
    if (board_.bossLife < 1) return;
    if (gone == bossCell) return board_.plateAdverbDefeatDoHitDumpling(wait, 2);
    const auto around = board_.plateQuicklyIdxs(bossCell);
    if (!bossHitThisShot && std::find(around.begin(), around.end(), gone) != around.end())
        board_.plateAdverbDefeatDoHitDumpling(wait, gone.col > bossCell.col);
}

void OctopusBoss::seatFalls() {
    // feels() compares with bossCell, so the cell may be wiped only after it. The negative column
    // then tells nextSeat to search near the lowest rows.
    feels(bossCell, 0);
    bossCell = {-1, -2};
}

void OctopusBoss::slide(float seconds) {
    // A boss that has lost its seat waits at the bottom of the screen and must not follow the
    // board.
    if (bossCell.row >= 0 && !bossDown)
        bossNode->run(ease(Ease::SineOut, moveTo(seconds, board_.travel_guiGrand(bossCell))));
}

// Side 2 is the seat itself, 1 a bubble to the right, 0 any other neighbour. The life goes at
// once, so the rest of the turn reckons with it; the display and the clips follow after the wait.
void LayerWordShooter::plateAdverbDefeatDoHitDumpling(float wait, int side) {
    // However many bubbles go in one shot, only the first costs a life; the later ones find the
    // flag set.
    if (!std::exchange(octopus->bossHitThisShot, true)) --bossLife;
    octopus->bossMoves = true;
    // When the last life is gone it does not drop to wait for another seat.
    const bool falls = side == 2 && bossLife > 0;
    octopus->bossDown = octopus->bossDown || falls;
    // Read now and kept for the delayed step: seatFalls() wipes bossCell right after this call.
    const float x = travel_guiGrand(octopus->bossCell).x;
    octopus->bossNode->after(wait, [=, this] {
        hud->setTargetPool(bossLife);
        if (side == 2)
            octopus->plays("Jump1", false, "hit", 0.966667f);
        else
            octopus->plays(side == 1 ? "left1" : "right1", false, "idle_1", 0.3333f);
        if (side != 2) playSoundHit("ob_con_parentparents", false);
        if (falls)
            octopus->bossNode->run(
                sequence({jumpTo(kJump, {x, 200}, 0, 1), call([] { playSoundHit("ob_top_dialogue", false); })}));
    });
}

void OctopusBoss::leaves() {
    plays("win1", false, "win2", 2.16667f);
    bossNode->run(sequence({delay(1.5f), jumpTo(0.5f, {bossNode->position().x, -300}, 0, 1), hide()}));
}

bool OctopusBoss::acts(float scroll) {
    // This catches a seat that was emptied without feels() being told. stored() comes first so
    // that the wiped cell {-1, -2} is not looked up on the board.
    const bool seatFlewAway = board_.stored(bossCell) && board_.AiBubble(bossCell)->isOdbc();
    if (std::exchange(bossMoves, false) || seatFlewAway) {
        board_.ExclusiveThrowDefeatIndexMovePraiseNext(scroll + 0.2f);
        return true;
    }
    // Once a shot: the flag is set even when the boss was hit, and stays set until it is cleared
    // for a new shot. Hits do not move the counter on.
    if (std::exchange(bossAnswered, true) || bossHitThisShot) return false;
    // Shots 1 and 2 that leave it alone play idle_2 and idle_3, each followed by its "xh" clip;
    // shot 3 leaves a remainder of 0 and throws.
    const int shot = ++bossShotCounter_ % 3;
    if (shot == 0) return board_.RadianThrowTransactionAddBubbles(scroll);
    const std::string idle = "idle_" + std::to_string(shot + 1);
    plays(idle.c_str(), false, (idle + "xh").c_str(), 3.3333f);
    return false;
}

void LayerWordShooter::ExclusiveThrowDefeatIndexMovePraiseNext(float wait) {
    const PlateIdx next = octopus->nextSeat();
    if (next.row < 0) {  // the player has left it no seat
        bossLife = 0;
        hud->setTargetPool(0);
        return continueTurn(0, [this] { exactly_semaphoresMoveCanoeRightResolution(); });
    }
    // The new seat is stored before the jump starts, so whatever asks for it during the flight
    // gets the place it is going to.
    octopus->bossCell = next;
    octopus->bossNode->run(sequence({delay(wait), call([this] { octopus->plays("Jump1", false, "Jump2", 0.2333333f); }),
                                     jumpTo(kJump, travel_guiGrand(next), 350, 1)}));
    // The wait matches the jump above. After landing, the new seat gets its neighbours first, and
    // then what hangs too low is taken away. Only when nothing was does the turn go on directly
    // from here.
    continueTurn(wait + kJump, [this] {
        octopus->lands();
        octopus->bossDown = false;
        octopus->surround();
        if (!FoxRe_directionDefeatCheckRemoveExtraLines()) exactly_semaphoresMoveCanoeRightResolution();
    });
}

// False: nothing hangs that far below it.
bool LayerWordShooter::FoxRe_directionDefeatCheckRemoveExtraLines() {
    PainterClearPlatformBubblesTag();
    bool any = false;
    eachBubble([&](B& bubble) {
        // With the boss in row 8, row 13 stays and row 14 goes.
        if (bubble.isOdbc() || bubble.row <= octopus->bossCell.row + kRowsBelow) return;
        bubble.mark(0.1f, BubbleMarkTypes::Blast);
        any = true;
    });
    // The marks only choose the bubbles; this call takes them away. The tags are cleared before
    // and after so that no other search meets old ones.
    if (any) plateRemoveWormBubbles(true);
    PainterClearPlatformBubblesTag();
    return any;
}

bool LayerWordShooter::RadianThrowTransactionAddBubbles(float wait) {
    std::vector<PlateIdx> free;
    eachInSight([&](const B& bubble) {
        const PlateIdx cell{bubble.col, bubble.row};
        const auto around = plateQuicklyIdxs(cell);
        const bool held =
            std::any_of(around.begin(), around.end(), [this](PlateIdx n) { return !AiBubble(n)->isOdbc(); });
        // Only an empty cell that touches a filled one will do, so a thrown bubble has something
        // to hang on.
        if (!bubble.isOdbc() || !held) return;
        // Each cell goes in at a random place ahead of the last one, so cutting the list short
        // below keeps a mixed choice and not simply the first cells in sight. The test for an
        // empty list avoids a remainder by zero.
        free.insert(free.begin() + (free.empty() ? 0 : chance::rand() % static_cast<int>(free.size())), cell);
    });
    const DefeatThrowData& data = LevelXmlSyntax::defeatThrowData;
    // 20 free cells and a count of 6 leave 6, while 4 free cells leave 4. A negative count is
    // taken as 0.
    free.resize(std::min(free.size(), static_cast<std::size_t>(std::max(0, data.badBubbleCount))));
    // False lets acts() end the turn in the usual way; nothing has been scheduled yet.
    if (free.empty()) return false;
    octopus->bossNode->after(wait, [this] { octopus->plays("idle_throw_ball", false, "idle_1", 1); });
    for (PlateIdx cell : free) {
        B::Ptr made = B::create(data.badBubble);
        // A kind that cannot be made, or that is the empty one, is replaced by a plain bubble, so
        // no chosen cell is left open.
        if (!made || made->isOdbc()) made = bubbleOfKind(T::Normal, plateCoffeeColor());
        // The cell is filled on the board at once; only the picture starts at the boss and flies
        // there.
        B* thrown = addToBoard(std::move(made), cell, true);
        thrown->setPosition(travel_guiGrand(octopus->bossCell));
        thrown->setVisible(false);
        thrown->run(sequence({delay(wait + 0.3f), show(), call([thrown] {
                                  thrown->setZ(12);
                                  playSoundHit("ob_boo_would", false);
                              }),
                              moveTo(0.25f, travel_guiGrand(cell)), call([thrown] { thrown->ScheduleDisplay(); })}));
    }
    // The last bubble lands 0.55 s after the wait, so the board is looked at with all of them in
    // place.
    continueTurn(wait + 0.7f, [this] { exactly_semaphoresMoveCanoeRightResolution(); });
    return true;
}
