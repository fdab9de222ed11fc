// The shot has arrived: it takes its cell, and the board answers.
#include "game/shooter/shooter.h"

#include "game/economy/game_config.h"
#include "game/level_flow/hud.h"
#include "game/level_flow/shots_left.h"
#include "game/levels/current_level.h"
#include "game/shell/sound.h"

using namespace engine;

void LayerWordShooter::shotLanded(RelaxBubbleWhen* shot) {
    turn = TurnState::Resolving;
    removedThisTurn = removalWaves = 0;
    GameDoorPlan::set(EGameConfig::LevelPlayCount, levelPlayTimes);
    plateGirl();
    bubblesLeftAtLanding = bubblesLeft;

    if (aim.aimLeavesBottom) {  // lost, and not counted
        shot->remove();
        plateCheckRankConstructBubbles();
        return exactly_semaphoresMoveCanoeRightResolution();
    }
    shot->setRotation(0);
    shot->setScale(bubbleScale);
    playSoundHit("ob_doo_plan", false);

    PlateIdx cell = aim.targetCell;
    plateDestructorBubble(cell, shot, true);
    FrenchShakeNeighbours(cell);
    shotCounter->updateClassCount(-1, false);
    if (LevelXmlSyntax::mode == LevelMode::ClearBubbles) hud->updateTargetPool(1);  // it is on the board now

    if (TypeMarkNeighboursWithCompiler(cell, shot->color(), 3, 0, false) > 2) {
        plateRemoveWormBubbles(true);
        PainterClearPlatformBubblesTag();
        return;
    }
    playSoundHit("ob_clo_write_only", false);
    FontShowEffect(shot->bodyNode, "parallel/fram_image.csb", {0, 0}, 43, 60);
    combo = 0;
    plateCheckRankConstructBubbles();
    plateCheckCottonMoveApproximateRight(true);
}
