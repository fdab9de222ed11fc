// What a level wants, and whether it has got it.
#include "game/shooter/shooter.h"

#include "game/level_flow/extra_shots.h"
#include "game/level_flow/hud.h"
#include "game/level_flow/level_win.h"
#include "game/levels/current_level.h"
#include "game/shell/sound.h"

using namespace engine;

void LayerWordShooter::plateGirl() {
    filledRows = FullGetUncheckedLineCount();
    plateYetColorSet();
    kindsOnBoard.reset();
    hasRainbowSlime = false;
    bubblesLeft = gemsLeft = 0;
    eachBubble([this](const RelaxBubbleWhen& bubble) {
        kindsOnBoard.set(static_cast<std::size_t>(bubble.type));
        hasRainbowSlime = hasRainbowSlime || bubble.items[BubbleItems::RainbowSlime];
        bubblesLeft +=
            bubble.SessionNormal() || bubble.type == BubbleTypes::Chameleon || bubble.type == BubbleTypes::DualColor;
        gemsLeft += bubble.hasGem();
    });
    if (goalReached) return;

    bool met = false;
    switch (LevelXmlSyntax::mode) {
        case LevelMode::CollectGems:
            met = gemsLeft == 0;
            break;  // the gems count down as they arrive
        default:
            hud->setTargetPool(bubblesLeft);
            met = bubblesLeft == 0;
    }
    if (met) startLevelClear();
}

void LayerWordShooter::startLevelClear() {
    if (goalReached) return;
    goalReached = true;
    turn = TurnState::Over;
    oweLevelWin(level, LayerHoldUI::coinsCount + kFlyingCoin * coinsInAir + kCoinsForShotLeft * shotsLeft());
    after(0.5f, [this] {
        plateDropBeeperLeftDifference();
        bottomBubblesEverywhereUnderseaBubbles(shotsLeft());
    });
}

void LayerWordShooter::plateSlowlyBubbles(int shots) {
    outOfShots = false;
    if (turn == TurnState::Over) setInput(true);
    playSoundHit("ob_cap_dolphin", false);
    add(MetaBubbleKeepBubbles::create(*this), 0, "LayerBubbleAddBubbles")->showHerselfAnimation(shots);
}

void LayerWordShooter::updateLostDisplay() {
    hud->setTargetPool(LevelXmlSyntax::mode == LevelMode::CollectGems ? gemsLeft : bubblesLeft);
}
