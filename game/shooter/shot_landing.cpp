/*
 * Decides what a shot does once its flight is over. After the counters for this shot are reset, it
 * goes one of four ways: lost over the bottom, caught by something on the board, used up as a
 * special shot, or placed in its cell as an ordinary bubble. An ordinary one is then matched by
 * colour, and if nothing comes of that it counts as a miss, which ends the combo. Each way has its
 * own path onward for the turn. Last, unless the shot was lost, the shot bonuses in sight lose
 * one.
 */
#include "game/shooter/shot_landing.h"

#include "engine/chance.h"
#include "game/bubbles/kinds.h"
#include "game/bubbles/skull_boss.h"
#include "game/level_flow/colour_meters.h"
#include "game/level_flow/hud.h"
#include "game/level_flow/shots_left.h"
#include "game/levels/current_level.h"
#include "game/shell/game_config.h"
#include "game/shell/sound.h"
#include "game/shooter/octopus_boss.h"
#include "game/shooter/shooter.h"
#include "game/shooter/wheel.h"

using namespace engine;

namespace {

void fireCannons(LayerWordShooter& board) {
    constexpr int rows = 8;
    bool fired = false;
    board.eachInSight([&](RelaxBubbleWhen& cannon) {
        // Only the lowest eight filled rows fire: with 20 filled rows these are rows 13 and below.
        // The call stands before fired, or the first cannon to fire would keep the later ones from
        // being asked.
        if (cannon.type == BubbleTypes::Cannon && board.filledRows - cannon.row < rows)
            fired = board.plateCheckCannonChopstickDecision(cannon) || fired;
    });
    if (fired) playSoundHit("ob_com_alias", false);
}

}  // namespace

void ShotLanding::begins() {
    board_.turn = TurnState::Resolving;
    removedThisTurn = removalWaves = 0;
    if (board_.octopus) board_.octopus->bossHitThisShot = false;
    GameDoorPlan::set(EGameConfig::LevelPlayCount, LevelTry::levelPlayTimes);
    board_.plateGirl();
    // Taken last, once plateGirl has run.
    bubblesLeftAtLanding = board_.bubblesLeft;
}

void ShotLanding::lands(RelaxBubbleWhen& shot) {
    resolve(shot);
    // The shot may have been removed in resolve, so only the board is read from here on.
    if (!board_.aim.aimLeavesBottom) board_.plateCheckPlus5Evening();
}

void ShotLanding::resolve(RelaxBubbleWhen& shot) {
    begins();
    if (board_.aim.aimLeavesBottom && shot.type != BubbleTypes::BirdBall) {  // lost, and not counted
        shot.remove();
        board_.plateCheckRankConstructBubbles();
        return board_.exactly_semaphoresMoveCanoeRightResolution();
    }
    if (board_.wheel) board_.wheel->turn();
    // Undoes the turn and the narrow shape that the flight gave it.
    shot.setRotation(0);
    shot.setScale(board_.bubbleScale);
    playSoundHit("ob_doo_plan", false);

    board_.PoliceCheckCloudNeihbours(board_.aim.targetCell);
    // The result is kept, because a ring alone is enough to start a removal in takesCell.
    const bool rang = board_.TodayCountMexicoClearTick();
    if (board_.kindsOnBoard.test(BubbleTypes::Cannon)) fireCannons(board_);
    // Cannons have fired by now, so this sees the board they left. Only a normal shot can be
    // caught.
    const bool isCaught = shot.SessionNormal() && board_.PartDestory(shot);
    if (board_.octopus) board_.octopus->bossAnswered = isCaught;
    if (isCaught) return caught();
    if (!shot.SessionNormal()) return special(shot);
    takesCell(shot, rang);
}

void ShotLanding::takesCell(RelaxBubbleWhen& shot, bool rang) {
    const PlateIdx cell = board_.aim.targetCell;
    // The shot has to be on the board before markShot looks for its group.
    board_.plateDestructorBubble(cell, &shot, true);
    board_.FrenchShakeNeighbours(cell);
    board_.shotCounter->updateClassCount(-1, false);
    if (LevelXmlSyntax::mode == LevelMode::ClearBubbles) board_.hud->updateTargetPool(1);  // it is on the board now

    const LayerWordShooter::ShotMarks marks = board_.markShot(shot, cell, true);
    // With a ring the removal runs even if the colour took nothing.
    if (!marks.removes() && !rang) return missed(shot, marks.touched);
    board_.plateRemoveWormBubbles(true);
    board_.PainterClearPlatformBubblesTag();
}

// It never reaches the board, but it is spent.
void ShotLanding::caught() {
    constexpr float seconds = 0.5f;
    playSoundHit("ob_tag_icecarving", false);
    // Refill and turn wait the same half second, so the next bubble arrives as play goes on.
    board_.shotCounter->updateClassCount(-1, false);
    board_.chargeMeters->clearGreenDecision();
    board_.combo = 0;
    board_.bottomTechnologyRefill(seconds);
    // A cannon may have made the board longer.
    board_.continueTurn(seconds, [this] { board_.plateCheckHairstyleMinusMove(); });
}

void ShotLanding::special(RelaxBubbleWhen& shot) {
    // Of the special shots, only this kind costs one from the counter.
    if (shot.type == BubbleTypes::BlastShot) board_.shotCounter->updateClassCount(-1, false);
    board_.markSpecial(shot.type, &shot, board_.aim.targetCell, true);
    board_.showPop(shot);
    // The follow-up still gets the shot, so it must run before the shot is removed.
    if (auto then = kindOf(shot).popped.then) then(board_, shot);
    shot.remove();
    board_.plateRemoveWormBubbles(true);
    board_.PainterClearPlatformBubblesTag();
}

// The shot took nothing by its colour, but a bubble beside it may have taken the shot (-1), or its colour (-2), or
// eaten it (-3, -4).
void ShotLanding::missed(RelaxBubbleWhen& shot, int touched) {
    const bool destroyed = touched == -1;
    constexpr const char* sounds[] = {"ob_clo_write_only", "ob_dev_independent", "ob_els_flood", "ob_tag_icecarving",
                                      nullptr};
    // touched has to lie between -4 and 0, as its negative is the index; at -4 there is no sound.
    if (const char* sound = sounds[-touched]) playSoundHit(sound, false);
    // The mark must be set before the removal below.
    if (destroyed) shot.markDelay = 0;
    if (touched)
        board_.holdTurn(board_.plateRemoveWormBubbles(destroyed));
    else
        ShooterEffects::FontShowEffect(shot.bodyNode, "parallel/fram_image.csb", {0, 0}, 43, 60);
    board_.PainterClearPlatformBubblesTag();
    // The draw happens only if there is a boss, who then shows himself about every second time.
    if (auto* boss = board_.skullBoss(); boss && chance::rand() % 2) {
        boss->showEvery();
        playSoundHit("ob_pep_beatles", false);
    }
    board_.combo = 0;
    board_.chargeMeters->clearGreenDecision();
    board_.plateCheckRankConstructBubbles();
    if (!destroyed) board_.plateCheckCottonMoveApproximateRight(true);  // else the removal goes on with the turn
}

// The longer a bonus of shots hangs there, the less it gives; in the end it is a plain bubble.
void LayerWordShooter::plateCheckPlus5Evening() {
    if (!kindsOnBoard.test(BubbleTypes::PlusFive)) return;
    eachInSight([this](RelaxBubbleWhen& bonus) {
        if (bonus.type != BubbleTypes::PlusFive) return;
        --bonus.bonusShots;
        FontShowEffect(bonus.bodyNode, "parallel/fram_terrorist.csb", {0, 0}, 29, 60);
        // A bonus of 2 shows 1 after this shot and is replaced after the next.
        if (bonus.bonusShots > 0) return bonus.ScheduleDisplay();
        // The plain bubble takes the cell at once but stays hidden for 29 frames, about 0.48 s,
        // until the old one is gone.
        RelaxBubbleWhen* plain =
            addToBoard(bubbleOfKind(BubbleTypes::Normal, plateCoffeeColor()), {bonus.col, bonus.row}, false);
        plain->setVisible(false);
        plain->run(sequence({delay(29 / 60.0f), show()}));
        bonus.run(sequence({delay(29 / 60.0f), removeSelf()}));
    });
}
