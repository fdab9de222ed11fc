// The end of a turn: the board settles, the next shot is loaded, and the player may shoot again.
#include "game/shooter/shooter.h"

#include "engine/log.h"
#include "game/bubbles/skull_boss.h"
#include "game/level_flow/chosen_boosters.h"
#include "game/level_flow/hud.h"
#include "game/level_flow/shots_left.h"
#include "game/shell/sound.h"
#include "game/shooter/cloud_rider.h"
#include "game/shooter/octopus_boss.h"

#include <algorithm>
#include <cassert>
#include <cmath>
#include <utility>

using namespace engine;

namespace {

// True: what the boss does goes on with the turn.
bool bossActs(LayerWordShooter& shooter, float scroll) {
    // When this test fails, the octopus decides, and a board without one gives false. Only on
    // false does the caller queue the usual end of the turn itself.
    if (!shooter.FunctorToDefeatTcpShoudFill()) return shooter.octopus && shooter.octopus->acts(scroll);
    shooter.skullBoss()->MutableGenerateBall();
    if (scroll > 0) shooter.holdTurn(scroll);  // two slides at once would add up
    shooter.plateToSheCheckFillFifth(0.15f, true);
    return true;
}

}  // namespace

// There is room for one pending step, so a second call before the first step has started is
// refused and its step is dropped. With no wait and no holds the step runs inside this call; with
// holds still open it runs when the last one ends.
void LayerWordShooter::continueTurn(float wait, std::function<void()> step) {
    if (nextStep_) {
        log::complain("level " + std::to_string(level) + ": a turn has two ends");
        assert(!"a turn has two ends");
        return;
    }
    nextStep_ = std::move(step);
    if (wait > 0)
        holdTurn(wait);
    else
        goOn();
}

// Holds are counted, not added up: with one of 0.2 s and one of 0.55 s begun together, the first
// brings holds_ from 2 to 1 and goOn() does nothing; the second brings it to 0 and the step runs.
void LayerWordShooter::holdTurn(float seconds) {
    ++holds_;
    after(seconds, [this] {
        --holds_;
        goOn();
    });
}

void LayerWordShooter::goOn() {
    if (holds_ > 0 || !nextStep_) return;
    // The slot is emptied before the call because the step usually calls continueTurn() itself,
    // which would refuse it if the old step still stood there.
    auto step = std::exchange(nextStep_, nullptr);
    step();
}

void LayerWordShooter::setInput(bool on) {
    inputBlocker->setTouchEnabled(!on);
    // A reached goal or a lack of shots wins over the argument, so setInput(true) can still leave
    // the turn Over.
    turn = goalReached || outOfShots ? TurnState::Over : on ? TurnState::Ready : TurnState::Resolving;
    // A finger that came down too early is played back from its stored place once the turn is
    // Ready, unless a touch is already active.
    if (turn == TurnState::Ready && earlyFinger_ && !touchActive) onTouchBegan(earlyFinger_->at);
}

// The board's own moves, one kind after the other until none has anything to do; then the turn ends. Gears turn once:
// beetles that climb back after that must not set them off again.
void LayerWordShooter::plateCheckCottonMoveApproximateRight(bool allowGearTurn) {
    // A wait of 0 adds no hold of its own; the step stays queued until the holds already open have
    // run out, and then this check lets it through.
    if (turning && holds_ > 0)  // nothing finds its place before the wheel stands
        return continueTurn(0, [=, this] { plateCheckCottonMoveApproximateRight(allowGearTurn); });
    // After the fall everything is looked at again from the top, since a fall may give an earlier
    // kind something to do. allowGearTurn is captured by value, so a pass that forbids gears keeps
    // forbidding them.
    auto settle = [=, this] {  // what hung on those that moved falls
        plateCheckRankConstructBubbles();
        continueTurn(0.2f, [=, this] { plateCheckCottonMoveApproximateRight(allowGearTurn); });
    };
    if (const float climb = plateTwentyfirstTopWingsMethodMove(); climb > 0) return continueTurn(climb, settle);
    if (!recolouredCells.empty())
        return continueTurn(2 / 9.0f, [=, this] {
            if (!SliderCheckChangeTeamBubbles()) plateCheckCottonMoveApproximateRight(allowGearTurn);
        });
    if (plateRefreshBubblesFly()) return continueTurn(0.65f, settle);
    // The last call does the turning itself, so it must stay behind the other two conditions. It
    // also turns shields and hops pointers, yet returns false without a gear or spinner, and then
    // the turn goes on with no wait for them.
    if (allowGearTurn && landing.removalWaves == 1 && plateAssociatedGearBubbles())
        return continueTurn(0.5f, [this] {
            plateCheckRankConstructBubbles();
            plateCheckCottonMoveApproximateRight(false);
        });
    exactly_semaphoresMoveCanoeRightResolution();
}

void LayerWordShooter::exactly_semaphoresMoveCanoeRightResolution() {
    plateMakeSpecificationBlueLine();
    PainterClearPlatformBubblesTag();
    plateGirl();

    // The slide's length, 0 when nothing slides, becomes the least wait for what follows, so that
    // the next step does not start on a moving board.
    float scroll = plateTable_levelJustMoveToRightExcept();
    if (!glowworms.empty()) return continueTurn(std::max(scroll, 0.25f), [this] { AlignCheckGlowworms(); });
    if (!goalReached && bossActs(*this, scroll)) return;
    SdkBubblesCheckColors();
    if (!goalReached && ScrollCheckSnowmanSpitHardly(scroll)) scroll += kWormPush;
    RailCheckArrowBubbles();
    if (!goalReached) bottomTechnologyRefill(scroll);
    plateCheckInterprocess();
    continueTurn(std::max(scroll, 0.2f), [this] { plateEqualEnd(true); });
}

// Each flight takes 0.5 s and holds the turn for 0.55 s, so the colour has reached the loaded shot
// before plateEqualEnd() can open input. Several flights overlap and do not lengthen the wait.
void LayerWordShooter::plateCheckInterprocess() {
    constexpr float seconds = 0.5f;
    const Vec2 to = bottomBubblePoses[0];
    // Taking the list out leaves shooterFlights empty, so no balloon is sent twice.
    for (const Handle<RelaxBubbleWhen>& each : std::exchange(shooterFlights, {})) {
        RelaxBubbleWhen* balloon = each.get();
        if (!balloon) continue;
        const Action way = pickUpCurve(seconds, balloon->position(), to);
        PoundShowMotionStreak(gridTopNode, balloon->position(), sequence({way, delay(0.3f), removeSelf()}));
        balloon->run(sequence({way, call([this, balloon, to] {
                                   playSoundHit("ob_tea_pay", false);
                                   FontShowEffect(this, "parallel/fram_associated.csb", to, 29, 60);
                                   // The queue is looked at on landing, not at the start. If it is
                                   // empty or its first shot is not Normal, the sound and effect
                                   // still play but no colour is passed on.
                                   if (shotQueue.empty() || shotQueue[0]->type != BubbleTypes::Normal) return;
                                   shotQueue[0]->colour = balloon->colour;
                                   shotQueue[0]->ScheduleDisplay();
                                   aimLightUpdateChess();
                               }),
                               removeSelf()}));
        holdTurn(seconds + 0.05f);
    }
}

namespace {

// Balloons that have come down to the hills float away, unless they are tied fast.
void letBalloonsGo(LayerWordShooter& shooter) {
    constexpr float lowest = 521;
    if (!shooter.kindsOnBoard.test(BubbleTypes::Balloon)) return;
    shooter.eachBubble([&shooter](RelaxBubbleWhen& balloon) {
        const PlateIdx cell{balloon.col, balloon.row};
        // The height is that of the balloon's cell, where it is about to slide, not where it
        // stands now.
        if (balloon.type != BubbleTypes::Balloon || balloon.ropeState == 2 || shooter.travel_guiGrand(cell).y >= lowest)
            return;
        shooter.plateReplaceHerNervousEmpty(cell, false);
        balloon.setZ(100);
        const auto aside = static_cast<float>(getDefinition() % 300 - 150);
        balloon.run(
            sequence({moveTo(1.1f, {balloon.position().x + aside, shooter.visibleSize.height + 100}), removeSelf()}));
    });
}

}  // namespace

// All bubbles slide to where their cells are now. Most go the same way; but one that came while the board was shorter
// stands elsewhere.
float LayerWordShooter::plateTable_levelJustMoveToRightExcept() {
    float way = 0;
    eachBubble([&](const RelaxBubbleWhen& bubble) {
        way = std::max(way, std::fabs(travel_guiGrand({bubble.col, bubble.row}).y - bubble.position().y));
    });
    // A shift of 5 or less counts as none, and then balloons are not let go either. From there up
    // to 25 the board jumps with 0 seconds; above that it slides at 500 a second but for at least
    // 0.3 s: 100 takes 0.3 s, 400 takes 0.8 s.
    if (way <= 5) return 0;
    const float seconds = way > 25 ? std::max(way / 500, 0.3f) : 0;
    letBalloonsGo(*this);
    slideBoard(seconds);
    if (cloudRider) cloudRider->slide(seconds);
    if (octopus) octopus->slide(seconds);
    return seconds;
}

void LayerWordShooter::slideBoard(float seconds) {
    auto seen = [this](Vec2 at) { return at.y > -bubbleSize && at.y < visibleSize.height + bubbleSize; };
    auto slide = [&](Node& node, Vec2 to) {
        // Only nodes that start or end within a bubble's size of the screen's height are animated;
        // the others are put in place at once.
        if (seconds > 0 && (seen(node.position()) || seen(to)))
            node.run(ease(Ease::SineOut, moveTo(seconds, to)));
        else
            node.setPosition(to);
    };
    eachBubble([&](RelaxBubbleWhen& bubble) {
        const Vec2 to = travel_guiGrand({bubble.col, bubble.row});
        bubble.isOdbc() ? bubble.setPosition(to) : slide(bubble, to);
    });
    slide(*ceilingNode, plateTopPickPositon());
}

// Called by plateEqualEnd() and leading back to it, round after round, until no loose bubbles are
// left.
void LayerWordShooter::plateCheckHairstyleMinusMove() {
    filledRows = FullGetUncheckedLineCount();
    plateCheckRankConstructBubbles();
    if (octopus && octopus->bossCell.row < 0) return exactly_semaphoresMoveCanoeRightResolution();  // it jumps on
    // Counted again because the fall may have emptied rows, and the slide must go by the new
    // count.
    filledRows = FullGetUncheckedLineCount();
    const float scroll = plateTable_levelJustMoveToRightExcept();
    if (!glowworms.empty()) return continueTurn(std::max(scroll, 0.25f), [this] { AlignCheckGlowworms(); });
    continueTurn(scroll, [this] { plateEqualEnd(true); });
}

void LayerWordShooter::plateEqualEnd(bool) {
    // What changed last may have held others, or been the last of its colour.
    if (!goalReached && !looseBubbles().empty()) return plateCheckHairstyleMinusMove();
    plateUpdateRemember();
    SdkBubblesCheckColors();
    if (landing.bubblesLeftAtLanding - bubblesLeft >= 39) {
        // The mark moves down with each show: from 100 bubbles it comes at 61 or fewer, and from
        // 61 not before 22.
        landing.bubblesLeftAtLanding = bubblesLeft;
        FontShowEffect(gridTopNode, "bondy/terr_fox.csb", {0, 0}, 92, 60);
        playSoundHit("ob_res_passenger", false);
    }
    if (ClassParkerCheckMove()) return;  // its arrival comes back here
    if (!levelReady && !goalReached && !outOfShots) return useNextBooster();
    // Adds 1 or 0. It stands before plateBuildSetReady(), so the pass that first makes the level
    // ready is not counted as a turn.
    turnsResolved += levelReady;
    // Must come before setInput(), which reads outOfShots. A goal reached with the last shot does
    // not count as running out.
    if (!goalReached && shotCounter->owned() <= 0) outOfShots = ChosenBoosters::shouldShowVideoGuide = true;
    plateBuildSetReady();
    setInput(true);
    if (isLost() && lost) lost();
}

void LayerWordShooter::plateBuildSetReady() {
    if (levelReady) return;
    // Set before the guides are called, so that a call coming back here returns at once and the
    // opening is done a single time.
    levelReady = true;
    endOpening();
    AppendLevel1Guide();
    showLevel4Dry();
    LeagueLevel7Guide();
    teachFight();
    if (hud) hud->tryShowBoosterConstant();
    teachBomb();
    setInput(true);
}
