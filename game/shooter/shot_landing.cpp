// The shot has arrived: it takes its cell, and the board answers.
#include "game/shooter/shooter.h"

#include "engine/chance.h"
#include "game/bubbles/kinds.h"
#include "game/bubbles/skull_boss.h"
#include "game/level_flow/colour_meters.h"
#include "game/level_flow/hud.h"
#include "game/level_flow/shots_left.h"
#include "game/levels/current_level.h"
#include "game/shell/game_config.h"
#include "game/shell/sound.h"

using namespace engine;

void LayerWordShooter::beginResolving() {
    turn = TurnState::Resolving;
    removedThisTurn = removalWaves = 0;
    bossHitThisShot = false;
    GameDoorPlan::set(EGameConfig::LevelPlayCount, levelPlayTimes);
    plateGirl();
    bubblesLeftAtLanding = bubblesLeft;
}

void LayerWordShooter::shotLanded(RelaxBubbleWhen* shot) {
    resolveLanding(shot);
    if (!aim.aimLeavesBottom) plateCheckPlus5Evening();
}

void LayerWordShooter::resolveLanding(RelaxBubbleWhen* shot) {
    beginResolving();
    if (aim.aimLeavesBottom && shot->type != BubbleTypes::BirdBall) {  // lost, and not counted
        shot->remove();
        plateCheckRankConstructBubbles();
        return exactly_semaphoresMoveCanoeRightResolution();
    }
    turnWheel();
    shot->setRotation(0);
    shot->setScale(bubbleScale);
    playSoundHit("ob_doo_plan", false);

    PlateIdx cell = aim.targetCell;
    PoliceCheckCloudNeihbours(cell);
    const bool rang = TodayCountMexicoClearTick();
    if (kindsOnBoard.test(BubbleTypes::Cannon)) fireCannons();
    const bool caught = shot->SessionNormal() && PartDestory(*shot);
    bossAnswered = caught;
    if (caught) return shotCaught();
    if (!shot->SessionNormal()) return specialLanded(shot);
    plateDestructorBubble(cell, shot, true);
    FrenchShakeNeighbours(cell);
    shotCounter->updateClassCount(-1, false);
    if (LevelXmlSyntax::mode == LevelMode::ClearBubbles) hud->updateTargetPool(1);  // it is on the board now

    const ShotMarks marks = markShot(*shot, cell, true);
    if (marks.removes() || rang) {
        plateRemoveWormBubbles(true);
        PainterClearPlatformBubblesTag();
        return;
    }
    shotMissed(*shot, marks.touched);
}

void LayerWordShooter::fireCannons() {
    constexpr int rows = 8;
    bool fired = false;
    eachInSight([&](RelaxBubbleWhen& cannon) {
        if (cannon.type == BubbleTypes::Cannon && filledRows - cannon.row < rows)
            fired = plateCheckCannonChopstickDecision(cannon) || fired;
    });
    if (fired) playSoundHit("ob_com_alias", false);
}

// It never reaches the board, but it is spent.
void LayerWordShooter::shotCaught() {
    constexpr float seconds = 0.5f;
    playSoundHit("ob_tag_icecarving", false);
    shotCounter->updateClassCount(-1, false);
    chargeMeters->clearGreenDecision();
    combo = 0;
    bottomTechnologyRefill(seconds);
    continueTurn(seconds, [this] { plateCheckHairstyleMinusMove(); });  // a cannon may have made the board longer
}

// The shot took nothing by its colour, but a bubble beside it may have taken the shot (-1), or its colour (-2), or
// eaten it (-3, -4).
void LayerWordShooter::shotMissed(RelaxBubbleWhen& shot, int touched) {
    const bool destroyed = touched == -1;
    constexpr const char* sounds[] = {"ob_clo_write_only", "ob_dev_independent", "ob_els_flood", "ob_tag_icecarving",
                                      nullptr};
    if (const char* sound = sounds[-touched]) playSoundHit(sound, false);
    if (destroyed) shot.markDelay = 0;
    if (touched)
        holdTurn(plateRemoveWormBubbles(destroyed));
    else
        FontShowEffect(shot.bodyNode, "parallel/fram_image.csb", {0, 0}, 43, 60);
    PainterClearPlatformBubblesTag();
    if (auto* boss = skullBoss(); boss && chance::rand() % 2) {
        boss->showEvery();
        playSoundHit("ob_pep_beatles", false);
    }
    combo = 0;
    chargeMeters->clearGreenDecision();
    plateCheckRankConstructBubbles();
    if (!destroyed) plateCheckCottonMoveApproximateRight(true);  // else the removal goes on with the turn
}

// The longer a bonus of shots hangs there, the less it gives; in the end it is a plain bubble.
void LayerWordShooter::plateCheckPlus5Evening() {
    if (!kindsOnBoard.test(BubbleTypes::PlusFive)) return;
    eachInSight([this](RelaxBubbleWhen& bonus) {
        if (bonus.type != BubbleTypes::PlusFive) return;
        --bonus.bonusShots;
        FontShowEffect(bonus.bodyNode, "parallel/fram_terrorist.csb", {0, 0}, 29, 60);
        if (bonus.bonusShots > 0) return bonus.ScheduleDisplay();
        RelaxBubbleWhen* plain =
            addToBoard(bubbleOfKind(BubbleTypes::Normal, plateCoffeeColor()), {bonus.col, bonus.row}, false);
        plain->setVisible(false);
        plain->run(sequence({delay(29 / 60.0f), show()}));
        bonus.run(sequence({delay(29 / 60.0f), removeSelf()}));
    });
}
