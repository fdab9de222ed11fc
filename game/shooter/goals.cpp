// What a level wants, and whether it has got it.
#include "game/bubbles/kinds.h"
#include "game/bubbles/skull_boss.h"
#include "game/level_flow/colour_meters.h"
#include "game/level_flow/extra_shots.h"
#include "game/level_flow/hud.h"
#include "game/level_flow/level_win.h"
#include "game/level_flow/shots_left.h"
#include "game/levels/current_level.h"
#include "game/shell/sound.h"
#include "game/shooter/cloud_rider.h"
#include "game/shooter/octopus_boss.h"
#include "game/shooter/shooter.h"
#include "game/shooter/wheel.h"

#include <algorithm>

using namespace engine;

namespace {

// What a kind of level wants, and what its counter shows.
struct Goal {
    int mode;
    // Asked at the end of a survey, when the counts are fresh; true starts the clearing of the
    // level.
    bool (*met)(const LayerWordShooter&);
    // The number for the counter, read by plateGirl for surveyed goals and by updateLostDisplay
    // for whichever goal the level has.
    int (*left)(const LayerWordShooter&);
    bool surveyed;                                  // the counter follows the board; else it counts what arrives
    void (*farewell)(LayerWordShooter&) = nullptr;  // of whom the player has beaten
    float wait = 0.5f;                              // until all that is left falls
};

// One entry for each mode that can be played. A new mode needs its entry here, or plateAdvice
// refuses its levels.
constexpr Goal kGoals[] = {
    {LevelMode::ClearBubbles, [](const LayerWordShooter& s) { return s.bubblesLeft == 0; },
     [](const LayerWordShooter& s) { return s.bubblesLeft; }, true},
    // The rider says himself when he is there.
    {LevelMode::CloudPath, [](const LayerWordShooter&) { return false; },
     [](const LayerWordShooter& s) { return s.cloudRider->riderTarget.row - s.startLine; }, false},
    {LevelMode::CollectGems, [](const LayerWordShooter& s) { return s.gemsLeft == 0; },
     [](const LayerWordShooter& s) { return s.gemsLeft; }, false},
    {LevelMode::ClearBossMirrors, [](const LayerWordShooter& s) { return s.mirrorBubbles.empty(); },
     [](const LayerWordShooter& s) { return static_cast<int>(s.mirrorBubbles.size()); }, true, nullptr,
     1.7f},  // the raccoon is a bad loser
    // It cannot be lost: what counts is how many eggs the shots bring.
    {LevelMode::CollectEggs, [](const LayerWordShooter& s) { return s.eggsLeft == 0 || s.shotsLeft() <= 0; },
     [](const LayerWordShooter& s) { return s.eggsLeft; }, true},
    {LevelMode::BossFight, [](const LayerWordShooter& s) { return s.bossLife <= 0; },
     [](const LayerWordShooter& s) { return s.bossLife; }, false, [](LayerWordShooter& s) { s.skullBoss()->StlLose(); },
     1},
    {LevelMode::FreeCentre, [](const LayerWordShooter& s) { return s.wheel->centreFree(); },
     [](const LayerWordShooter& s) { return s.wheel->centreFree() ? 0 : 1; }, true,
     [](LayerWordShooter& s) { playCreature(*s.AiBubble(s.centreCell), "win", nullptr, 0); }},
    {LevelMode::OctopusBoss, [](const LayerWordShooter& s) { return s.bossLife <= 0; },
     [](const LayerWordShooter& s) { return s.bossLife; }, false, [](LayerWordShooter& s) { s.octopus->leaves(); },
     1.5f},
};

// Null for an unknown mode. The callers below use the result unchecked, relying on plateAdvice
// having asked knowsGoal before the board was built.
const Goal* goalOfLevel() {
    auto found = std::find_if(std::begin(kGoals), std::end(kGoals),
                              [](const Goal& g) { return g.mode == LevelXmlSyntax::mode; });
    return found == std::end(kGoals) ? nullptr : found;
}

}  // namespace

// The order matters only where several could be present: octopus first, then the middle of the
// wheel, then the skull boss, which may be null.
Node* LayerWordShooter::foe() const {
    if (octopus) return octopus->bossNode;
    return wheel ? wheel->centreBubble : skullBoss();
}

bool LayerWordShooter::knowsGoal() { return goalOfLevel(); }

bool LayerWordShooter::counts(const RelaxBubbleWhen& bubble) const {
    return kindOf(bubble).goal && bubble.ghostState != 2;
}

// Counts the whole board anew, then updates the counter and starts the win if the goal is met.
// Counting from zero means that no pop or drop has to keep these totals right by itself.
void LayerWordShooter::plateGirl() {
    filledRows = FullGetUncheckedLineCount();
    plateYetColorSet();
    // kindsOnBoard still holds the result of the survey before, so this test has to come ahead of
    // the reset. Until levelReady is set, standKegs runs whatever the kinds.
    if (kindsOnBoard.test(BubbleTypes::Exploder) || !levelReady) standKegs();
    kindsOnBoard.reset();
    hasRainbowSlime = false;
    // These are plain pointers to bubbles; the list is rebuilt so that none from an earlier survey
    // stays in it.
    mirrorBubbles.clear();
    bubblesLeft = gemsLeft = eggsLeft = 0;
    eachBubble([this](RelaxBubbleWhen& bubble) {
        if (bubble.type == BubbleTypes::CountDown) bubble.on = clockRuns(bubble);
        if (bubble.type == BubbleTypes::BossMirror) {
            mirrorBubbles.push_back(&bubble);
            colourFrame(bubble);
        }
        kindsOnBoard.set(static_cast<std::size_t>(bubble.type));
        hasRainbowSlime = hasRainbowSlime || bubble.items[BubbleItems::RainbowSlime];
        bubblesLeft += counts(bubble);
        gemsLeft += bubble.hasGem();
        eggsLeft += bubble.type == BubbleTypes::RewardEgg;
    });
    // After the win the totals are still refreshed, but the counter stands still and the win
    // cannot start twice.
    if (goalReached) return;
    const Goal& goal = *goalOfLevel();
    // Other goals set the counter as things happen, as hurt does for each hit on the boss.
    if (goal.surveyed) hud->setTargetPool(goal.left(*this));
    if (!goal.met(*this)) return;
    startLevelClear(goal.wait);
    // startLevelClear does nothing once the player has given up. goalReached is then still false,
    // and the farewell must not play.
    if (!goal.farewell || !goalReached) return;
    playSoundHit(goal.mode == LevelMode::FreeCentre ? "ob_alo_pear" : "ob_ste_managed", false);
    goal.farewell(*this);
}

// Does its work once: the flag set first turns away later calls. The win is paid at once, while
// the falling of the leftover bubbles waits for the given seconds.
void LayerWordShooter::startLevelClear(float wait) {
    if (goalReached || givenUp) return;
    goalReached = true;
    endOpening();
    turn = TurnState::Over;
    chargeMeters->lowerHand();
    if (ballLoaded()) cancelUseTextbook();  // the shots that are left are counted in its place
    // Read after the loaded ball has been dealt with, and handed by value to the delayed step, so
    // payment and show use the same number.
    const int shots = shotCounter->owned();
    // Coins still in flight and shots left over are added to the balance: 3 flying coins and 4
    // shots add 3 * kFlyingCoin + 4 * kCoinsForShotLeft.
    winnings =
        payLevelWin(level, LayerHoldUI::coinsCount + kFlyingCoin * coinsInAir + kCoinsForShotLeft * shots, shots);
    ending_ = make<Node>();
    after(wait, [this, shots] {
        plateDropBeeperLeftDifference();
        bottomBubblesEverywhereUnderseaBubbles(shots);
    });
}

void LayerWordShooter::plateSlowlyBubbles(int shots) {
    outOfShots = false;
    // Input is switched on here just for a turn that is Over; in other states it stays as it is.
    if (turn == TurnState::Over) setInput(true);
    playSoundHit("ob_cap_dolphin", false);
    add(MetaBubbleKeepBubbles::create(*this), 0, "LayerBubbleAddBubbles")->showHerselfAnimation(shots);
}

// Valid for levels that passed knowsGoal; the goal is not checked for null.
int LayerWordShooter::goalLeft() const { return goalOfLevel()->left(*this); }

void LayerWordShooter::updateLostDisplay() { hud->setTargetPool(goalLeft()); }
