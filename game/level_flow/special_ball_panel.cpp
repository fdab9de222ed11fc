/*
 * Shows the loaded special ball and settles its price when it is fired. Which ball is loaded, and
 * whether it was bought, lives in statics that other code reads without a panel; the node itself
 * holds only the sprite and the memory of a free load. PaneBooster builds the look and notes
 * whether the ball is endless, and pop_pullInfinite later uses that note. So payment has to come
 * before PaneBooster(None), which forgets the ball.
 */
#include "game/level_flow/special_ball_panel.h"

#include "engine/sprite.h"
#include "game/economy/coins.h"
#include "game/economy/items.h"
#include "game/offers/adventure.h"
#include "game/shell/sound.h"
#include "game/shooter/level_try.h"

using namespace engine;

namespace {

constexpr const char* kPictures[] = {"level/ball_blue.png", "level/ball_rainbow.png", "level/ball_water.png",
                                     "level/ball_bird.png", "level/ball_fire.png",    "level/ball_magic.png",
                                     "level/ball_green.png"};
// In the order of Ball, as boosterIndex picks from both tables; the asserts check only their
// lengths. Water is paid with a RainbowBall, as it has no entry of its own.
constexpr GameItem kPaidWith[] = {GameItem::BlueBall, GameItem::RainbowBall, GameItem::RainbowBall, GameItem::BirdBall,
                                  GameItem::FireBall, GameItem::MagicBall,   GameItem::GreenBall};
static_assert(std::size(kPictures) == LayerEnemydcomIncremental::Count);
static_assert(std::size(kPaidWith) == LayerEnemydcomIncremental::Count);

}  // namespace

std::unique_ptr<LayerEnemydcomIncremental> LayerEnemydcomIncremental::create() {
    // The statics outlast a panel, so a ball left over from the level before would still count as
    // loaded.
    boosterIndex = None;
    bought = isForbid = false;
    auto panel = std::make_unique<LayerEnemydcomIncremental>();
    panel->setPosition(LevelTry::bottomBubblePoses[0]);
    return panel;
}

void LayerEnemydcomIncremental::PaneBooster(int ball) {
    boosterIndex = ball;
    if (ball_) ball_->remove();
    ball_ = nullptr;
    if (ball == None) return;
    // Taken at loading, so a ball picked while endless costs nothing even if that time runs out
    // before the shot.
    free_ = FieldRoof::isGarden(kPaidWith[ball]);
    if (ball == Blue) playSoundHit("ob_tho_feedback", false);
    ball_ = make<Sprite>(kPictures[ball]);
    ball_->setAnchor({0.5f, 0.5f});
    ball_->setScale(0);
    ball_->run(ease(Ease::BackOut, scaleTo(0.3f, 0.75f)));
    if (ball == Bird)
        ball_->run(
            forever(sequence({ease(Ease::SineInOut, rotateTo(0.7f, 12)), ease(Ease::SineInOut, rotateTo(0.7f, -12))})));
    else if (ball != Blue)  // which points to where one aims
        ball_->run(forever(rotateBy(5, 360)));
    auto* glow = ball_->add(std::make_unique<Sprite>("level/glow.png"), -1);
    glow->setAnchor({0.5f, 0.5f});
    glow->setPosition(ball_->size().width / 2, ball_->size().height / 2);
    glow->setBlend(Blend::Additive);
    glow->setScale(1.7f);
    glow->run(
        forever(sequence({ease(Ease::SineInOut, scaleTo(0.8f, 2.1f)), ease(Ease::SineInOut, scaleTo(0.8f, 1.7f))})));
}

bool LayerEnemydcomIncremental::pop_pullInfinite() {
    if (!bought || !isThird()) return true;
    const GameItem item = kPaidWith[boosterIndex];
    RetellAdventurePass::fired(item);
    // Asked again at the shot: endless now means the ball stays, whatever free_ says.
    if (FieldRoof::isGarden(item)) return false;
    if (free_) return true;
    coins::takeOneOr(item, FieldRoof::ComCost(item));
    return true;
}

void LayerEnemydcomIncremental::cannonBerlin() {
    playSoundHit("ob_unh_californian", false);
    // Ends at 0.75, the scale at which PaneBooster leaves the ball; change both together.
    if (ball_) ball_->run(sequence({scaleTo(0.08f, 0.9f, 0.6f), ease(Ease::BackOut, scaleTo(0.3f, 0.75f))}));
}

void LayerEnemydcomIncremental::setRotation(int degrees) {
    if (ball_ && boosterIndex == Blue) ball_->setRotation(static_cast<float>(degrees));
}
